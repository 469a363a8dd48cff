// The way from the largest battle back to the menu: the window answers all the time.
#include "app/game_window.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/settings/player_settings.h"
#include "host/assets.h"
#include "host/scenes.h"
#include "measurement.h"
#include "ui/battle/game_menu.h"

#include <QCoreApplication>
#include <QElapsedTimer>

namespace {

// Loads a large battle into a window and finds the longest pass through the event loop, first
// while the battle stands and then after the call that leaves for the menu.
const Measurement leaving("leaving", "from Europe 1939 to the menu", [](Report& report) {
    PlayerSettings::Reset();
    WriteAllFilesToDisk();
    GameData::Instance().Load(Assets::ContentFolder() + "/Standalone Scenarios/Europe 1939.sav");
    GameWindow window(QSize(1600, 900));
    window.show();
    Scenes::Load(Scene::Game);
    const auto longestFrame = [&](double seconds) {
        double longest = 0;
        // Neither timer is started yet, and whole is invalid, which lets the first pass in; that
        // pass starts it. So at least one step is measured.
        for (QElapsedTimer whole, step; !whole.isValid() || double(whole.elapsed()) < seconds * 1000;) {
            if (!whole.isValid()) whole.start();
            step.start();
            QCoreApplication::processEvents(QEventLoop::AllEvents, 1);
            longest = std::max(longest, double(step.nsecsElapsed()) / 1e6);
        }
        return longest;
    };
    // The result is thrown away: the first four seconds after loading don't count as ordinary
    // frames.
    longestFrame(4);
    report.value("a frame before", longestFrame(1), "ms");
    GameMenu::instance->GoToMainMenu();
    report.value("longest frame on the way", longestFrame(3), "ms", 100);
});

}  // namespace
