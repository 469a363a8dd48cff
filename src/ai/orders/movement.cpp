/*
 * Picks the hex a computer unit walks to this turn. ChooseMove first checks that the unit may move
 * and settles whether it is aboard, then tries goals until one has a way. The resulting plan can
 * still end in a resupply, a return to the reserve or a swap with a neighbour; only when none of
 * these happens is the way cut down to this turn's reach. Goals without a way are marked on the
 * tiles themselves, and the situation keeps the list needed to clear those marks.
 */
#include "ai/orders/movement.h"

#include "ai/goals/goal.h"
#include "ai/orders/harbour_decision.h"
#include "ai/orders/stand_off.h"
#include "ai/orders/supplies.h"
#include "ai/orders/way_to_goal.h"
#include "ai/situation.h"
#include "ai/surroundings.h"
#include "battle/army.h"
#include "battle/moves/passage.h"
#include "battle/moves/swap.h"
#include "battle/selection_overlays.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

namespace {

constexpr size_t kMostTries = 15;

bool MayMove(const Situation& situation, const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    const Tile& tile = *unitGO.tileGO->tile;
    // One move is the rule; the policy and a scout's eyes add one each, so a scout under that
    // policy may move three times.
    const int32_t moves =
        1 + situation.player->HasPolicy(Policies::Type::Careful_planning) + (unit.IsRecon ? 1 : 0);
    const bool hasMovesLeft = unit.CurrMP > 0 && unit.NumberOfTimesTheUnitMoved < moves;
    // A unit in a port passes even with no moves left, since it may still board or leave its ship;
    // without action points it stops here too.
    if (unit.ActionPoints == 0 || (!hasMovesLeft && tile.enumType != TileTypes::HARBOUR)) return false;
    const bool hasBridgeToRepair = unit.IsEngineers && tile.IsBridgeDestroyed;
    const bool isInUse = unit.IsPontoonBridge && unit.OthersNeedUsAsBridge && Passage::IsGap(tile);
    return !hasBridgeToRepair && !isInUse;
}

// Marks of goals without a way

}  // namespace

void ForgetUnreachableGoals(Situation& situation) {
    for (Tile* tile : situation.unreachableGoals) tile->unreachable = false;
    situation.unreachableGoals.clear();
}

