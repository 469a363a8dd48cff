/*
 * Turns a chosen hex into a town or harbour and puts the factory and airfield that its tier calls
 * for on hexes close by. HasRoomForSupport tells beforehand whether they fit,
 * PlaceSettlementCluster builds, and TryMakeHarbour can convert a standing town later. All
 * building goes through MarkVictoryPointTile, which also renews the SiteGround of the context, the
 * shared record from which later sites are chosen.
 */
#include "generator/settlements/founding.h"

#include "base/numbers.h"
#include "core/players/player.h"
#include "core/world/database.h"
#include "core/world/hex_grid.h"
#include "generator/scores.h"
#include "generator/settlements/site_ground.h"
#include "generator/settlements/tiers.h"
#include "generator/terrain_words.h"

#include <algorithm>

namespace {

constexpr int32_t kSupportRadius = 2;  // steps within which a town has its factory and airfield

// If the request allows them, cities get a factory and an airfield, towns only an airfield, and
// villages neither.
bool NeedsFactory(const ScenarioGenerationContext& context, ScenarioSettlementTier tier) {
    return context.Request.GenerateFactories && tier == ScenarioSettlementTier::City;
}
bool NeedsAirfield(const ScenarioGenerationContext& context, ScenarioSettlementTier tier) {
    return context.Request.GenerateAirfields && tier != ScenarioSettlementTier::Village;
}

template <typename Yield>
Yield Scale(Yield yield, float multiplier) {
    // Halves go to the even number: 5 times 1.5 is 7.5 and gives 8, while 5 times 0.5 is 2.5 and
    // gives 2. A negative yield ends as 0.
    const float scaled = static_cast<float>(yield) * std::clamp(multiplier, 0.0f, 5.0f);
    return std::max<Yield>(RoundHalfEven<Yield>(scaled), 0);
}

// Settlements yield what their kind of terrain does, times what the player asked for.
void ApplyGeneratedYieldMultipliers(const ScenarioGenerationRequest& request, Tile& tile) {
    // Looked up by name and season, so the new name must be on the tile already. A kind with a
    // yield of zero leaves that overwrite untouched.
    const std::shared_ptr<Tile> kind = Database::TryGetTile(tile.Name, tile.Season);
    if (!kind) return;
    if (kind->MoneyProductionPerTurn != 0) {
        tile.EditorOverwrite_income = Scale(kind->MoneyProductionPerTurn, request.IncomeMultiplier);
    }
    if (kind->Manpower != 0) {
        tile.EditorOverwrite_manpower = Scale(kind->Manpower, request.ManpowerMultiplier);
    }
}

void MarkVictoryPointTile(ScenarioGenerationContext& context, Tile& tile, Symbol name, Symbol type,
                          int32_t ownerIndex) {
    Player& owner = *context.PlayerRegions[static_cast<size_t>(ownerIndex)].Player;
    tile.IsVictoryPoint = true;
    tile.Name = name;
    tile.Type = type;
    tile.ownerPlayer = &owner;
    tile.OwnerName = owner.Name;
    tile.OriginalCountryOwner = owner.Country;
    ApplyGeneratedYieldMultipliers(context.Request, tile);
    // The type has changed, and searches read this record instead of the tile. Without the renewal
    // the airfield would be weighed against the ground as it was before the factory.
    context.SiteGround[tile] = SiteGround::Of(tile);
}

bool CanHoldWorks(uint8_t ground, Symbol support) {
    return (ground & SiteGround::HoldsWorks) && !(support == Terrain::Airport && (ground & SiteGround::Hill));
}

float GetBuildingBonus(const Tile& tile) {
    if (tile.Type == Terrain::Plain) return 5;
    if (tile.Type == Terrain::Hill) return 1;
    const bool isWooded =
        tile.Type == Terrain::ThickForest || tile.Type == Terrain::ThinForest || tile.Type == Terrain::Bocage;
    return isWooded ? -1.5f : 0;
}

// Null where the factory took the only site.
Tile* PlaceSupportTile(ScenarioGenerationContext& context, Tile& core, Symbol support, int32_t ownerIndex) {
    BestTile best;
    for (Tile* tile : Utils::GetAllTilesInRadiusAround(context.Map, core, kSupportRadius)) {
        if (!CanHoldWorks(context.SiteGround[*tile], support)) continue;
        const auto distance = static_cast<float>(Utils::GetHeuristicDistance(context.Map, core, *tile));
        // Ground counts for more than nearness: before the draw, a plain at distance 2 scores 10 -
        // 2 + 5 = 13, a hill at distance 1 only 10. Each hex that qualifies takes one draw, so a
        // change to CanHoldWorks also shifts the later draws of the same seed.
        best.Offer(*tile, 10 - distance + GetBuildingBonus(*tile) + context.NextFloat());
    }
    if (best) MarkVictoryPointTile(context, *best, support, support, ownerIndex);
    return best;
}

}  // namespace

