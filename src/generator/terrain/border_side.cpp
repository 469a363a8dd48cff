/*
 * Measures a hex against one side of the map: how far in it lies, how near it is to the two sides
 * that meet that one, and where it stands along it. The choice between columns and rows is made
 * here, so callers can treat all four sides alike.
 */
#include "generator/terrain/border_side.h"

#include "core/world/map.h"
#include "core/world/tile.h"

#include <algorithm>

namespace {

bool IsUpright(CoastlineBorderSide side) {
    return side == CoastlineBorderSide::Left || side == CoastlineBorderSide::Right;
}

}  // namespace

int32_t GetDistanceFromBorderSide(const Map& map, const Tile& tile, CoastlineBorderSide side) {
    switch (side) {
        case CoastlineBorderSide::Left:
            return tile.PosX;
        case CoastlineBorderSide::Right:
            return map.SizeX - 1 - tile.PosX;
        case CoastlineBorderSide::Bottom:
            return tile.PosY;
        case CoastlineBorderSide::Top:
            break;
    }
    // Row 0 is at the bottom, so on a map 40 high the top side is row 39.
    return map.SizeY - 1 - tile.PosY;
}

int32_t GetDistanceToPerpendicularBorder(const Map& map, const Tile& tile, CoastlineBorderSide side) {
    return IsUpright(side) ? std::min<int32_t>(tile.PosY, map.SizeY - 1 - tile.PosY)
                           : std::min<int32_t>(tile.PosX, map.SizeX - 1 - tile.PosX);
}

int32_t GetPlaceAlongBorderSide(const Tile& tile, CoastlineBorderSide side) {
    return IsUpright(side) ? tile.PosY : tile.PosX;
}
