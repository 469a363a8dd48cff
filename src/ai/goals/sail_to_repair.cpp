/*
 * Sends a ship to the water beside a friendly harbour when it is damaged, out of ammunition, a
 * convoy or running short of fuel. SailToRepair first sorts out who has no reason to sail, then
 * BerthSearch spreads from the ship's hex over passable water and keeps the cheapest berth. A ship
 * that must go takes that berth at whatever cost. Others leave only when the cost has outgrown the
 * fuel they can spare, and until then the next step is asked.
 */
#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "battle/moves/passage.h"
#include "board/tile_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/towns.h"

namespace {

// Taken off the fuel left: with 35, a berth at cost 25 can still wait, one at 26 is a reason to
// go.
constexpr int32_t kFuelToSpare = 10;

bool IsOwnedByFriend(const Tile& tile) {
    return tile.ownerPlayer && tile.ownerPlayer->isAlliedWithCurrentPlayer;
}

bool HasHarbour() {
    const auto& towns = Towns::now().victoryPoints;
    return std::any_of(towns.begin(), towns.end(), [](const Tile* town) {
        return town->enumType == TileTypes::HARBOUR && IsOwnedByFriend(*town);
    });
}

// On its way home a ship keeps to the waters of friends.
bool CanPass(const Unit& ship, const Tile& tile) {
    // Units on hexes out of sight are ignored, so a route may lead through them.
    const Unit* const other = tile.isVisible() ? tile.GroundUnit.get() : nullptr;
    if ((other && !IsFriend(other)) || !CanSail(ship, tile)) return false;
    return tile.enumType == TileTypes::SEA ||
           (tile.ownerPlayer && tile.terrainOwner && tile.terrainOwner->isAlliedWithCurrentPlayer);
}

// Convoys bring their load to other nations, not to their own.
bool IsHarbourFor(const Unit& ship, const Tile& tile) {
    const bool isPort =
        tile.enumType == TileTypes::HARBOUR || (ship.IsPatrolBoat && tile.enumType == TileTypes::CITY);
    return isPort && IsOwnedByFriend(tile) && !(ship.IsConvoy && tile.OwnerName == ship.OwnerName);
}

// A friendly ship is being repaired there.
bool IsBerthTaken(const Tile& water) {
    const Unit* const other = water.GroundUnit.get();
    // A friend in good health with ammunition left doesn't block the berth, though it lies there
    // now.
    return IsFriend(other) &&
           (other->GetHPPercent(false) < 0.9f || (other->CurrAmmo == 0 && !other->IsCommander));
}

struct Berth {
    // Null when no berth was found.
    const Tile* water = nullptr;
    int32_t cost = 0;  // unknown when an enemy lies there
};

class BerthSearch {
  public:
    BerthSearch(const Unit& ship, SearchMemory& memory)
        : ship_(ship), links_(GameData::Instance().map->links), lent_(memory.waters), notes_(*lent_) {}

    // The nearest berth, or one that is near enough.
    Berth Run(const Tile& start, int32_t nearEnough) {
        // The notes are borrowed and used again by other searches, so they have to be prepared
        // before the first cost is written.
        notes_.begin(links_.size());
        notes_[start.index].cost = 0;
        std::vector<int32_t> queue{start.index};
        size_t endOfWave = 0;
        int32_t lowest = 0;  // the least cost of all water still to come
        for (size_t next = 0; next < queue.size(); ++next) {
            // The queue is worked off in waves; a new wave is all that was queued during the last
            // one.
            if (next == endOfWave) {
                // Further steps only add to the costs of this wave, so a berth at 12 is final once
                // the cheapest hex in it costs 12 or more.
                if (best_.water && notes_[best_.water->index].cost <= lowest) break;
                endOfWave = queue.size();
                lowest = kUnknownCost;
            }
            WaterNote& from = notes_[queue[next]];
            // Cleared before the neighbours are visited, so that the hex can be queued again if a
            // cheaper way to it turns up.
            from.isQueued = false;
            const int32_t costHere = from.cost;
            for (const int32_t index : links_.of(queue[next])) {
                WaterNote& to = notes_[index];
                if (costHere >= to.cost) continue;  // decided without a look at the hex
                const Tile& tile = links_.tile(index);
                // From a hex at cost 6, water with an MPCost of 2 is lowered to 8 if its note says
                // 9, and left alone if it says 8.
                if (costHere + tile.MPCost >= to.cost || !CanPass(ship_, tile)) continue;
                to.cost = costHere + tile.MPCost;
                lowest = std::min(lowest, to.cost);
                // A hex that is already waiting isn't queued twice; its turn will read the lowered
                // cost.
                if (std::exchange(to.isQueued, true)) continue;
                queue.push_back(index);
                if (IsHarbourFor(ship_, tile)) LookForBerth(tile);
            }
            // Ships that needn't go pass their spare fuel as the limit: one berth within it
            // settles that they stay, so the rest of the search is spared.
            if (best_.water && notes_[best_.water->index].cost <= nearEnough) break;
        }
        // Read at the end, because the cost of the water may have been set or lowered after it was
        // chosen.
        if (best_.water) best_.cost = notes_[best_.water->index].cost;
        return best_;
    }

