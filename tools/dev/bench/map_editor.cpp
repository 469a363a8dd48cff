// How soon a large map can be worked on, and how smoothly the largest brush paints it.
#include "editor/map/map_editor.h"

#include "app/game_window.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "editor/map/hand.h"
#include "editor/map/map_files.h"
#include "editor/map/strokes.h"
#include "host/host.h"
#include "host/input.h"
#include "host/scenes.h"
#include "measurement.h"
#include "open_scenario.h"
#include "view/camera_go.h"

#include <QCoreApplication>
#include <QElapsedTimer>

#include <cmath>
#include <ctime>

namespace {

constexpr int kLargestBrush = 12;  // the largest that the palette offers
constexpr int kNothingNew = 60;    // milliseconds without a frame: there was nothing to draw

void Open(Report& report, GameWindow& window, const char* what, const std::function<void()>& open) {
    Scenes::Load(Scene::MainMenu);
    Host::RunFor(0.1);
    QElapsedTimer time;
    time.start();
    open();
    while (!MapEditorGO::instance) Host::Frame(0.02);
    window.grabWindow();
    report.value(QString("open ") + what, double(time.elapsed()), "ms", 2000);
}

struct Frame {
    double length = 0;  // milliseconds until the next frame
    double work = 0;    // milliseconds of all processors: the same on a busy machine
};

// The hand draws circles, with the button held down or only pointing, and comes to another hex each time.
Frame Draw(GameWindow& window, float zoom, const char* kind, bool paints) {
    Hand::now().selectedTileGO = kind;
    Hand::now().selectedTile = PickKind(*TileCatalogue().find(kind, "Summer"));
    Hand::now().brushSize = kLargestBrush;
    Input::MoveMouse({800, 450});
    if (paints) Input::Press(KeyCode::Mouse0);
    int frames = 0, moves = 0;
    const auto counter = QObject::connect(&window, &QQuickWindow::frameSwapped, [&] { ++frames; });
    const std::clock_t before = std::clock();
    double length = 0;
    while (frames < 60) {
        const double angle = ++moves * 7.5 / double(zoom);
        Input::MoveMouse({800 + 380 * std::cos(angle), 450 + 250 * std::sin(angle)});
        QElapsedTimer time;
        time.start();
        // Where the brush stays on its hex, there is nothing to draw.
        const int drawn = frames;
        while (frames == drawn && time.elapsed() < kNothingNew)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        if (frames > drawn) length += double(time.nsecsElapsed()) / 1e6;
    }
    QObject::disconnect(counter);
    const double work = 1000.0 * double(std::clock() - before) / CLOCKS_PER_SEC;
    Input::Release(KeyCode::Mouse0);
    Host::RunFor(0.1);
    return {length / frames, work / frames};
}

const Measurement kMapEditor("mapeditor", "the map editor at 1600 x 900", [](Report& report) {
    GameWindow window({1600, 900});
    window.show();
    QCoreApplication::processEvents();
    Open(report, window, "Europe 1939, 300 x 220",
         [] { MapFiles::Open(QFileInfo(FindScenario("Europe 1939"))); });
    Open(report, window, "a new map, 200 x 150", [] { MapFiles::OpenNew("New", 200, 150); });
    for (const float zoom : {40.0f, 90.0f}) {
        CameraGO::instance->SetZoom(zoom);
        const QString from = QString(", from a height of %1").arg(double(zoom));
        const Frame pointing = Draw(window, zoom, "Sea", false);
        report.value("a frame while the brush only points" + from, pointing.length, "ms", 33.3);
        report.value("work of all processors for it", pointing.work, "ms");
        for (const char* kind : {"ThickForest", "Sea", "Mountain"}) {
            const Frame painting = Draw(window, zoom, kind, true);
            report.value(QString("a frame while it paints ") + kind, painting.length, "ms", 33.3);
            report.value("more work for it", painting.work - pointing.work, "ms");
        }
    }
});

}  // namespace
