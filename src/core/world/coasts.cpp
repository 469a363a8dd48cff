/*
 * Names sea hexes after the land around them and sets their season to match. ShoreOf goes through
 * the neighbours, counts those that are land and gathers their sides as bits through SideOf.
 * SetAutoCoasts uses that sum as an index into the names of CoastWith. The values of the sides and
 * the order of the names therefore belong together, and changing one alone would give coasts the
 * wrong shape.
 */
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"

#include <bit>

namespace {

enum Side : uint8_t { North = 1, South = 2, NorthWest = 4, NorthEast = 8, SouthWest = 16, SouthEast = 32 };
constexpr uint8_t kAllSides = 63;

// The bit of the side on which the neighbour lies; 0 across the seam of a circular map.
uint8_t SideOf(const Tile& tile, const Tile& neighbour) {
    const int east = neighbour.PosX - tile.PosX;
    const int north = neighbour.PosY - tile.PosY;
    // Neighbours in the same column differ only in direction, so the sign is enough.
    if (east == 0) return north > 0 ? North : South;
    // Columns are staggered. From even column 4, row 7, the upper neighbour in column 5 is in row
    // 8 and the lower in row 7; from odd column 5, row 7, the upper one in column 6 is in row 7
    // and the lower in row 6.
    const bool isUpper = north == (tile.PosX % 2 == 0 ? 1 : 0);
    if (east == -1) return isUpper ? NorthWest : SouthWest;
    if (east == 1) return isUpper ? NorthEast : SouthEast;
    return 0;
}

// What the land around a hex adds up to. Land across the seam raises count but adds no bit to
// sides, so the two can disagree.
struct Shore {
    int count = 0;
    uint8_t sides = 0;
    bool hasDesert = false;
    bool hasWinter = false;
};

Shore ShoreOf(const Tile& tile) {
    static const Symbol kBeach = "Beach";
    Shore shore;
    for (const Tile* land : tile.neighbours) {
        if (land->enumType == TileTypes::SEA || land->enumType == TileTypes::HARBOUR ||
            land->Type == kBeach) {
            continue;
        }
        ++shore.count;
        shore.sides |= SideOf(tile, *land);
        shore.hasDesert |= land->enumSeason == TileSeason::DESERT;
        // Summer land next to a frozen hex counts as winter too.
        shore.hasWinter |= land->enumSeason == TileSeason::WINTER ||
                           (land->enumSeason == TileSeason::SUMMER && tile.isFrozen);
    }
    return shore;
}

}  // namespace

namespace Utils {

// The argument must lie within 0 and 63, as the list has 64 names and the index isn't checked.
// Land to the north and south, for example, is 1 + 2 = 3.
Symbol CoastWith(uint8_t landSides) {
    static const std::vector<Symbol> kNames = [] {
        constexpr uint8_t kNumbers[] = {
            0,  4,  1,  59, 5,  10, 57, 40,  //
            3,  9,  54, 34, 60, 16, 32, 46,  //
            6,  56, 12, 37, 11, 17, 18, 23,  //
            62, 45, 42, 53, 36, 22, 48, 29,  //
            2,  55, 7,  43, 61, 35, 38, 52,  //
            8,  15, 14, 20, 44, 21, 50, 27,  //
            58, 33, 13, 49, 41, 47, 24, 30,  //
            39, 51, 19, 26, 63, 28, 25,
        };
        std::vector<Symbol> names;
        for (const uint8_t number : kNumbers) names.emplace_back(QStringLiteral("Coast%1").arg(number));
        // The two ends have names of their own: index 0, no land, is "Sea", and index 63, land on
        // all sides, is the "Lake" added last.
        names.front() = "Sea";
        names.emplace_back("Lake");
        return names;
    }();
    return kNames[landSides];
}

Symbol SetAutoCoasts(Tile& tile) {
    // The hex has this name also before a nation holds it.
    static const Symbol kConvoyRoute = "Naval convoy route";
    if (tile.enumType != TileTypes::SEA || !tile.IsOfficial) return {};
    if (tile.Bridge || tile.IsReinforcementTile || tile.isNavalConvoyRoute || tile.Name == kConvoyRoute)
        return {};
    const Shore shore = ShoreOf(tile);
    if (shore.count == 0) {
        const Symbol sea = CoastWith(0);
        // A victory point in open water keeps its own name, while the caller still gets "Sea".
        if (!tile.IsVictoryPoint) tile.Name = sea;
        return sea;
    }
    // One desert neighbour outweighs any number of winter ones, and winter outweighs summer.
    tile.Season = shore.hasDesert ? "Desert" : shore.hasWinter ? "Winter" : "Summer";
    if (shore.hasDesert) tile.isFrozen = false;
    const bool isEnclosed = shore.count == 6;
    // Land across the seam of a circular map has no side; the coast keeps its shape then.
    if (isEnclosed || std::popcount(shore.sides) == shore.count) {
        tile.Name = CoastWith(isEnclosed ? kAllSides : shore.sides);
    }
    return tile.Name;
}

}  // namespace Utils
