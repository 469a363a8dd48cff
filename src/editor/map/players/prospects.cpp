/*
 * Adds up a nation's income, upkeep and men from its units and towns as they stand on the map.
 */
#include "editor/map/players/prospects.h"

#include "base/numbers.h"
#include "core/persistence/game_data.h"
#include "core/players/town_yield.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"

Prospects ReckonProspects(Player& nation) {
    Prospects prospects{.income = nation.FixedIncome};
    for (const std::shared_ptr<Unit>& unit : nation.ListOfUnits) {
        // Has to come before manpowerCost is read. It changes the unit, which is why the nation
        // isn't const.
        unit->CalculateAndSetManpowerCost();
        AddTo(prospects.menInUnits, unit->manpowerCost);
        AddTo(prospects.upkeep, unit->GetUpkeepCost(false));
    }
    const TileCatalogue catalogue(TileCatalogue::LaterMod);
    // 0 means that the author wrote nothing: with a usual 40, a written 25 gives 25 and a written
    // 0 gives 40.
    const auto orElse = [](int32_t written, int32_t usual) { return written != 0 ? written : usual; };
    for (const std::shared_ptr<Tile>& tile : GameData::Instance().map->TilesTable) {
        if (!tile->IsVictoryPoint || tile->OwnerName != nation.Name) continue;
        const Tile& kind = catalogue.originalOf(*tile);
        // A town without a home country is at home with any owner. In an occupied one the author's
        // own numbers don't count, only those of the kind of tile.
        const bool isHome = tile->OriginalCountryOwner.isEmpty() || !IsOccupiedBy(nation, *tile);
        AddTo(prospects.income, isHome ? orElse(tile->EditorOverwrite_income, kind.MoneyProductionPerTurn)
                                       : kind.OccupiedMoneyProductionPerTurn);
        AddTo(prospects.menOfTowns,
              isHome ? orElse(tile->EditorOverwrite_manpower, kind.Manpower) : kind.OccupiedManpower);
    }
    return prospects;
}
