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
#include <limits>
#include <numbers>
#include <optional>

namespace {

bool IsLandAnchorTile(const Tile& tile) {
    return IsOpenLand(tile) && tile.Type != Terrain::Marsh;
}

constexpr int32_t kFarAway = std::numeric_limits<int32_t>::max();

// A hex where an anchor may stand.
struct AnchorSite {
    Tile* tile;
    int32_t openLand;            // around it
    std::optional<float> worth;  // what speaks for the surroundings; none where they are too poor
    int32_t nearest = kFarAway;  // steps to the nearest anchor
};

// Marsh is taken off the open land and then costs another 2.5 a hex. With counts of 14 for open
// land, 2 for marsh and 1 for mountains, 5 steps from the border, openLand is 12 and the worth 4 *
// 12 + 5 - 4 - 5 = 44.
AnchorSite LookAround(const ScenarioGenerationContext& context, Tile& tile) {
    const int32_t border = context.GetDistanceToMapBorder(tile);
    const int32_t marsh = CountTypeAround(context.Map, tile, Terrain::Marsh, 2);
    AnchorSite site{&tile, CountOpenLand(context.Map, tile, 2) - marsh, {}};
    // Such a site keeps its openLand but gets no worth: FindBestAnchor passes over it, while
    // FindFallbackAnchor may still take it.
    if (border < 1 || site.openLand < 6) return site;
    site.worth = static_cast<float>(4 * site.openLand + border -
                                    4 * CountTypeAround(context.Map, tile, Terrain::Mountain, 2)) -
                 2.5f * static_cast<float>(marsh);
    return site;
}

std::vector<AnchorSite> FindAnchorSites(const ScenarioGenerationContext& context) {
    std::vector<AnchorSite> sites;
    for (const auto& tile : context.Tiles) {
        if (IsLandAnchorTile(*tile)) sites.push_back(LookAround(context, *tile));
    }
    return sites;
}

// From five players on the anchors may stand closer: a shorter side of 40 gives 20 steps for four
// players and 16 for six. Small maps still get 5.
int32_t GetAnchorSpacing(const ScenarioGenerationContext& context) {
    const auto side = static_cast<float>(std::min(context.Map.SizeX, context.Map.SizeY));
    return std::max(RoundHalfEven<int32_t>(side / (context.PlayerRegions.size() < 5 ? 2.0f : 2.5f)), 5);
}

Tile* FindBestAnchor(ScenarioGenerationContext& context, const std::vector<AnchorSite>& sites,
                     GridPoint target) {
    const int32_t spacing = GetAnchorSpacing(context);
    BestTile best;
    for (const AnchorSite& site : sites) {
        // Before the first anchor stands, nearest is kFarAway, so the spacing rules out nothing.
        // The random part is drawn only for sites that pass, so a change to this test also shifts
        // the later draws.
        if (!site.worth || site.nearest < spacing) continue;
        const GridPoint place = PlaceOf(*site.tile);
        const GridPoint way{place.column - target.column, place.row - target.row};
        // Each hex of distance from the target costs 3 points: a site 8 hexes further off needs 24
        // more worth, as much as 6 more open hexes bring.
        best.Offer(*site.tile, -3 * std::sqrt(Dot(way, way)) + *site.worth + context.NextFloat());
    }
    return best;
}

// For crowded maps: the land furthest from the other anchors.
Tile* FindFallbackAnchor(ScenarioGenerationContext& context, const std::vector<AnchorSite>& sites) {
    BestTile best;
    for (const AnchorSite& site : sites) {
        // Without any anchor yet, every site gets the same room, so openLand and chance decide.
        // Afterwards one step of distance counts as much as four open hexes.
        const int32_t room = site.nearest == kFarAway ? 10 : std::min(site.nearest, 99);
        best.Offer(*site.tile, static_cast<float>(4 * room + site.openLand) + context.NextFloat());
    }
    return best;
}

// The angle is drawn in double precision, whose last digit, which differs between machines, then gets lost.
GridPoint DrawTarget(ScenarioGenerationContext& context, int32_t index) {
    const double jitter = static_cast<double>(context.NextFloat() - 0.5f) * 0.35;
    const double angle =
        index * 2 * std::numbers::pi / static_cast<double>(context.PlayerRegions.size()) + jitter;
    // The ring is an ellipse on an oblong map: with 41 columns it reaches 40 * 0.35 = 14 columns
    // to either side of the centre.
    return {context.Center.column +
                static_cast<float>(context.Map.SizeX - 1) * 0.35f * static_cast<float>(std::cos(angle)),
            context.Center.row +
                static_cast<float>(context.Map.SizeY - 1) * 0.35f * static_cast<float>(std::sin(angle))};
}

Steps SelectAnchors(ScenarioGenerationContext& context) {
    std::vector<AnchorSite> sites = FindAnchorSites(context);
    for (ScenarioPlayerRegion& region : context.PlayerRegions) {
        co_yield region.Index / double(context.PlayerRegions.size());
        const GridPoint target = DrawTarget(context, region.Index);
        region.AnchorTile = FindBestAnchor(context, sites, target);
        if (!region.AnchorTile) region.AnchorTile = FindFallbackAnchor(context, sites);
        if (!region.AnchorTile) continue;
        // Each site remembers only its nearest anchor, so this must run before the next player
        // chooses; otherwise the spacing would overlook the anchor just set.
        for (AnchorSite& site : sites) {
            const int32_t distance = Utils::GetHeuristicDistance(context.Map, *site.tile, *region.AnchorTile);
            site.nearest = std::min(site.nearest, distance);
        }
    }
}

// A hex that is equally near to two anchors goes to the earlier player.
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
    // Where two players had to share one anchor hex, the loop above gave it to the earlier; here
    // the later one gets it, while the land around stays with the earlier.
    for (const ScenarioPlayerRegion& region : context.PlayerRegions) {
        if (region.AnchorTile) context.SetRegionIndex(*region.AnchorTile, region.Index);
    }
}

}  // namespace

Steps ScenarioRegionStage::Execute(ScenarioGenerationContext& context) {
    co_yield Steps::Until(0.9, SelectAnchors(context));
    AssignRegions(context);
}
