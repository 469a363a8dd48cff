// How long the computer player thinks in the largest scenario, and about what.
#include "ai/ai.h"
#include "ai/goals/goal.h"
#include "ai/orders/play_order.h"
#include "ai/orders/way_to_goal.h"
#include "ai/phases.h"
#include "battle/selection_overlays.h"
#include "battle/turn/computers_turn.h"
#include "board/board.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "host/host.h"
#include "measurement.h"
#include "open_scenario.h"
#include "war_diary.h"

#include <QElapsedTimer>

#include <ctime>

namespace {

// Lets the computer play whole rounds of a scenario and then times the steps of its thinking for
// one nation. The rounds give time on the clock and units for each second of processor time. The
// steps share the situation of the AI and run in order: the survey fills it, then come the order
// of play, a goal for each unit, and the way to each goal that was found. They start from the
// position that the played rounds have left.
constexpr int kOpponentRounds = 10;

// The settings come first, so that they already hold while the scenario opens. kNobody leaves no
// seat to a person.
void Open(const QString& scenario) {
    PlayerSettings::Instance().InstantSeasonChange = PlayerSettings::Instance().IsQuickMovement = true;
    PlayerSettings::Instance().AutosavesAmount = 0;
    PlayerSettings::Instance().ShowBorders = false;  // nobody watches
    OpenScenario(scenario, kNobody);
}

void MeasureRounds(Report& report) {
    ComputersTurn::now().startAITurn = true;
    int64_t played = 0;
    QElapsedTimer timer;
    timer.start();
    const std::clock_t from = std::clock();
    for (int i = 0; i < kOpponentRounds; ++i) {
        const int round = GameData::Instance().map->turnCount;
        // Counted anew before each round, since the number of units changes during the war.
        played += CountFielded();
        // Keeps the game running until the turn counter differs from the number copied above,
        // which means that every nation has had its turn.
        Host::RunUntil([round] { return GameData::Instance().map->turnCount != round; });
    }
    report.value("a round", double(timer.elapsed()) / kOpponentRounds, "ms", 800);
    const double thought = double(std::clock() - from) / CLOCKS_PER_SEC;
    report.value("units a second of processor time", double(played) / thought, "");
}

void MeasureThoughts(Report& report, Player& nation) {
    Turn::now().currPlayer = &nation;
    RefreshAlliancesAndWarsForCurrentPlayers();
    Situation& situation = AI::instance->situation;
    situation.player = &nation;
    report.time("survey of the world", 5, [&] {
        CountOwnUnits(situation);
        CountEnemyUnits(situation);
        CalculateIncomeForAllPlayers(situation);
        GatherEnemyVictoryPoints(situation);
        CheckWinningWar(situation);
    });
    report.time("order of play", 10, [&] { SortUnitsForPlay(situation); });
    std::vector<UnitGO*> units;
    for (const auto& unit : nation.ListOfUnits) {
        // A unit without a unitGO has nothing on the board to search from and is left out, also
        // from the aims below.
        if (unit->unitGO) units.push_back(unit->unitGO);
    }
    std::vector<std::pair<UnitGO*, TileGO*>> goals;
    // The aim grows with the army: 1,000 units may take 300 ms.
    report.time("reach and goal of each unit", 0.3 * double(units.size()), [&] {
        // The step is run several times. Without this the goals of all runs would pile up, and the
        // next step would search each way repeatedly.
        goals.clear();
        for (UnitGO* unitGO : units) {
            ShowPotentialPaths(*unitGO);
            GoalSearch search(situation, *unitGO);
            // Units that find no goal are dropped here, so the next step has a hex for each
            // search.
            if (TileGO* const hex = ChooseGoal(search).hex) goals.emplace_back(unitGO, hex);
        }
    });
    report.time("way to each goal", 0.3 * double(units.size()), [&] {
        for (const auto& [unitGO, hex] : goals) WaySearch(situation, *unitGO).Find(*hex);
    });
    report.value("units", double(units.size()), "");
}

const Measurement kOpponent("opponent", "the computer player's turn in Europe 1939", [](Report& report) {
    Open("Europe 1939");
    MeasureRounds(report);
    MeasureThoughts(report, *GameData::Instance().TryFindPlayerByCountry("Nazi Germany"));
});

}  // namespace
