// Every player gets an anchor, on a ring around the middle of the map, and the land that lies nearest to it.
#include "base/numbers.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "generator/context.h"
#include "generator/scores.h"
#include "generator/stages.h"
#include "generator/surroundings.h"
#include "generator/terrain_words.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

bool IsLandAnchorTile(const Tile& tile) {
    return IsOpenLand(tile) && tile.Type != Terrain::Marsh;
}

int32_t CountAnchorLand(const ScenarioGenerationContext& context, Tile& tile) {
    return CountOpenLand(context.Map, tile, 2) - CountTypeAround(context.Map, tile, Terrain::Marsh, 2);
}

// Where an anchor may stand, with what speaks for the surroundings.
std::vector<ScoredTile> FindAnchorLand(const ScenarioGenerationContext& context) {
    std::vector<ScoredTile> land;
    for (const auto& tile : context.Tiles) {
        const int32_t border = context.GetDistanceToMapBorder(*tile);
        if (border < 1 || !IsLandAnchorTile(*tile)) continue;
        const int32_t openLand = CountAnchorLand(context, *tile);
        if (openLand < 6) continue;
        land.push_back(
            {tile.get(),
             static_cast<float>(4 * openLand + border -
                                4 * CountTypeAround(context.Map, *tile, Terrain::Mountain, 2)) -
                 2.5f * static_cast<float>(CountTypeAround(context.Map, *tile, Terrain::Marsh, 2))});
    }
    return land;
}

int32_t GetAnchorSpacing(const ScenarioGenerationContext& context) {
    const auto side = static_cast<float>(std::min(context.Map.SizeX, context.Map.SizeY));
    return std::max(RoundHalfEven<int32_t>(side / (context.PlayerRegions.size() < 5 ? 2.0f : 2.5f)), 5);
}

bool IsNearAnchor(const ScenarioGenerationContext& context, const Tile& tile,
                  const std::vector<Tile*>& anchors, int32_t spacing) {
    return std::any_of(anchors.begin(), anchors.end(), [&](const Tile* anchor) {
        return Utils::GetHeuristicDistance(context.Map, tile, *anchor) < spacing;
    });
}

Tile* FindBestAnchor(ScenarioGenerationContext& context, const std::vector<ScoredTile>& land,
                     GridPoint target, const std::vector<Tile*>& anchors) {
    const int32_t spacing = GetAnchorSpacing(context);
    BestTile best;
    for (const auto& [tile, worth] : land) {
        if (IsNearAnchor(context, *tile, anchors, spacing)) continue;
        const GridPoint place = PlaceOf(*tile);
        const GridPoint way{place.column - target.column, place.row - target.row};
        best.Offer(*tile, -3 * std::sqrt(Dot(way, way)) + worth + context.NextFloat());
    }
    return best;
}

// For crowded maps: the land furthest from the others.
Tile* FindFallbackAnchor(ScenarioGenerationContext& context, const std::vector<Tile*>& anchors) {
    BestTile best;
    for (const auto& tile : context.Tiles) {
        if (!IsLandAnchorTile(*tile)) continue;
        int32_t room = anchors.empty() ? 10 : 99;
        for (const Tile* anchor : anchors)
            room = std::min(room, Utils::GetHeuristicDistance(context.Map, *tile, *anchor));
        best.Offer(*tile,
                   static_cast<float>(4 * room + CountAnchorLand(context, *tile)) + context.NextFloat());
    }
    return best;
}

// The angle is drawn in double precision, whose last digit, which differs between machines, then gets lost.
GridPoint DrawTarget(ScenarioGenerationContext& context, int32_t index) {
    const double jitter = static_cast<double>(context.NextFloat() - 0.5f) * 0.35;
    const double angle =
        index * 2 * std::numbers::pi / static_cast<double>(context.PlayerRegions.size()) + jitter;
    return {context.Center.column +
                static_cast<float>(context.Map.SizeX - 1) * 0.35f * static_cast<float>(std::cos(angle)),
            context.Center.row +
                static_cast<float>(context.Map.SizeY - 1) * 0.35f * static_cast<float>(std::sin(angle))};
}

void SelectAnchors(ScenarioGenerationContext& context) {
    const std::vector<ScoredTile> land = FindAnchorLand(context);
    std::vector<Tile*> anchors;
    for (ScenarioPlayerRegion& region : context.PlayerRegions) {
        const GridPoint target = DrawTarget(context, region.Index);
        region.AnchorTile = FindBestAnchor(context, land, target, anchors);
        if (!region.AnchorTile) region.AnchorTile = FindFallbackAnchor(context, anchors);
        if (region.AnchorTile) anchors.push_back(region.AnchorTile);
    }
}

// Of two that are equally near the earlier player gets the hex.
void AssignRegions(ScenarioGenerationContext& context) {
    for (const auto& tile : context.Tiles) {
        if (IsWaterTile(*tile)) continue;
        int32_t least = std::numeric_limits<int32_t>::max();
        for (const ScenarioPlayerRegion& region : context.PlayerRegions) {
            if (!region.AnchorTile) continue;
            const int32_t distance = Utils::GetHeuristicDistance(context.Map, *tile, *region.AnchorTile);
            if (distance >= least) continue;
            least = distance;
            context.SetRegionIndex(*tile, region.Index);
        }
    }
    for (const ScenarioPlayerRegion& region : context.PlayerRegions) {
        if (region.AnchorTile) context.SetRegionIndex(*region.AnchorTile, region.Index);
    }
}

}  // namespace

void ScenarioRegionStage::Execute(ScenarioGenerationContext& context) {
    SelectAnchors(context);
    AssignRegions(context);
}
