/*
 * Moves a unit away from enemies that have come too close. Its kind and health set a radius, the
 * threats within it are averaged to one point, and the reachable hex furthest from that point
 * becomes the goal. Without fear, without a threat or without a hex to go to, the next goal is
 * asked.
 */
#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/hex_grid.h"
#include "core/world/hex_layout.h"
#include "core/world/tile.h"

#include <cmath>

namespace {

// How close an enemy has to come before the unit withdraws; 0 for units without fear.
int32_t GetRadiusOfFear(const GoalSearch& search) {
    const Unit& unit = search.unit;
    if (unit.IsCommander || unit.IsSupplyDepot) return 3;
    // Kind goes before health: a damaged commander has already got 3 above.
    if (unit.GetHPPercent(false) <= 0.5f) return 2;
    return search.isArtillery && !unit.IsArmouredTrain ? 1 : 0;
}

struct Place {
    float x = 0;
    float y = 0;
};
Place PlaceOf(const Tile& tile) {
    const QPointF centre = HexLayout::Centre(tile.PosX, tile.PosY);
    return {float(centre.x()), float(centre.y())};
}

// The middle of all threats; for commanders these are planes too.
std::optional<Place> FindThreat(const GoalSearch& search, int32_t radius) {
    Place sum;
    int32_t threats = 0;
    for (const Tile* tile : Utils::GetAllTilesInRadiusAround(search.tile, radius)) {
        const Unit *const below = tile->GroundUnit.get(), *const above = tile->AirUnit.get();
        const int32_t here = int32_t(IsEnemy(below) && !below->IsMine) +
                             int32_t(search.unit.IsCommander && IsEnemy(above) && !above->IsMissile);
        threats += here;
        // A hex weighs as much as the threats on it: one threat at x = 0 and two on a hex at x = 3
        // give (0 + 2 * 3) / 3 = 2.
        sum.x += float(here) * PlaceOf(*tile).x;
        sum.y += float(here) * PlaceOf(*tile).y;
    }
    // This also keeps the division below from a zero count.
    if (threats == 0) return {};
    return Place{sum.x / float(threats), sum.y / float(threats)};
}

bool IsUnseenForeignTown(const Tile& tile) {
    return tile.IsVictoryPoint && !tile.isVisible() &&
           !(tile.ownerPlayer && tile.ownerPlayer->isAlliedWithCurrentPlayer);
}

TileGO* FindFurthest(const GoalSearch& search, Place threat, bool mayTouchEnemies) {
    TileGO* best = nullptr;
    float furthest = 0;
    for (TileGO* hex : search.reachable) {
        if (IsUnseenForeignTown(*hex->tile)) continue;
        if (!mayTouchEnemies && AreThereEnemiesAround(*hex, 1, false, false)) continue;
        const Place place = PlaceOf(*hex->tile);
        const float x = place.x - threat.x, y = place.y - threat.y;
        const float distance = std::sqrt(x * x + y * y);
        // The first hex that fits is taken even at distance 0; of equally distant ones the earlier
        // stays.
        if (best && distance <= furthest) continue;
        furthest = distance;
        best = hex;
    }
    return best;
}

}  // namespace

Goal WithdrawFromEnemies(GoalSearch& search) {
    const int32_t radius = GetRadiusOfFear(search);
    const std::optional<Place> threat = radius > 0 ? FindThreat(search, radius) : std::nullopt;
    if (!threat) return AskNext;
    TileGO* hex = FindFurthest(search, *threat, false);
    // The second try only drops the demand that no enemy stands beside the hex; unseen foreign
    // towns stay barred.
    if (!hex) hex = FindFurthest(search, *threat, true);
    if (!hex) return AskNext;
    // Set only when there is a hex to go to, so a unit that passes on to the next goal keeps the
    // flag as it was.
    search.ignoreOrder = true;
    return GoTo(*hex);
}