  private:
    void LookForBerth(const Tile& harbour) {
        for (const Tile* water : harbour.neighbours) {
            const bool isWater = water->enumType == TileTypes::SEA ||
                                 (ship_.IsPatrolBoat && water->enumType == TileTypes::RIVER);
            if (!isWater || IsBerthTaken(*water)) continue;
            // This may still be kUnknownCost if the search hasn't reached the water; as a first
            // berth it is accepted all the same, and any berth with a lower cost replaces it.
            const int32_t cost = notes_[water->index].cost;
            if (!best_.water || cost < notes_[best_.water->index].cost) best_.water = water;
        }
    }

    const Unit& ship_;
    const HexLinks& links_;
    Berth best_;
    // Must be declared before notes_, which refers to what is lent here.
    const Lent<TileNotes<WaterNote>> lent_;
    TileNotes<WaterNote>& notes_;
};

// Ships that sail home however far it is.
bool MustGo(const Unit& ship) {
    // Health of 0.55 forces a ship home, 0.6 doesn't. An empty magazine doesn't force a commander.
    return ship.IsConvoy || ship.GetHPPercent(false) < 0.6f || (ship.CurrAmmo == 0 && !ship.IsCommander);
}

// An enemy town beside the ship that nobody holds is worth the delay.
bool HasPrizeBeside(const GoalSearch& search) {
    const Neighbours& around = search.tile.neighbours;
    // Ships count only towns at sea as a prize, troops aboard count those on land too.
    const bool isShip = search.unit.FilterType == UnitFilters::Boat;
    return std::any_of(around.begin(), around.end(), [isShip](const Tile* tile) {
        return tile->Capturable && tile->IsVictoryPoint && tile->ownerPlayer &&
               tile->ownerPlayer->isAtWarWithCurrentPlayer && !tile->GroundUnit &&
               (tile->enumType == TileTypes::SEA || !isShip);
    });
}

}  // namespace

Goal SailToRepair(GoalSearch& search) {
    const Unit& ship = search.unit;
    if (ship.Type != UnitTypes::Boat || !HasHarbour()) return AskNext;
    const bool mustGo = MustGo(ship);
    // Troops aboard, whose goal is the shore, not the voyage.
    const bool isPassenger = ship.FilterType != UnitFilters::Boat;
    if (!mustGo && (isPassenger || ship.CurrAutonomy >= ship.MaxAutonomy)) return AskNext;
    const int32_t furthest = ship.CurrAutonomy - kFuelToSpare;  // as far as the ship's fuel allows
    const Berth berth = BerthSearch(ship, *search.situation.memory).Run(search.tile, mustGo ? 0 : furthest);
    // Without need, an unknown cost is no reason to sail; a ship that must go accepts it.
    if (!berth.water || (!mustGo && (berth.cost == kUnknownCost || berth.cost <= furthest))) return AskNext;
    if (!ship.IsConvoy && HasPrizeBeside(search)) return AskNext;
    search.goingForRepair = true;
    return GoTo(*berth.water->tileGO);
}
