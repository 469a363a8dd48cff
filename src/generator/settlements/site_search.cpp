/*
 * Keeps a list of scored sites for one tier in one region and updates it as settlements come,
 * instead of scoring the map again. The constructor fills the list and then passes the region's
 * settlements to AddSettlement. After that the caller asks for a candidate and has to report the
 * settlement it founds, since a search alone changes neither the list nor the distances. places_
 * leads from a hex to its site, and distances_ holds the steps to the nearest settlement, so that
 * an update finds the sites it touches without a search.
 */
#include "generator/settlements/site_search.h"

#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "generator/settlements/founding.h"
#include "generator/settlements/site_ground.h"
#include "generator/settlements/tiers.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

// Means that no settlement has come near enough to matter. Rate caps it at spread_, so such a site
// gets the full bonus for distance.
constexpr int32_t kFar = std::numeric_limits<int32_t>::max();

float GetShorterSide(const ScenarioGenerationContext& context) {
    return static_cast<float>(std::min(context.Map.SizeX, context.Map.SizeY));
}

// On a map whose shorter side is 50, a village is wanted 12 steps from the anchor and a town 9. A
// city is wanted at the anchor itself until the region has a capital, and then 9 steps away.
float GetDesiredAnchorDistance(const ScenarioGenerationContext& context, const ScenarioPlayerRegion& region,
                               ScenarioSettlementTier tier) {
    const float side = GetShorterSide(context);
    if (tier == ScenarioSettlementTier::Village) return std::max(6.0f, 0.24f * side);
    if (tier == ScenarioSettlementTier::Town) return std::max(4.0f, 0.18f * side);
    const bool hasCapital = std::any_of(region.Settlements.begin(), region.Settlements.end(),
                                        [](const auto& settlement) { return settlement.IsCapital; });
    return hasCapital ? std::max(5.0f, 0.18f * side) : 0;
}

}  // namespace

SettlementSiteSearch::SettlementSiteSearch(ScenarioGenerationContext& context,
                                           const ScenarioPlayerRegion& region, ScenarioSettlementTier tier)
    : context_(context),
      tier_(tier),
      places_(context.Map.links.size(), -1),
      distances_(context.Map.links.size(), kFar) {
    const SettlementRules& rules = RulesOf(tier);
    // Has to be set before any settlement is added, as Rate and ComeNear both read it. A town on a
    // shorter side of 50 gets max(6, 0.18 * 50) = 9 steps.
    spread_ = std::max(static_cast<float>(rules.leastSpread), rules.spread * GetShorterSide(context));
    FindSites(region);
    for (const ScenarioSettlementCluster& own : region.Settlements) AddSettlement(*own.CoreTile);
}

// Settlements of all regions bar the hexes around them, whereas only those of this region count
// later for distance and crowding.
void SettlementSiteSearch::FindSites(const ScenarioPlayerRegion& region) {
    std::vector<uint8_t> isTooNear(places_.size());
    std::vector<int32_t> around;
    for (const ScenarioPlayerRegion& any : context_.PlayerRegions) {
        for (const ScenarioSettlementCluster& settlement : any.Settlements) {
            Utils::GetHexesAround(context_.Map, *settlement.CoreTile, RulesOf(tier_).spacing, around);
            for (const int32_t hex : around) isTooNear[size_t(hex)] = 1;
        }
    }
    const float wantedDistance = GetDesiredAnchorDistance(context_, region, tier_);
    const auto regions = context_.Regions.begin();
    const auto grounds = context_.SiteGround.begin();
    for (int32_t hex = 0; hex < int32_t(places_.size()); ++hex) {
        if (regions[hex] != region.Index || isTooNear[size_t(hex)]) continue;
        Tile& tile = context_.Map.links.tile(hex);
        if (!(grounds[hex] & SiteGround::HoldsTown) || !HasRoomForSupport(context_, tile, tier_)) continue;
        places_[size_t(hex)] = int32_t(sites_.size());
        sites_.push_back({&tile, ScoreLand(region, tile, wantedDistance), 0, 0});
        Rate(sites_.back());
    }
}

