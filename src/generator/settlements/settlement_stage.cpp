#include "base/numbers.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/tile_catalogue.h"
#include "generator/context.h"
#include "generator/cut_off_nations.h"
#include "generator/scores.h"
#include "generator/settlements/founding.h"
#include "generator/settlements/site_ground.h"
#include "generator/settlements/site_search.h"
#include "generator/settlements/tiers.h"
#include "generator/stages.h"
#include "generator/terrain_words.h"

#include <algorithm>
#include <cmath>

namespace {

using Tier = ScenarioSettlementTier;

float GetUrbanPressure(const ScenarioGenerationContext& context) {
    return Clamp01(static_cast<float>(context.Request.CitiesAmount) / 100);
}

// How many settlements of that size each player gets, besides the capital.
int32_t GetQuotaPerPlayer(const ScenarioGenerationContext& context, Tier tier) {
    const auto players = static_cast<float>(std::max<size_t>(context.PlayerRegions.size(), 1));
    const float area = static_cast<float>(context.Map.SizeX * context.Map.SizeY) / players;
    const float room = area / static_cast<float>(RulesOf(tier).tilesPerSettlement);
    return static_cast<int32_t>(
        std::min(std::ceil(room), std::floor(room * GetUrbanPressure(context) + 0.5f)));
}

void Found(ScenarioGenerationContext& context, ScenarioPlayerRegion& region, Tile& core, Tier tier,
           bool isCapital) {
    region.Settlements.push_back(PlaceSettlementCluster(context, core, tier, region.Index, isCapital));
}

// Even a capital that is only a village stands where a city would. Where no city finds room for its works,
// the capital does without them: nations of villages can't raise an army.
void PlaceCapitals(ScenarioGenerationContext& context, Tier tier) {
    for (ScenarioPlayerRegion& region : context.PlayerRegions) {
        Tile* core = SettlementSiteSearch(context, region, Tier::City).FindBestOwnedCandidate(false);
        if (!core) core = SettlementSiteSearch(context, region, Tier::Village).FindBestOwnedCandidate(false);
        if (core) Found(context, region, *core, tier, true);
    }
}

// The first town of an island nation is a harbour, if one of its sites can be.
Steps PlaceOwnedSettlements(ScenarioGenerationContext& context, Tier tier) {
    const int32_t quota = GetQuotaPerPlayer(context, tier);
    for (ScenarioPlayerRegion& region : context.PlayerRegions) {
        SettlementSiteSearch sites(context, region, tier);
        for (int32_t i = 0; i < quota; ++i) {
            const bool needsHarbour = i == 0 && tier == Tier::Town && context.Request.GenerateSeas;
            Tile* core = sites.FindBestOwnedCandidate(needsHarbour);
            if (!core && needsHarbour) core = sites.FindBestOwnedCandidate(false);
            if (!core) break;
            Found(context, region, *core, tier, false);
            sites.AddSettlement(*core);
            co_yield (region.Index + double(i) / quota) / double(context.PlayerRegions.size());
        }
    }
}

int32_t GetRegionIncome(const ScenarioPlayerRegion& region) {
    int32_t income = 0;
    for (const ScenarioSettlementCluster& settlement : region.Settlements) {
        for (const Tile* tile : {settlement.CoreTile, settlement.FactoryTile, settlement.AirfieldTile}) {
            if (tile) income += tile->MoneyProductionPerTurn;
        }
    }
    return income;
}

bool TryAddVillage(ScenarioGenerationContext& context, ScenarioPlayerRegion& region, bool needsHarbour,
                   const SettlementSiteSearch::Places* among = nullptr) {
    Tile* core =
        SettlementSiteSearch(context, region, Tier::Village).FindBestOwnedCandidate(needsHarbour, among);
    if (core) Found(context, region, *core, Tier::Village, false);
    return core;
}

// A nation that can't walk to any other has to sail.
void PlaceLackingHarbours(ScenarioGenerationContext& context) {
    const auto cutOff = FindCutOffNations(context.Map);
    const auto isHarbour = [](const auto& settlement) {
        return settlement.CoreTile->Type == Terrain::Harbour;
    };
    for (ScenarioPlayerRegion& region : context.PlayerRegions) {
        if (!cutOff.contains(region.Player->Name) || std::ranges::any_of(region.Settlements, isHarbour))
            continue;
        if (TryAddVillage(context, region, true)) Utils::UpdateTilesData(context.Map, true);
    }
}

// Makes a harbour at one of the places: in a new village where one finds room, else in a town that stands
// there, else in a village nearer to others than usual.
bool TryAddHarbour(ScenarioGenerationContext& context, ScenarioPlayerRegion& region,
                   const SettlementSiteSearch::Places& places) {
    const auto makeLast = [&] { return TryMakeHarbour(context, region.Settlements.back()); };
    if (TryAddVillage(context, region, true, &places)) return true;
    if (TryAddVillage(context, region, false, &places)) return makeLast();
    const auto isMade = [&](const auto& settlement) {
        const Tile& core = *settlement.CoreTile;  // a second harbour at the same place helps nobody
        return places.contains(&core) && core.Type != Terrain::Harbour && TryMakeHarbour(context, settlement);
    };
    if (std::ranges::any_of(region.Settlements, isMade)) return true;
    const auto site = std::ranges::find_if(context.Tiles, [&](const auto& tile) {
        return places.contains(tile.get()) && context.Regions[*tile] == region.Index &&
               (context.SiteGround[*tile] & SiteGround::HoldsTown);
    });
    if (site == context.Tiles.end()) return false;
    Found(context, region, **site, Tier::Village, false);
    return makeLast();
}

// A nation that can't come to a town gets a harbour, or another nation that it can conquer does. No die is
// thrown where all is well: lands that players have shared stay as they are.
void OpenWaysBySea(ScenarioGenerationContext& context) {
    std::vector<ScenarioPlayerRegion>& regions = context.PlayerRegions;
    for (size_t i = 0; i < regions.size(); ++i) {
        for (bool isAdded = true; isAdded;) {
            const auto places = FindLackingHarbours(context.Map, regions[i].Player->Name);
            isAdded = false;
            for (size_t next = 0; next < regions.size() && !places.empty() && !isAdded; ++next)
                isAdded = TryAddHarbour(context, regions[(i + next) % regions.size()], places);
            if (!places.empty()) Utils::UpdateTilesData(context.Map, true);
        }
    }
}

// The poorest players get further villages.
Steps NormalizeOwnedEconomy(ScenarioGenerationContext& context) {
    std::vector<ScenarioPlayerRegion>& regions = context.PlayerRegions;
    for (size_t i = 0; i < 2 * regions.size(); ++i) {
        const auto isPoorer = [](const ScenarioPlayerRegion& a, const ScenarioPlayerRegion& b) {
            return GetRegionIncome(a) < GetRegionIncome(b);
        };
        ScenarioPlayerRegion& poorest = *std::min_element(regions.begin(), regions.end(), isPoorer);
        const int32_t most = GetRegionIncome(*std::max_element(regions.begin(), regions.end(), isPoorer));
        const int32_t tolerance = std::max(15, RoundHalfEven<int32_t>(static_cast<float>(most) * 0.1f));
        if (most - GetRegionIncome(poorest) <= tolerance) co_return;
        if (!TryAddVillage(context, poorest, false)) co_return;
        Utils::UpdateTilesData(context.Map, true);
        co_yield double(i) / double(2 * regions.size());
    }
}

}  // namespace

Steps ScenarioSettlementStage::Execute(ScenarioGenerationContext& context) {
    std::ranges::transform(context.Tiles, context.SiteGround.begin(),
                           [](const auto& tile) { return SiteGround::Of(*tile); });
    const bool hasOptionalSettlements = GetUrbanPressure(context) > 0;
    PlaceCapitals(context, hasOptionalSettlements ? Tier::City : Tier::Village);
    if (hasOptionalSettlements) {
        co_yield Steps::Until(0.2, PlaceOwnedSettlements(context, Tier::City));
        co_yield Steps::Until(0.4, PlaceOwnedSettlements(context, Tier::Town));
        co_yield Steps::Until(0.9, PlaceOwnedSettlements(context, Tier::Village));
    }
    Utils::UpdateTilesData(context.Map, true);
    PlaceLackingHarbours(context);
    OpenWaysBySea(context);
    if (hasOptionalSettlements) co_yield Steps::Until(1, NormalizeOwnedEconomy(context));
    OpenWaysBySea(context);  // for the new villages
}
