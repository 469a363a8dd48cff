// The choice of the hex that a unit heads for. It is a list of steps (goal_choice.cpp); each looks at the
// unit and answers: go there, stay here, or ask the next.
#pragma once

#include "ai/goals/towns_by_distance.h"
#include "ai/search_memory.h"
#include "ai/situation.h"
#include "base/ordered.h"

#include <vector>

struct Tile;
struct Unit;
class TileGO;
class UnitGO;

struct Goal {
    enum class Kind : uint8_t { AskNext, StayHere, GoThere };
    Kind kind = Kind::AskNext;
    TileGO* hex = nullptr;
};
inline constexpr Goal AskNext{};
inline constexpr Goal StayHere{Goal::Kind::StayHere};
inline Goal GoTo(TileGO& hex) {
    return {Goal::Kind::GoThere, &hex};
}

// One search for one unit: what its steps know, and what they find out for the steps after them.
struct GoalSearch {
    GoalSearch(const Situation& situation, UnitGO& unitGO);

    const Situation& situation;
    UnitGO& unitGO;
    Unit& unit;
    TileGO& hex;  // where the unit stands
    Tile& tile;
    const bool isTank;
    const bool isArtillery;  // guns that fire further than to the next hex

    // In reach this turn, without the unit's own hex
    const std::vector<TileGO*>& reachable;
    bool CanReach(const TileGO& to) const;

    TownsByDistance enemyVPsByDistance;  // that the unit may aim at
    bool IsEnemyVP(const TileGO& town) const;

    // What scans find: enemies with the damage that the unit would do, or what they are worth
    OrderedMap<UnitGO*, int32_t> unitsWeCanKill;
    OrderedMap<UnitGO*, int32_t> damagePerUnit;
    OrderedMap<TileGO*, int32_t> groundDamage;
    OrderedMap<TileGO*, int32_t> carrierDamage;
    OrderedMap<TileGO*, int32_t> submarineDamage;
    OrderedMap<TileGO*, int32_t> landingCraftsDamage;
    OrderedMap<TileGO*, int32_t> bomberDamage;
    OrderedMap<TileGO*, int32_t> unescortedBomberDamage;
    OrderedMap<TileGO*, int32_t> fighterDamage;
    OrderedMap<TileGO*, int32_t> buildingDamage;
    OrderedMap<TileGO*, int32_t> buildingsToProtect;
    std::vector<TileGO*> friendliesToEscort;
    std::vector<TileGO*> paratroopersToEscort;
    std::vector<TileGO*> friendlyBombers;
    std::vector<TileGO*> radarSignals;
    std::vector<TileGO*> sonarSignals;
    // Where a warship could fire on a hard target, if it finds nothing better.
    TileGO* weakShoreTarget = nullptr;
    int32_t enemyBombers = 0;
    int32_t alliedFighters = 0;  // that can still attack

    // Besides the goal
    TileGO* VPGOfromNeighbourGoal = nullptr;  // the town behind a goal that is a hex beside it
    bool goingForRepair = false;
    bool ignoreOrder = false;  // the unit goes right there, whatever distance its kind keeps from enemies

    bool isAtLastStep = false;  // the other steps had no answer, and have none after a failed try either

    const Lent<TileMarks> reachableMarks;
    const Lent<TileMarks> townMarks;
};

// The answer of the first step that has one; StayHere when none has. A hex marked `unreachable` was tried for
// this unit already: a step that passes over it lets the next try find something else. A search that is asked
// again goes on where it was.
Goal ChooseGoal(GoalSearch& search);
