/*
 * Judges whether a unit reaches its goal sooner by going back to the reserve and entering the map
 * again than by marching. Cheap reasons to stay or go are settled first; only then are the two
 * journeys compared in turns. The march is priced along the way already found, so AIpathToVP must
 * be up to date for the goal, and the journey after re-entry is estimated from that price per
 * step.
 */
#include "ai/borrowed.h"
#include "ai/orders/movement.h"
#include "ai/situation.h"
#include "battle/army.h"
#include "battle/deployment_zone.h"
#include "battle/turn/computers_turn.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"

namespace {

constexpr int32_t MIN_WALKING_TURNS_FOR_REDEPLOY = 10;
constexpr int32_t MIN_TURNS_SAVED_BY_REDEPLOY = 3;
constexpr float MAX_REDEPLOY_TO_WALKING_TURNS_RATIO = 0.75f;
constexpr int32_t MIN_REDEPLOY_DELAY_IN_TURNS = 1;

// Units at a front stay.
bool TouchesForeignLand(const UnitGO& unitGO) {
    // Land of the owner or its allies doesn't count as foreign; for a unit without an owner, any
    // owned land does.
    const Player* const owner = unitGO.unit->OwnerPlayer;
    const Neighbours& around = unitGO.tileGO->tile->neighbours;
    return std::any_of(around.begin(), around.end(), [owner](const Tile* tile) {
        return tile->terrainOwner != owner && !(owner && owner->IsAlliedWith(tile->terrainOwner));
    });
}

int32_t GetDistanceInSteps(const TileGO& a, const TileGO& b) {
    return Utils::GetHeuristicDistance(*a.tile, *b.tile);
}

int32_t GetWalkingCost(const UnitGO& unitGO, const TileGO& goal) {
    if (unitGO.unit->Type == UnitTypes::Plane) return GetDistanceInSteps(*unitGO.tileGO, goal);
    int32_t cost = 0;
    for (const TileGO* hex : unitGO.AIpathToVP) cost += hex->tile->MPCost;
    return cost;
}

// From the nearest hex where the unit could enter the map again; none when there is no such hex.
std::optional<int32_t> GetDistanceAfterRedeployment(UnitGO& unitGO, const TileGO& goal) {
    Unit& unit = *unitGO.unit;
    // The deployment zone is asked for as if the unit were already in the reserve and ready to
    // enter, though it still stands on the map.
    const Borrowed inReserve(unit.IsReserve, true);
    const Borrowed isReady(unit.TurnToProduce, uint8_t(0));
    std::optional<int32_t> shortest;
    for (const TileGO* hex : FindDeploymentZone(unit).hexes) {
        // Land units need an entry hex on the goal's own land area, or the straight distance would
        // lead across water; planes may use any hex of the zone.
        const bool isOnTheWay =
            hex->tile->enumType != TileTypes::SEA && hex->tile->landAreaIndex == goal.tile->landAreaIndex;
        if (unit.Type != UnitTypes::Plane && !isOnTheWay) continue;
        const int32_t distance = GetDistanceInSteps(*hex, goal);
        if (!shortest || distance < *shortest) shortest = distance;
    }
    return shortest;
}

int32_t GetRedeployDelayInTurns(const Unit& unit) {
    if (!Rules::now().productionTakesTime) return MIN_REDEPLOY_DELAY_IN_TURNS;
    return std::max<int32_t>(unit.GetRedeploymentTime(), MIN_REDEPLOY_DELAY_IN_TURNS);
}

bool SavesTime(UnitGO& unitGO, const TileGO& goal) {
    const Unit& unit = *unitGO.unit;
    const int32_t cost = GetWalkingCost(unitGO, goal);
    const int32_t walkingTurns = GetTurnsForMPCost(cost, unit.MaxMP);
    if (walkingTurns < MIN_WALKING_TURNS_FOR_REDEPLOY) return false;
    const std::optional<int32_t> distance = GetDistanceAfterRedeployment(unitGO, goal);
    if (!distance) return false;
    // The caller has ruled out a goal on the unit's own hex, which would make this a division by
    // zero. A march of 40 MP over 20 steps costs 2 a step; from an entry 6 steps away that makes
    // 12 MP.
    const float costPerStep = float(cost) / float(GetDistanceInSteps(*unitGO.tileGO, goal));
    const auto costAfter = int32_t(std::ceil(costPerStep * float(*distance)));
    const int32_t turns = GetRedeployDelayInTurns(unit) + GetTurnsForMPCost(costAfter, unit.MaxMP);
    // With 4 MP a turn, that march takes 10 turns, the detour 1 + 3 = 4, so it pays. The fixed
    // saving decides for short marches, the ratio for long ones: 20 turns of walking allow a
    // detour of 15 at most, not 17.
    return walkingTurns - turns >= MIN_TURNS_SAVED_BY_REDEPLOY &&
           float(turns) <= MAX_REDEPLOY_TO_WALKING_TURNS_RATIO * float(walkingTurns);
}

}  // namespace

int32_t GetTurnsForMPCost(int32_t cost, int32_t maxMP) {
    // Rounds up, as a begun turn is a whole one: 13 MP at 4 a turn take 4 turns. A unit that can't
    // move gets 0 instead of a division by zero.
    return maxMP == 0 ? 0 : (cost + maxMP - 1) / maxMP;
}

bool ShouldSendUnitBackToReserve(const Situation& situation, UnitGO& unitGO, const RedeploymentCase& why) {
    const Unit& unit = *unitGO.unit;
    if (unit.MaxMP == 0 || unit.IsDefensive || unit.IsMissile || unitGO.tileGO->tile->IsVictoryPoint)
        return false;
    // This order overrides every reason below, even a front near by, but not the ones above.
    if (ComputersTurn::now().playerNeedsToRedeployItsUnitsNow == situation.player) return true;
    if (unit.Type == UnitTypes::Boat || why.goal == unitGO.tileGO || TouchesForeignLand(unitGO)) return false;
    if (!why.goal)
        return !why.hasTownsToTake && !situation.player->IsAtWar() && !StandsInForFriend(*situation.player);
    // A unit that has walked less than one turn's worth isn't sent straight back, or it could go
    // to and fro between reserve and map; the first turn is exempt.
    const bool hasJustCome = unit.TotalDistance < unit.MaxMP && GameData::Instance().map->turnCount > 1;
    const bool isPlaneInNeed = unit.Type == UnitTypes::Plane && why.isGoingForRepair;
    if (hasJustCome || isPlaneInNeed || AskRedeploy(unit).isGiven() || unitGO.AIpathToVP.empty())
        return false;
    return SavesTime(unitGO, *why.goal);
}
