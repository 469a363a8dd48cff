/*
 * Picks the list of steps for a unit and asks them in order until one answers. ChooseGoal starts
 * with the steps for everybody, marks the enemy towns and goes on with the unit's own list. The
 * last step of that list is special: AskLast runs it after the others have passed, and from then
 * on each further try goes straight to it. The GoalSearch carries the finds from step to step, so
 * the order within a list matters.
 */
#include "ai/goals/goal.h"
#include "ai/goals/steps.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/tile.h"

#include <span>

namespace {

using Step = Goal (*)(GoalSearch&);

constexpr Step kEverybody[] = {FlyToRefuel, SailToRepair, ListEnemyVPs};

constexpr Step kWarships[] = {AttackFromSea, HuntSonarContacts, EscortShips, ApproachVPsBySea};

constexpr Step kFighters[] = {SurveyTheAir,       WithdrawFighter,     KillFromTheAir, CoverBuildings,
                              InterceptAndEscort, FollowRadarContacts, SweepEnemyVPs,  PatrolAndScout};

constexpr Step kOtherPlanes[] = {SurveyBombTargets, LandAfterAttack, Bomb, PatrolAndScout};

constexpr Step kParatroopersInPlanes[] = {FleeToSurvive, DropParatroopers, AdvanceOnEnemyVPs};

constexpr Step kGroundUnitsAtSea[] = {FleeToSurvive,       ReturnHome,   ReinforceTakeHold,
                                      WithdrawFromEnemies, LandBesideVP, LeaveDefensiveStance,
                                      AdvanceOnEnemyVPs};

// AttackToKill must stay before AttackToDamage, which reads the damagePerUnit that it fills.
constexpr Step kGroundUnits[] = {
    FleeToSurvive,   ReinforceTakeHold,     WithdrawFromEnemies, AttackToKill,         HauntBridges,
    CoverFromPlanes, TakeDefensivePosition, AttackToDamage,      LeaveDefensiveStance, AdvanceOnEnemyVPs};

std::span<const Step> StepsFor(const Unit& unit) {
    if (unit.FilterType == UnitFilters::Boat) return kWarships;
    // A paratrooper of type Plane falls through to the tests below: IsDropable gives it the jump
    // list, otherwise it moves as a ground unit.
    if (unit.Type == UnitTypes::Plane && !unit.IsParatrooper) {
        if (unit.FilterType == UnitFilters::Fighter) return kFighters;
        return kOtherPlanes;
    }
    if (unit.IsDropable) return kParatroopersInPlanes;
    if (unit.IsOnBoat) return kGroundUnitsAtSea;
    return kGroundUnits;
}

Goal AskEach(std::span<const Step> steps, GoalSearch& search) {
    for (const Step step : steps) {
        if (const Goal goal = step(search); goal.kind != Goal::Kind::AskNext) return goal;
    }
    return AskNext;
}

Goal AskLast(Step step, GoalSearch& search) {
    // Never reset, so a later ChooseGoal on the same search skips the other steps.
    search.isAtLastStep = true;
    search.VPGOfromNeighbourGoal = nullptr;
    // Towns that were tried in vain are dropped here, so that the last step doesn't aim at them
    // again.
    search.enemyVPsByDistance.removeIf([](const TileGO& town) { return town.tile->unreachable; });
    const Goal goal = step(search);
    // Nobody is left to ask, so passing means staying.
    return goal.kind == Goal::Kind::AskNext ? StayHere : goal;
}

void Mark(TileMarks& hexes, auto& list, auto hexOf) {
    // Marks go by hex index, which must be below the number of links. They make CanReach and
    // IsEnemyVP a single look-up instead of a walk through the list.
    hexes.begin(GameData::Instance().map->links.size());
    for (const auto& entry : list) hexes.mark(hexOf(entry)->index);
}

}  // namespace

// Members are set in the order of their declaration in goal.h: isTank and isArtillery read `unit`,
// which must stay declared before them.
GoalSearch::GoalSearch(const Situation& world, UnitGO& mover)
    : situation(world),
      unitGO(mover),
      unit(*mover.unit),
      hex(*mover.tileGO),
      tile(*mover.tileGO->tile),
      isTank(unit.Type == UnitTypes::Tank),
      isArtillery(unit.Range >= 2 && unit.FilterType == UnitFilters::Artillery),
      reachable(mover.listOfpotentialTiles),
      reachableMarks(world.memory->marks),
      townMarks(world.memory->marks) {
    // Marked once from the list as it is now; hexes added to it later are not known to CanReach.
    Mark(*reachableMarks, reachable, [](const TileGO* to) { return to; });
    townMarks->begin(GameData::Instance().map->links.size());
}

bool GoalSearch::CanReach(const TileGO& to) const {
    return reachableMarks->isMarked(to.index);
}

bool GoalSearch::IsEnemyVP(const TileGO& town) const {
    return townMarks->isMarked(town.index);
}

Goal ChooseGoal(GoalSearch& search) {
    const std::span<const Step> steps = StepsFor(search.unit);
    if (search.isAtLastStep) return AskLast(steps.back(), search);
    const Goal first = AskEach(kEverybody, search);
    if (first.kind != Goal::Kind::AskNext) return first;
    // IsEnemyVP answers from these marks, so they are set after ListEnemyVPs has run and before
    // the unit's own steps need them.
    Mark(*search.townMarks, search.enemyVPsByDistance.unsorted(), [](const auto& town) { return town.hex; });
    // All but the last step; a list therefore needs at least one.
    const Goal goal = AskEach(steps.first(steps.size() - 1), search);
    return goal.kind == Goal::Kind::AskNext ? AskLast(steps.back(), search) : goal;
}
