/*
 * Counts hexes by the type they have now, either among the direct neighbours or within a radius,
 * where one helper serves different conditions. Nothing is remembered between counts, so a pass
 * that changes types while it counts sees its own changes.
 */
#include "generator/surroundings.h"

#include "core/world/hex_grid.h"
#include "core/world/tile.h"
#include "generator/terrain_words.h"

#include <algorithm>

namespace {

template <typename Condition>
int32_t CountAround(const Map& map, Tile& center, int32_t radius, Condition counts) {
    // Keeps its memory from call to call, so a condition must not start another count of the same
    // kind.
    static std::vector<Tile*> around;
    Utils::GetAllTilesInRadiusAround(map, center, radius, around);
    return static_cast<int32_t>(std::count_if(around.begin(), around.end(), counts));
}

}  // namespace

bool IsWaterTile(const Tile& tile) {
    return tile.Type == Terrain::Sea;
}

// Marshes and rivers pass too, since only these two types are ruled out.
bool IsOpenLand(const Tile& tile) {
    return tile.Type != Terrain::Sea && tile.Type != Terrain::Mountain;
}

int32_t CountWaterNeighbours(const Tile& tile) {
    return CountNeighboursOfType(tile, Terrain::Sea);
}

int32_t CountNeighboursOfType(const Tile& tile, Symbol type) {
    return static_cast<int32_t>(
        std::count_if(tile.neighbours.begin(), tile.neighbours.end(),
                      [type](const Tile* neighbour) { return neighbour->Type == type; }));
}

int32_t CountTypeAround(const Map& map, Tile& tile, Symbol type, int32_t radius) {
    return CountAround(map, tile, radius, [type](const Tile* other) { return other->Type == type; });
}

int32_t CountOpenLand(const Map& map, Tile& tile, int32_t radius) {
    return CountAround(map, tile, radius, [](const Tile* other) { return IsOpenLand(*other); });
}