float SettlementSiteSearch::ScoreLand(const ScenarioPlayerRegion& region, const Tile& tile,
                                      float wantedDistance) const {
    static std::vector<int32_t> near, nearby;
    Utils::GetHexesAround(context_.Map, tile, 2, near);
    Utils::GetHexesAround(context_.Map, tile, 3, nearby);
    const auto around = [&](uint8_t ground) {
        return static_cast<float>(std::ranges::count_if(
            near, [&](int32_t hex) { return context_.SiteGround.begin()[hex] & ground; }));
    };
    // A negative owner is no region, so unowned hexes do not count as a frontier.
    const auto foreign = std::ranges::count_if(nearby, [&](int32_t hex) {
        const int32_t owner = context_.Regions.begin()[hex];
        return owner >= 0 && owner != region.Index;
    });
    const SettlementRules& rules = RulesOf(tier_);
    const auto distance =
        static_cast<float>(Utils::GetHeuristicDistance(context_.Map, *region.AnchorTile, tile));
    const float sea = around(SiteGround::Sea), mountain = around(SiteGround::Mountain),
                marsh = around(SiteGround::Marsh);
    // A hex has at most one of the three bits, so none is subtracted twice. A plain counts both as
    // open land and as plain, 3 + 3.5 = 6.5, while a hill brings only 3.
    const float openLand = static_cast<float>(near.size()) - sea - mountain - marsh;
    return -rules.anchorDeviationWeight * std::abs(distance - wantedDistance) + 3 * openLand +
           3.5f * around(SiteGround::Plain) + rules.frontierWeight * static_cast<float>(foreign) +
           1.2f * sea - 4.5f * mountain - 3 * marsh;
}

// Starts from the land's worth each time, so it can be repeated after any change. For a town with
// a spread of 9, one settlement 5 steps away adds 2.2 * 5 and takes off 9 for the crowd, which
// leaves 2 more than the land.
void SettlementSiteSearch::Rate(Site& site) const {
    const SettlementRules& rules = RulesOf(tier_);
    site.score = site.land;
    if (hasSettlements_) {
        const auto distance = static_cast<float>(distances_[size_t(site.tile->index)]);
        site.score += rules.spreadWeight * std::min(distance, spread_);
    }
    site.score -= rules.crowdPenalty * static_cast<float>(site.crowd);
}

// Draws from the tier's best few sites after adding a random number to each score. The chosen site
// stays in the list until AddSettlement is told of it, so without that call it can be chosen
// again.
Tile* SettlementSiteSearch::FindBestOwnedCandidate(bool isHarbourRequired, const Places* among) {
    BestTiles best(RulesOf(tier_).choices);
    for (const Site& site : sites_) {
        if (!site.tile || (among && !among->contains(site.tile))) continue;
        if (isHarbourRequired && GetHarbourName(context_, *site.tile, tier_).isNull()) continue;
        best.Offer(*site.tile, site.score + context_.NextFloat());
    }
    return best.Pick(context_);
}

SettlementSiteSearch::Site* SettlementSiteSearch::SiteOn(int32_t hex) {
    const int32_t place = places_[size_t(hex)];
    return place < 0 ? nullptr : &sites_[size_t(place)];
}

void SettlementSiteSearch::AddSettlement(const Tile& core) {
    // Goes first, so that sites too near to the new settlement are gone before ComeNear rates what
    // it reaches.
    Crowd(core);
    ComeNear(core);
    // The first settlement switches on the bonus for distance, which changes the score of far
    // sites that neither step above has touched. So all are rated again once; later settlements
    // need only the local updates.
    if (std::exchange(hasSettlements_, true)) return;
    for (Site& site : sites_) {
        if (site.tile) Rate(site);
    }
}

void SettlementSiteSearch::Crowd(const Tile& core) {
    const int32_t spacing = RulesOf(tier_).spacing;
    std::vector<int32_t> around;
    Utils::GetHexesAround(context_.Map, core, spacing + 3, around);
    for (const int32_t hex : around) {
        Site* site = SiteOn(hex);
        if (!site) continue;
        // With a spacing of 4, sites 5 to 7 steps away count as crowded and nearer ones drop out.
        if (Utils::GetHeuristicDistance(context_.Map, *site->tile, core) > spacing) {
            ++site->crowd;
            Rate(*site);
        } else {
            // The entry stays in the list without a tile, since erasing it would shift the indices
            // that places_ holds for the sites behind it.
            site->tile = nullptr;
            places_[size_t(hex)] = -1;
        }
    }
}

// Updates only hexes that lie nearer to the new settlement than to any other, and no further than counts.
void SettlementSiteSearch::ComeNear(const Tile& core) {
    std::vector<int32_t> reached{core.index};
    distances_[size_t(core.index)] = 0;
    for (size_t next = 0; next < reached.size(); ++next) {
        const int32_t distance = distances_[size_t(reached[next])] + 1;
        // The list grows in order of distance, so the first step that reaches spread_ ends the
        // whole walk. Beyond it the capped bonus is the same for every distance.
        if (static_cast<float>(distance) >= spread_) return;
        for (const int32_t hex : context_.Map.links.of(reached[next])) {
            // Stops the walk where another settlement is as near, and also keeps a hex from
            // entering the list twice.
            if (distances_[size_t(hex)] <= distance) continue;
            distances_[size_t(hex)] = distance;
            reached.push_back(hex);
            if (Site* site = SiteOn(hex)) Rate(*site);
        }
    }
}