bool HasRoomForSupport(const ScenarioGenerationContext& context, const Tile& core,
                       ScenarioSettlementTier tier) {
    const bool needsFactory = NeedsFactory(context, tier), needsAirfield = NeedsAirfield(context, tier);
    if (!needsFactory && !needsAirfield) return true;
    // Kept between calls to reuse its memory, so calls must not overlap on several threads.
    static std::vector<int32_t> around;
    Utils::GetHexesAround(context.Map, core, kSupportRadius, around);
    const auto count = [&](Symbol support) {
        // Starts past the first entry, the core itself, which the town will occupy.
        return std::count_if(around.begin() + 1, around.end(), [&](int32_t hex) {
            return CanHoldWorks(context.SiteGround.begin()[hex], support);
        });
    };
    const auto factories = count(Terrain::Factory), airfields = count(Terrain::Airport);
    // Whatever can hold an airfield can hold a factory too, but hills take only factories. The
    // factory count therefore covers all sites, and must be at least 2 when both works are needed,
    // else 1.
    return (!needsAirfield || airfields > 0) && factories > int(needsFactory && needsAirfield);
}

// A work that is not called for or finds no site leaves no tile in the cluster, so readers must
// test both pointers, as GetRegionIncome does. The cluster is only returned; Found adds it to its
// region.
ScenarioSettlementCluster PlaceSettlementCluster(ScenarioGenerationContext& context, Tile& core,
                                                 ScenarioSettlementTier tier, int32_t ownerIndex,
                                                 bool isCapital) {
    ScenarioSettlementCluster cluster{tier, &core, ownerIndex, isCapital};
    const Symbol harbour = GetHarbourName(context, core, tier);
    if (harbour.isNull()) {
        MarkVictoryPointTile(context, core, RulesOf(tier).name, Terrain::City, ownerIndex);
    } else {
        MarkVictoryPointTile(context, core, harbour, Terrain::Harbour, ownerIndex);
    }
    if (NeedsFactory(context, tier)) {
        cluster.FactoryTile = PlaceSupportTile(context, core, Terrain::Factory, ownerIndex);
    }
    if (NeedsAirfield(context, tier)) {
        cluster.AirfieldTile = PlaceSupportTile(context, core, Terrain::Airport, ownerIndex);
    }
    return cluster;
}

// Works on the hex where the town stands and leaves its factory and airfield alone. The last
// argument of GetHarbourName marks the harbour as needed, which lifts the limits for narrow seas
// and islands of one hex, so only a core without sea beside it fails.
bool TryMakeHarbour(ScenarioGenerationContext& context, const ScenarioSettlementCluster& settlement) {
    Tile& core = *settlement.CoreTile;
    if (core.Type == Terrain::Harbour) return true;
    const Symbol harbour = GetHarbourName(context, core, settlement.Tier, true);
    if (harbour.isNull()) return false;
    MarkVictoryPointTile(context, core, harbour, Terrain::Harbour, settlement.OwnerIndex);
    return true;
}
