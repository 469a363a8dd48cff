// The largest map on the screen: how soon it stands there, how smoothly it moves, what it takes.
#include "core/world/map.h"

#include "app/game_window.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/world/hex_layout.h"
#include "host/host.h"
#include "host/scenes.h"
#include "measurement.h"
#include "open_scenario.h"
#include "ui/battle/story/briefing.h"
#include "view/camera_go.h"

#include <QCoreApplication>
#include <QElapsedTimer>

#include <algorithm>
#include <ctime>

namespace {

struct Pace {
    double perSecond = 0;
    double work = 0;  // milliseconds of all processors for a frame: the same on a busy machine
};

// Measures thirty frames while `move` changes the view, in each frame as far as at 60 a second.
Pace FrameRate(GameWindow& window, const std::function<void(double seconds)>& move) {
    int frames = 0;
    const std::clock_t before = std::clock();
    const auto counter = QObject::connect(&window, &QQuickWindow::frameSwapped, [&] { ++frames; });
    QElapsedTimer time;
    time.start();
    while (frames < 30) {
        move((frames + 1) / 60.0);  // the view has to change, or nothing would be drawn
        QCoreApplication::processEvents(QEventLoop::AllEvents, 5);
    }
    QObject::disconnect(counter);
    return {frames / (double(time.elapsed()) / 1000),
            1000.0 * double(std::clock() - before) / CLOCKS_PER_SEC / std::max(1, frames)};
}

void Wait(int milliseconds) {
    QElapsedTimer time;
    time.start();
    while (time.elapsed() < milliseconds) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
}

// How much of one processor core is busy while nobody does anything.
double Busy() {
    Wait(1000);  // until a map that has just moved is drawn finely
    const std::clock_t before = std::clock();
    QElapsedTimer time;
    time.start();
    Wait(3000);
    return 100.0 * double(std::clock() - before) / CLOCKS_PER_SEC / (double(time.elapsed()) / 1000);
}

// A kind of weather that is measured: what it adds to a frame, and what it takes while the map rests.
struct Weather {
    const char* name;
    bool hasClouds, isBad, isWinter;
};
constexpr Weather kNone{"no weather", false, false, false};
constexpr Weather kWeathers[] = {
    {"clouds", true, false, false}, {"rain", false, true, false}, {"snow", false, true, true}};

void Bring(const Weather& weather) {
    PlayerSettings::Instance().ShowClouds = weather.hasClouds;
    Turn::now().isBadWeather = weather.isBad;
    GameData::Instance().map->IsWinter = weather.isWinter;
    Host::RunFor(6);  // until this weather has come and the one before has gone
}

void MeasureWeather(Report& report, GameWindow& window) {
    CameraGO& camera = *CameraGO::instance;
    const QPointF start = camera.position;
    const auto addPan = [&](const Weather& weather, Pace& best) {
        Bring(weather);
        const Pace pace =
            FrameRate(window, [&](double seconds) { camera.position = start + QPointF(60, 20) * seconds; });
        best = {std::max(best.perSecond, pace.perSecond), std::min(best.work, pace.work)};
    };
    for (const Weather& weather : kWeathers) {
        Pace without{0, 1e9}, with = without;
        for (int round = 0; round < 6; ++round) {  // in turns, since a machine is slower now and then
            addPan(kNone, without);
            addPan(weather, with);
        }
        report.value(QString("a frame takes longer with ") + weather.name,
                     1000 / with.perSecond - 1000 / without.perSecond, "ms", 3);
        report.value(QString("more work for it with ") + weather.name, with.work - without.work, "ms");
        report.value(QString("of a core at rest with ") + weather.name, Busy(), "%", 25);
    }
    Bring(kNone);
}

const Measurement kMap("map", "Europe 1939, 300 x 220 hexes, at 1600 x 900", [](Report& report) {
    GameWindow window({1600, 900});
    window.show();
    Scenes::Load(Scene::MainMenu);  // where a player comes from: the window has drawn before
    Wait(1000);

    QElapsedTimer time;
    time.start();
    const auto europe = Utils::ReadGame(FindScenario("Europe 1939"));
    report.value("read the scenario", double(time.elapsed()), "ms");
    OpenGame(europe, Opening::New);
    report.value("and make the scene", double(time.elapsed()), "ms");
    window.grabWindow();
    report.value("and see the first frame", double(time.elapsed()), "ms", 1000);

    BriefingPanel::instance->Start();  // while the briefing is open, nothing blinks
    CameraGO& camera = *CameraGO::instance;
    const QPointF start = HexLayout::Centre(110, 110);
    camera.SetZoom(40);
    const Pace panning =
        FrameRate(window, [&](double seconds) { camera.position = start + QPointF(60, 20) * seconds; });
    report.value("frames a second while panning", panning.perSecond, "");
    const Pace zooming = FrameRate(window, [&](double seconds) { camera.SetZoom(float(20 + 40 * seconds)); });
    report.value("frames a second while zooming out", zooming.perSecond, "");
    report.value("milliseconds for a frame, the slower of both",
                 1000 / std::min(panning.perSecond, zooming.perSecond), "ms", 33.3);
    report.value("work for a frame while panning", panning.work, "ms");
    camera.position = start;
    camera.SetZoom(25);
    report.value("of a core at rest", Busy(), "%", 25);
    camera.SetZoom(40);
    camera.position = Turn::now().currPlayer->ListOfUnits.front()->unitGO->position.toPointF();
    report.value("of a core while units blink", Busy(), "%", 25);
    camera.position = start;
    MeasureWeather(report, window);
    report.value("memory", Report::ownMemory(), "MB", 600);
});

}  // namespace
