// The computer player weighs thousands of fights a turn and orders hundreds of them.
#include "battle/combat/attack.h"
#include "battle/combat/battle_preview.h"
#include "battle/combat/targets.h"
#include "battle/pacing.h"
#include "battle/selection.h"
#include "board/board.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "measurement.h"
#include "open_scenario.h"

namespace {

constexpr int kFights = 2000;

struct Duel {
    std::shared_ptr<Unit> attacker, target;
};

// Pairs of units that could fight where they stand as the scenario begins.
std::vector<Duel> FindDuels() {
    std::vector<Duel> duels;
    Selection& selection = Selection::now();
    for (const auto& counter : Board::instance->units().objects()) {
        if (counter->HasEnded()) continue;
        // Targets are sought for the nation whose turn it is, so the turn passes to each unit's
        // owner in the loop. It is not given back: afterwards currPlayer is the owner of the last
        // unit examined.
        Turn::now().currPlayer = counter->unit->OwnerPlayer;
        selection.listOfTargetedUnit.clear();
        FindTargets(*counter);
        for (const TileGO* hex : selection.listOfTargetedUnit) {
            // A pair counts only if there is a forecast for it. Pairs have a direction, so two
            // units that can attack each other may appear twice, once each way round.
            if (hex->groundUnitGO && PreviewBattle(*counter, *hex->groundUnitGO)) {
                duels.push_back({counter->unit, hex->groundUnitGO->unit});
            }
        }
    }
    return duels;
}

// The same fight again and again: nobody dies, nobody learns.
void Fight(const Duel& duel) {
    // Both units are copied whole and written back after the attack, which undoes the health set
    // here along with whatever else the fight changed in them. Changes outside the two units stay.
    // The copying is part of the measured time.
    const Unit attacker = *duel.attacker, target = *duel.target;
    duel.attacker->CurrHP = duel.target->CurrHP = 10'000;
    AttackUnit(*duel.attacker->unitGO, duel.target->unitGO);
    *duel.attacker = attacker;
    *duel.target = target;
}

const Measurement kCombat("fights", "targets, forecasts and attacks on Europe 1939", [](Report& report) {
    OpenScenario("Europe 1939");
    for (const auto& tile : GameData::Instance().map->TilesTable) tile->SetVisible(true);
    const auto& units = Board::instance->units().objects();
    const double targets = report.time("targets of every unit", 20, [&units] {
        for (const auto& counter : units) FindTargets(*counter);
    });
    report.value("targets of one unit", 1000 * targets / double(units.size()), "µs");
    const std::vector<Duel> duels = FindDuels();
    report.value("pairs that could fight", double(duels.size()), "");
    // Without this, the remainder by the number of pairs below would divide by zero.
    if (duels.empty()) return;
    const auto each = [&duels](auto run) {
        // Goes round the pairs until 2,000 are done: with 300 pairs each has its turn six or seven
        // times.
        for (size_t i = 0; i < kFights; ++i) run(duels[i % duels.size()]);
    };
    report.time("2,000 forecasts", 20, [&] {
        each([](const Duel& duel) { PreviewBattle(*duel.attacker->unitGO, *duel.target->unitGO); });
    });
    const double fights = report.time("2,000 fights", 100, [&] {
        each(Fight);
        Pacing::TakeAll();
    });
    // 2,000 fights in 100 ms make 20,000 a second. More is better here, while Report::value counts
    // figures above an aim as missed, so the aim is 0.
    report.value("fights a second", kFights * 1000 / fights, "", 0);
});

}  // namespace
