/*
 * Gives a unit two plain orders: attack the most rewarding target, or step to the reachable hex
 * nearest its goal. Both first have the battle code fill a list, of targets or of hexes, then keep
 * the best entry and act on it, and both return false when there is nothing worth doing.
 */
#include "ai/orders/simple_orders.h"

#include "ai/goals/goal.h"
#include "battle/combat/attack.h"
#include "battle/combat/battle_preview.h"
#include "battle/combat/targets.h"
#include "battle/moves/reach.h"
#include "battle/moves/walk.h"
#include "battle/tile_go.h"
#include "battle/unit_go.h"
#include "core/session.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"
#include "units/unit.h"
#include "units/unit_words.h"

namespace {

// More is better; below 0 the attack isn't worth it.
int ValueOf(const BattlePreview& preview) {
    // Dealing 30 and taking 45 is worth -15, but 35 if the target is doomed.
    const int bonus = preview.IsTargetDoomed() ? 50 : 0;
    return preview.attack.FinalDamage + bonus - preview.answer.FinalDamage;
}

UnitGO* TargetOn(const UnitGO& attacker, const TileGO& hex) {
    // The plane is chosen only if this attacker can fight it; otherwise the ground unit is, which
    // may be null.
    const bool aimsHigh = hex.airUnitGO && PreviewBattle(attacker, *hex.airUnitGO);
    return aimsHigh ? hex.airUnitGO : hex.groundUnitGO;
}

// Somebody has to stay at home.
bool HoldsItsPlace(const Unit& unit) {
    return unit.IsDefensive || unit.MaxMP == 0 || UnitWords::HasGarrison(unit.Name) ||
           UnitWords::HasMilitia(unit.Name);
}

}  // namespace

bool AttackBestTarget(UnitGO& attacker) {
    FindTargets(attacker);
    UnitGO* best = nullptr;
    // Starting from 0, an even exchange is refused as well, and of equal targets the first stays.
    int value = 0;
    for (const TileGO* hex : Session::now().listOfTargetedUnit) {
        UnitGO* const target = TargetOn(attacker, *hex);
        const auto preview = target ? PreviewBattle(attacker, *target) : std::nullopt;
        if (!preview || ValueOf(*preview) <= value) continue;
        value = ValueOf(*preview);
        // The unit is taken from the preview, whose target needn't be the one asked about.
        best = preview->target.unitGO;
    }
    if (!best) return false;
    attacker.targetedUnitGO = best;
    AttackUnit(attacker, best, true, true, false);
    return true;
}

bool MoveTowardsGoal(const Situation& situation, UnitGO& unitGO) {
    if (HoldsItsPlace(*unitGO.unit)) return false;
    FindPotentialTiles(unitGO);
    GoalSearch search(situation, unitGO);
    const Goal goal = ChooseGoal(search);
    if (goal.kind != Goal::Kind::GoThere) return false;
    const auto distance = [&goal](const TileGO& hex) {
        return Utils::GetHeuristicDistance(*hex.tile, *goal.hex->tile);
    };
    TileGO* best = nullptr;
    // The unit's own distance is the mark to beat, so it never steps sideways or back, and stays
    // if no hex is nearer.
    int32_t shortest = distance(*unitGO.tileGO);
    for (TileGO* hex : unitGO.listOfpotentialTiles) {
        if (distance(*hex) >= shortest) continue;
        shortest = distance(*hex);
        best = hex;
    }
    return best && MoveUnitToTile(unitGO, *best);
}
