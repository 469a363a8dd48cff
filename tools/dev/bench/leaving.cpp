// The way from the largest battle back to the menu: the window answers all the time.
#include "app/game_window.h"
#include "measurement.h"
#include "open_scenario.h"
#include "ui/battle/game/game_menu.h"

#include <QCoreApplication>
#include <QElapsedTimer>

namespace {

// Times each pass of the event loop and keeps the longest, first with Europe 1939 open and at
// rest, then from the moment the way to the menu begins. The result of the first four seconds is
// dropped, so that the scene can settle before the second that serves as comparison.
const Measurement leaving("leaving", "from Europe 1939 to the menu", [](Report& report) {
    GameWindow window(QSize(1600, 900));
    window.show();
    OpenScenario("Europe 1939");
    const auto longestFrame = [&](double seconds) {
        double longest = 0;
        // Neither timer is valid at first, so the loop runs at least once, and the first pass
        // starts the whole span.
        for (QElapsedTimer whole, step; !whole.isValid() || double(whole.elapsed()) < seconds * 1000;) {
            if (!whole.isValid()) whole.start();
            step.start();
            QCoreApplication::processEvents(QEventLoop::AllEvents, 1);
            longest = std::max(longest, double(step.nsecsElapsed()) / 1e6);
        }
        return longest;
    };
    longestFrame(4);
    report.value("a frame before", longestFrame(1), "ms");
    GameMenu::instance->GoToMainMenu();
    report.value("longest frame on the way", longestFrame(3), "ms", 100);
});

}  // namespace
