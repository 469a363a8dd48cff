/*
 * Stations units in open towns, one nation after the other. For each nation, FindCandidates picks
 * the fitting units of its country once; then the hexes are walked, and DrawGarrison chooses one
 * candidate for each open town. Station adds the unit to the army, counts the purchase and puts it
 * on the hex. Those counts feed back into the list, which shrinks as purchase limits are reached.
 */
#include "editor/map/units/garrisons.h"

#include "base/random.h"
#include "battle/nation/holdings.h"
#include "battle/purchase/purchase.h"
#include "board/board.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "editor/map/units/unit_places.h"
#include "generator/garrisons.h"

namespace {

using Units = std::vector<std::shared_ptr<Unit>>;

// Whether garrisons must come from a mod: only mods have units of other times, and name them as they like.
bool IsOtherEra(Date date) {
    // Both bounds belong to the usual era: 1931 and 1945 give false, while 1930 and 1946 give true
    // if there are modded units.
    return (date.year() > 1945 || date.year() < 1931) && !Utils::GetModdedUnits().empty();
}

// The kind is tested before the era, so OnlyGarrisons goes by the name even in other times. For
// AnyInfantry in another era names tell nothing, and any infantry that can move will do.
bool IsFootGarrison(const Unit& unit, Garrisons kind, bool isOtherEra) {
    const QString& name = unit.GetNameToLower();
    if (kind == Garrisons::OnlyGarrisons) return UnitWords::HasGarrison(unit.Name);
    if (isOtherEra) return unit.MaxMP != 0;
    return name.contains("light infantry") || name.contains("heavy infantry");
}

Units FindCandidates(const Player& nation, Garrisons kind) {
    const Date date = GameData::Instance().map->Date;
    const bool isOtherEra = IsOtherEra(date);
    Units candidates = Utils::GetAllUnits(false);
    std::erase_if(candidates, [&](const auto& unit) {
        // Guns fit both kinds, but an anti-aircraft tank doesn't count as a gun.
        const bool isGun = unit->FilterType == UnitFilters::AA && unit->Type != UnitTypes::Tank;
        const bool fits =
            isGun || (unit->FilterType == UnitFilters::Infantry && IsFootGarrison(*unit, kind, isOtherEra));
        // A MaxPurchaseTime of 0 means no limit, so such a unit is never sold out.
        const bool isSoldOut = unit->MaxPurchaseTime > 0 && nation.HasReachedMaxPurchaseLimit(*unit);
        return unit->Country != nation.Country || isSoldOut || !fits || !IsInService(*unit, date);
    });
    std::stable_sort(candidates.begin(), candidates.end(),
                     [](const auto& a, const auto& b) { return a->Name.text() < b->Name.text(); });
    return candidates;
}

// Only the ground place has to be free; an aircraft above the town doesn't matter.
bool IsOpenTown(const Tile& tile, const Player& nation) {
    return tile.IsVictoryPoint && tile.Type != "Sea" && !tile.IsReinforcementTile &&
           tile.OwnerName == nation.Name && !tile.GroundUnit;
}

void Station(const std::shared_ptr<Unit>& unit, TileGO& hex, Player& nation) {
    // Asked before anything is booked, so that a refused unit neither joins the army nor uses up a
    // purchase. The town then stays empty.
    if (AskToPlace(*unit, hex).isGiven()) return;
    AddUnit(nation, unit);
    if (unit->MaxPurchaseTime > 0) CountPurchase(nation, unit->Name);
    PlaceUnit(unit, hex);
}

void FillTownsOf(Player& nation, Garrisons kind) {
    Units candidates = FindCandidates(nation, kind);
    for (TileGO& hex : Board::instance->hexes()) {
        if (!IsOpenTown(*hex.tile, nation)) continue;
        // Station has raised the counts since the last town. A unit with a limit of 2 that has
        // been stationed twice must be gone before the third draw.
        std::erase_if(candidates, [&](const auto& unit) {
            return unit->MaxPurchaseTime > 0 && nation.HasReachedMaxPurchaseLimit(*unit);
        });
        // The list never grows again, so the nation's remaining towns can be skipped.
        if (candidates.empty()) return;
        const std::shared_ptr<Unit> unit = DrawGarrison(candidates, *hex.tile, nation, Random::rules());
        unit->GenerateNewID();
        Station(unit, hex, nation);
    }
}

}  // namespace

void FillTowns(Garrisons kind) {
    for (const std::shared_ptr<Player>& nation : GameData::Instance().listOfPlayers) {
        FillTownsOf(*nation, kind);
    }
}
