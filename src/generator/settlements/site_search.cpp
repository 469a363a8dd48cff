#include "generator/settlements/site_search.h"

#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "generator/settlements/founding.h"
#include "generator/settlements/tiers.h"
#include "generator/surroundings.h"
#include "generator/terrain_words.h"

#include <algorithm>
#include <cmath>

namespace {

float GetShorterSide(const ScenarioGenerationContext& context) {
    return static_cast<float>(std::min(context.Map.SizeX, context.Map.SizeY));
}

float GetDesiredAnchorDistance(const ScenarioGenerationContext& context, const ScenarioPlayerRegion& region,
                               ScenarioSettlementTier tier) {
    const float side = GetShorterSide(context);
    if (tier == ScenarioSettlementTier::Village) return std::max(6.0f, 0.24f * side);
    if (tier == ScenarioSettlementTier::Town) return std::max(4.0f, 0.18f * side);
    const bool hasCapital = std::any_of(region.Settlements.begin(), region.Settlements.end(),
                                        [](const auto& settlement) { return settlement.IsCapital; });
    return hasCapital ? std::max(5.0f, 0.18f * side) : 0;
}

// Land of other players nearby.
int32_t CountFrontierOpportunity(const ScenarioGenerationContext& context, Tile& tile) {
    const int32_t own = context.GetRegionIndex(tile);
    const std::vector<Tile*> around = Utils::GetAllTilesInRadiusAround(context.Map, tile, 3);
    return static_cast<int32_t>(std::count_if(around.begin(), around.end(), [&](const Tile* other) {
        const int32_t region = context.GetRegionIndex(*other);
        return region >= 0 && region != own;
    }));
}

bool CanHoldSettlement(const Tile& tile) {
    static const Symbol kNever[] = {Terrain::Sea,     Terrain::Mountain, Terrain::Marsh,  Terrain::River,
                                    Terrain::Airport, Terrain::Factory,  Terrain::Harbour};
    return !tile.IsVictoryPoint &&
           std::find(std::begin(kNever), std::end(kNever), tile.Type) == std::end(kNever);
}

}  // namespace

SettlementSiteSearch::SettlementSiteSearch(ScenarioGenerationContext& context,
                                           const ScenarioPlayerRegion& region, ScenarioSettlementTier tier)
    : context_(context), tier_(tier) {
    const SettlementRules& rules = RulesOf(tier);
    spread_ = std::max(static_cast<float>(rules.leastSpread), rules.spread * GetShorterSide(context));
    FindSites(region);
    for (const ScenarioSettlementCluster& own : region.Settlements) AddSettlement(*own.CoreTile);
}

void SettlementSiteSearch::FindSites(const ScenarioPlayerRegion& region) {
    TileGrid<uint8_t> isTooNear(context_.Map.SizeX, context_.Map.SizeY);
    for (const ScenarioPlayerRegion& any : context_.PlayerRegions) {
        for (const ScenarioSettlementCluster& settlement : any.Settlements) {
            const int32_t spacing = RulesOf(tier_).spacing;
            for (const Tile* tile :
                 Utils::GetAllTilesInRadiusAround(context_.Map, *settlement.CoreTile, spacing)) {
                isTooNear[*tile] = 1;
            }
        }
    }
    const float wantedDistance = GetDesiredAnchorDistance(context_, region, tier_);
    for (const auto& tile : context_.Tiles) {
        if (context_.GetRegionIndex(*tile) != region.Index || isTooNear[*tile]) continue;
        if (!CanHoldSettlement(*tile) || !HasRoomForSupport(context_, *tile, tier_)) continue;
        sites_.push_back({tile.get(), ScoreLand(region, *tile, wantedDistance), 0, 0});
    }
}

float SettlementSiteSearch::ScoreLand(const ScenarioPlayerRegion& region, Tile& tile,
                                      float wantedDistance) const {
    const SettlementRules& rules = RulesOf(tier_);
    const std::vector<Tile*> near = Utils::GetAllTilesInRadiusAround(context_.Map, tile, 2);
    const auto around = [&near](Symbol type) {
        return static_cast<float>(std::count_if(near.begin(), near.end(),
                                                [type](const Tile* other) { return other->Type == type; }));
    };
    const auto distance =
        static_cast<float>(Utils::GetHeuristicDistance(context_.Map, *region.AnchorTile, tile));
    const float sea = around(Terrain::Sea), mountain = around(Terrain::Mountain),
                marsh = around(Terrain::Marsh);
    const float openLand = static_cast<float>(near.size()) - sea - mountain - marsh;
    return -rules.anchorDeviationWeight * std::abs(distance - wantedDistance) + 3 * openLand +
           3.5f * around(Terrain::Plain) +
           rules.frontierWeight * static_cast<float>(CountFrontierOpportunity(context_, tile)) + 1.2f * sea -
           4.5f * mountain - 3 * marsh;
}

Tile* SettlementSiteSearch::FindBestOwnedCandidate(bool isHarbourRequired) {
    const SettlementRules& rules = RulesOf(tier_);
    BestTiles best(rules.choices);
    for (const Site& site : sites_) {
        if (isHarbourRequired && GetHarbourName(context_, *site.tile, tier_).isNull()) continue;
        float score = site.land;
        if (site.nearest > 0)
            score += rules.spreadWeight * std::min(static_cast<float>(site.nearest), spread_);
        score -= rules.crowdPenalty * static_cast<float>(site.crowd);
        best.Offer(*site.tile, score + context_.NextFloat());
    }
    return best.Pick(context_);
}

void SettlementSiteSearch::AddSettlement(const Tile& core) {
    const int32_t spacing = RulesOf(tier_).spacing;
    std::erase_if(sites_, [&](Site& site) {
        const int32_t distance = Utils::GetHeuristicDistance(context_.Map, *site.tile, core);
        if (site.nearest == 0 || distance < site.nearest) site.nearest = distance;
        if (distance <= spacing + 3) ++site.crowd;
        return distance <= spacing;
    });
}
