#include "ai/goals/standing_room.h"
#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "core/units/unit.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

// Guns land where they reach the town but don't stand beside it.
bool IsInReachOfTown(const GoalSearch& search, const TileGO& town, const TileGO& place) {
    const float distance = GetDistance(town, place);
    return search.isArtillery ? distance > kBeyondNeighbours
                              : distance <= float(search.unit.Range) * kDistanceOfRange;
}

// The nearest landing; of equally near ones one at sea, where the ship can wait.
TileGO* FindLanding(const GoalSearch& search, TileGO& town, int32_t radius) {
    TileGO* best = nullptr;
    float shortest = 0;
    const std::vector<Tile*> tiles = Utils::GetAllTilesInRadiusAround(*town.tile, radius);
    for (const bool isAtSea : {true, false}) {
        for (const Tile* tile : tiles) {
            TileGO* const place = tile->tileGO;
            if ((tile->enumType == TileTypes::SEA) != isAtSea || !IsInReachOfTown(search, town, *place) ||
                !CanStandThere(search, *tile, *town.tile)) {
                continue;
            }
            const float way = GetDistance(*place, search.hex);
            if (best && way >= shortest) continue;
            best = place;
            shortest = way;
        }
    }
    return best;
}

}  // namespace

Goal LandBesideVP(GoalSearch& search) {
    return GoToEnemyTown(search, FindLanding);
}
