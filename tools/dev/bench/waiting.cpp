// How long a person waits between two turns, at the usual and at the fast pace of computer players, on a
// screen that shows 60 pictures a second. The clock on the wall doesn't count, only frames and the
// processor's time: a busy machine gives the same answer.
#include "app/game_window.h"
#include "battle/session.h"
#include "battle/turn/turn_manager.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "host/host.h"
#include "measurement.h"
#include "open_scenario.h"
#include "ui/battle/story/briefing.h"

#include <ctime>

namespace {

constexpr int kRounds = 4;
constexpr double kShownFrame = 1 / 60.0, kTooLong = 600;

bool IsPersonsTurn() {
    return Session::now().isOver || !Turn::now().currPlayer->IsComputer;
}

// A frame lasts as long as its work when that is more than a beat of the screen.
double Wait() {
    double seconds = 0;
    do {
        const std::clock_t before = std::clock();
        Host::Frame(kShownFrame);
        const double work = double(std::clock() - before) / CLOCKS_PER_SEC;
        if (Turn::now().currPlayer->IsComputer) seconds += std::max(kShownFrame, work);
    } while (seconds < kTooLong && (!IsPersonsTurn() || seconds == 0));
    return seconds;
}

void MeasurePace(Report& report, bool isFast, const char* pace, double aim) {
    PlayerSettings::Instance().FastAI = isFast;
    OpenScenario("Stalingrad 1942");
    BriefingPanel::instance->Start();
    double longest = 0;
    for (int round = 1; round <= kRounds && !Session::now().isOver; ++round) {
        TurnManager::instance->NextTurnConfirmation();
        const double seconds = Wait();
        longest = std::max(longest, seconds);
        report.value(QString("round %1 ").arg(round) + pace, seconds, "s");
    }
    report.value(QString("the longest ") + pace, longest, "s", aim);
}

const Measurement kWaiting("waiting", "the others' turns in Stalingrad 1942", [](Report& report) {
    GameWindow window({1600, 900});  // the person watches
    MeasurePace(report, false, "at the usual pace", 40);
    MeasurePace(report, true, "at the fast one", 15);
});

}  // namespace
