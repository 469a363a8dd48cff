// Whether the window's memory comes back: a war that the computers play among themselves, watched, and left.
#include "app/game_window.h"
#include "core/persistence/game_data.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "host/scenes.h"
#include "measurement.h"
#include "open_scenario.h"
#include "ui/battle/game/game_menu.h"
#include "ui/battle/story/briefing.h"

#include <QCoreApplication>
#include <QElapsedTimer>

namespace {

// Compares the memory in the menu before and after a battle in which no person plays, and reports
// it every ten rounds in between. Wait keeps the event loop running instead of blocking, and in it
// the game goes on by itself once the briefing is started.
constexpr int kRoundsWatched = 50;

void Wait(double seconds) {
    QElapsedTimer time;
    for (time.start(); double(time.elapsed()) < seconds * 1000;)
        QCoreApplication::processEvents(QEventLoop::AllEvents, 5);
}

const Measurement kWatching("watching", "Europe 1939, 50 rounds watched at 1600 x 900", [](Report& report) {
    GameWindow window({1600, 900});
    window.show();
    Scenes::Load(Scene::MainMenu);
    Wait(3);
    report.value("memory in the menu", Report::ownMemory(), "MB");
    PlayerSettings::Instance().FastAI = true;
    OpenScenario("Europe 1939", kNobody);
    Wait(1);
    BriefingPanel::instance->Start();
    for (int watched = 0; watched < kRoundsWatched;) {
        Wait(0.2);
        // Looks about five times a second and reports when the turn count is first seen past the
        // next ten: at 11, 21 and so on up to 51.
        if (GameData::Instance().map->turnCount <= watched + 10) continue;
        watched += 10;
        report.value(QString("memory after %1 rounds").arg(watched), Report::ownMemory(), "MB", 600);
    }
    GameMenu::instance->GoToMainMenu();
    Wait(40);
    report.value("memory in the menu afterwards", Report::ownMemory(), "MB", 350);
});

}  // namespace