namespace {

// The goal and the objective behind it are both marked, and both go on the list, because
// ForgetUnreachableGoals clears only what is listed. The marks hold for this one unit, whose ID is
// kept.
void MarkUnreachable(Situation& situation, const GoalSearch& search, const TileGO& goal) {
    situation.unreachableFor = search.unit.ID;
    for (const TileGO* hex : {&goal, static_cast<const TileGO*>(search.VPGOfromNeighbourGoal)}) {
        if (!hex) continue;
        hex->tile->unreachable = true;
        situation.unreachableGoals.push_back(hex->tile);
    }
}

// What the last try has come to

struct Plan {
    enum class Kind { March, Stay, NoGoal };
    Kind kind = Kind::Stay;
    RedeploymentCase redeployment;
    const TileGO* objective = nullptr;
};

// Tries goals until there is a way to one of them. War is declared before a way is known.
Plan FindWayToSomeGoal(Situation& situation, UnitGO& unitGO, bool& ignoreOrder) {
    WaySearch ways(situation, unitGO);
    // Marks made by another unit say nothing about this one, which may have ways the other lacked.
    if (situation.unreachableFor != unitGO.unit->ID) ForgetUnreachableGoals(situation);
    ShowPotentialPaths(unitGO);
    // With 4 enemy towns the search gives up after 4 failed tries, with 40 after 15. With none it
    // still makes one try, as the limit is tested after the search.
    const size_t mostTries = std::min(kMostTries, situation.enemyVPsGO.size());
    std::optional<GoalSearch> latest;
    for (size_t tries = 1;; ++tries) {
        // Each try starts a fresh search, except at the last step, where the same search goes on
        // with what it has already found out.
        if (!latest || !latest->isAtLastStep) latest.emplace(situation, unitGO);
        GoalSearch& search = *latest;
        const Goal goal = ChooseGoal(search);
        ignoreOrder |= search.ignoreOrder;
        unitGO.goal = goal.hex;
        Plan plan{.redeployment = {goal.hex, search.goingForRepair, !search.enemyVPsByDistance.empty()},
                  .objective = search.VPGOfromNeighbourGoal};
        if (!goal.hex) {
            unitGO.AIpathToVP.clear();
            plan.kind = Plan::Kind::NoGoal;
            return plan;
        }
        TileGO* const hex = ignoreOrder ? goal.hex : KeepDistance(search, *goal.hex);
        if (!hex) return plan;
        unitGO.goal = hex;
        plan.redeployment.goal = hex;
        if (!plan.objective) plan.objective = hex;
        // The count of wars before and after tells whether the declaration took effect; if so, the
        // reach worked out in peace is out of date and is found again.
        const size_t wars = CountWars(*situation.player);
        DeclareWarOnCountry(situation, *unitGO.unit, *hex);
        if (unitGO.HasEnded()) return plan;  // an event of that war has taken the unit
        const bool isAtNewWar = CountWars(*situation.player) != wars;
        if (isAtNewWar) ShowPotentialPaths(unitGO);
        // Marks left from an earlier call for this same unit are dropped at its first try, so that
        // a way which has opened since gets another chance.
        const bool hasOldMarks = tries == 1 && !situation.unreachableGoals.empty();
        if (hasOldMarks) ForgetUnreachableGoals(situation);
        if (isAtNewWar || hasOldMarks) search.isAtLastStep = false;
        plan.kind = Plan::Kind::March;
        // A step that ignores the mark would give the same answer for ever.
        if (hex->tile->unreachable) return plan;
        if (ways.Find(*hex)) {
            StopOutOfRange(unitGO, *hex);
            return plan;
        }
        MarkUnreachable(situation, search, *hex);
        if (tries >= mostTries) return plan;
    }
}

bool WouldFreezeToDeath(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    const int32_t loss = Rules::now().winterDamage;
    if (unit.Type == UnitTypes::Boat || unit.Type == UnitTypes::Plane || loss <= 0) return false;
    const bool isWinter = unitGO.tileGO->tile->enumSeason == TileSeason::WINTER ||
                          unitGO.goal->tile->enumSeason == TileSeason::WINTER;
    // Every hex of the way costs the loss once: with 10 HP and a loss of 3, three hexes leave 1 HP
    // and the unit goes, four would kill it. The cast keeps the sum signed, or a negative result
    // would turn into a huge number.
    return isWinter && unit.CurrHP - int32_t(unitGO.AIpathToVP.size()) * loss < 1;
}

bool SwapWithReplacement(UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    if (!unit.shouldPerformDirectSwap || unit.swapeeUnitID == 0) return false;
    for (const Tile* tile : unitGO.tileGO->tile->neighbours) {
        UnitGO* const other = tile->tileGO->groundUnitGO;
        // Both units must name each other, so a partner that has since been paired with another
        // isn't moved.
        if (!other || other->unit->ID != unit.swapeeUnitID || other->unit->swapeeUnitID != unit.ID) continue;
        if (!CanSwapUnits(unitGO, other)) return false;
        SwapUnits(unitGO, *other);
        return true;
    }
    return false;
}

}  // namespace

TileGO* ChooseMove(Situation& situation, UnitGO& unitGO, bool& ignoreOrder) {
    if (!MayMove(situation, unitGO)) return nullptr;
    EmbarkOrDisembarkInHarbour(situation, unitGO);
    const Plan plan = FindWayToSomeGoal(situation, unitGO, ignoreOrder);
    if (plan.kind == Plan::Kind::Stay) return nullptr;
    // The kind is tested first because WouldFreezeToDeath reads the unit's goal, which is null
    // when the plan is NoGoal.
    if (plan.kind == Plan::Kind::March && WouldFreezeToDeath(unitGO)) {
        DoResupply(situation, unitGO, false);
        return nullptr;
    }
    if (!unitGO.unit->IsKillGoal && ShouldSendUnitBackToReserve(situation, unitGO, plan.redeployment)) {
        RedeployUnit(*unitGO.unit, false);
        return nullptr;
    }
    if (plan.kind == Plan::Kind::NoGoal || SwapWithReplacement(unitGO)) return nullptr;
    return GetClickedTile(unitGO, plan.objective, situation.canPerformLandings);
}
