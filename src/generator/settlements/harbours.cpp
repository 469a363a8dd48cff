#include "core/world/hex_grid.h"
#include "generator/settlements/founding.h"
#include "generator/surroundings.h"
#include "generator/terrain_words.h"

#include <bit>

namespace {

// One bit for each side of the hex with sea beyond it, clockwise from the north.
uint32_t FindSeaSides(const Map& map, const Tile& tile) {
    uint32_t sides = 0;
    for (int side = 0; side < 6; ++side) {
        const Tile* neighbour = Utils::FindNeighbour(map, tile.PosX, tile.PosY, side);
        if (neighbour && IsWaterTile(*neighbour)) sides |= 1u << side;
    }
    return sides;
}

// The first coast lies around the north, each further one a side on; the last one also stands for broken
// coasts.
int32_t GetCoastNumber(uint32_t seaSides) {
    const int length = std::popcount(seaSides);
    for (int number = 1; number < 6; ++number) {
        uint32_t coast = 0;
        for (int i = 0; i < length; ++i) coast |= 1u << ((number + 5 - length / 2 + i) % 6);
        if (coast == seaSides) return number;
    }
    return 6;
}

}  // namespace

Symbol GetHarbourName(const ScenarioGenerationContext& context, Tile& tile, ScenarioSettlementTier tier,
                      bool isNeeded) {
    const bool isIslandTown = tier == ScenarioSettlementTier::Town && context.Request.GenerateSeas;
    if (!isNeeded && !isIslandTown && CountTypeAround(context.Map, tile, Terrain::Sea, 2) < 5) return {};
    const uint32_t sides = FindSeaSides(context.Map, tile);
    if (sides == 0 || (std::popcount(sides) == 6 && !isNeeded)) return {};
    const bool isSmall =
        tier == ScenarioSettlementTier::Village && context.Request.Season != Terrain::DesertSeason;
    return QString(isSmall ? "SmallHarbour%1" : "Harbour%1").arg(GetCoastNumber(sides));
}
