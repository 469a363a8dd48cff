// Whether the window's memory levels off while a player looks at one place after another.
#include "app/game_window.h"
#include "core/persistence/game_data.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "measurement.h"
#include "open_scenario.h"
#include "view/camera_go.h"

#include <QCoreApplication>

#include <cmath>
#include <random>

namespace {

// Moves the camera over a large map to 600 random places and zooms, and reports the program's
// memory after every hundredth. WaitForFrame handles events until the window has swapped a frame,
// which keeps the views from outrunning the drawing; the window must be shown first, or no frame
// would come.
void WaitForFrame(GameWindow& window) {
    bool isDrawn = false;
    const auto drawn = QObject::connect(&window, &QQuickWindow::frameSwapped, [&] { isDrawn = true; });
    while (!isDrawn) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    QObject::disconnect(drawn);
}

const Measurement kWandering("wandering", "Europe 1939, 600 views at 1600 x 900", [](Report& report) {
    GameWindow window({1600, 900});
    window.show();
    OpenScenario("Europe 1939");
    WaitForFrame(window);
    CameraGO& camera = *CameraGO::instance;
    const Map& map = *GameData::Instance().map;
    std::mt19937 dice(1);
    for (int view = 1; view <= 600; ++view) {
        camera.position = HexLayout::Centre(int(dice() % map.SizeX), int(dice() % map.SizeY));
        // Evenly spread in powers, from 5 to just under 300: a draw of 500 gives 5 * 60^0.5, about
        // 38.7.
        camera.SetZoom(float(5 * std::pow(60.0, double(dice() % 1000) / 1000)));
        WaitForFrame(window);
        // The first swap may still belong to a picture begun before the camera moved.
        WaitForFrame(window);
        if (view % 100 == 0)
            report.value(QString("memory after %1 views").arg(view), Report::ownMemory(), "MB", 600);
    }
});

}  // namespace
