/*
 * Answers geometric questions about pairs of hexes and tells which ways a hex carries. Sides are
 * numbers from 0 to 5 for directions and bits for sets of sides, so a pair from GetKey can be
 * compared with an axis.
 */
#include "generator/ways.h"

#include "core/world/hex_grid.h"
#include "core/world/tile.h"
#include "core/world/way_pieces.h"

#include <bit>
#include <cstdlib>

namespace Ways {

int GetHexDirection(const Tile& from, const Tile& to) {
    const int columns = to.PosX - from.PosX, rows = to.PosY - from.PosY;
    if (columns == 0) return rows > 0 ? 0 : rows < 0 ? 3 : -1;
    const bool isAcrossSeam = std::abs(columns) > 1;
    // Across the seam the first column meets the last as an odd one does, whatever the last one is.
    const bool isEven = from.PosX % 2 == 0 && !(isAcrossSeam && to.PosX == 0);
    // Rows grow northwards, and even columns lie half a hex higher than odd ones. From (2,5) the
    // north-east neighbour is (3,6), but from (3,5) it is (4,5).
    const int north = isEven ? 1 : 0;
    if (rows != north && rows != north - 1) return -1;
    // Across the seam the sign turns round: from column 0 to the last column the difference is
    // positive, yet the step goes west.
    const bool isEast = (columns > 0) != isAcrossSeam;
    return rows == north ? (isEast ? 1 : 5) : (isEast ? 2 : 4);
}

// Sides 0 and 3 give 1 | 8 = 9, in either order.
uint8_t GetKey(int side, int other) {
    return uint8_t((side < 0 ? 0 : 1 << side) | (other < 0 ? 0 : 1 << other));
}

int32_t GetDistance(const Tile& a, const Tile& b) {
    return Utils::GetAxialDistance(Utils::ConvertToAxial(a.PosX, a.PosY),
                                   Utils::ConvertToAxial(b.PosX, b.PosY));
}

bool IsRoad(const Tile& tile) {
    static const Symbol kRoad = "Road";
    return tile.enumType == TileTypes::ROAD || tile.Type == kRoad || tile.Name.text().startsWith(kRoad);
}

bool IsRailroad(const Tile& tile) {
    return tile.Railroad || tile.Name.text().startsWith("Railroad");
}

bool IsRiver(const Tile& tile) {
    // A new river in a wood counts as FOREST until the hex is refreshed from the catalogue.
    static const Symbol kRiver = "River";
    return tile.enumType == TileTypes::RIVER || tile.Type == kRiver || tile.Bridge;
}

static uint8_t AxisOf(const Tile& tile, uint8_t WayPieces::Sides::*way) {
    const WayPieces::Sides& all = WayPieces::SidesOf(tile.Name);
    const uint8_t axis = all.*way;
    // The other ways may add no side of their own, or the hex counts as a fork or crossing.
    const bool isAlone = (all.road | all.railroad | all.river) == axis;
    return isAlone && std::popcount(axis) == 2 ? axis : 0;
}

uint8_t GetRoadAxis(const Tile& tile) {
    return AxisOf(tile, &WayPieces::Sides::road);
}
uint8_t GetRailroadAxis(const Tile& tile) {
    return AxisOf(tile, &WayPieces::Sides::railroad);
}
uint8_t GetRiverAxis(const Tile& tile) {
    return AxisOf(tile, &WayPieces::Sides::river);
}

}  // namespace Ways
