#include "generator/garrisons.h"

#include "base/random.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "units/unit.h"
#include "units/unit_catalogue.h"

#include <algorithm>

namespace {

using Units = std::vector<std::shared_ptr<Unit>>;

const Symbol kInfantry = "FilterInfantry", kAntiAircraft = "FilterAA";

bool IsAnyOf(Symbol word, std::initializer_list<const char*> words) {
    return std::ranges::any_of(words, [word](const char* one) { return word == one; });
}

bool IsInService(const Unit& unit, Date date) {
    const Date produced(unit.ProductionYear, std::max<int>(1, unit.ProductionMonth), 1);
    return produced <= date && unit.EndUseYear >= date.year();
}

// Plain soldiers and flak that anybody may buy any number of.
bool CanGarrison(const Unit& unit, const Player& player, Date date) {
    const bool isSpecial = unit.MaxPurchaseTime > 0 || unit.IsPartisans || unit.IsCommander ||
                           unit.IsCavalry || unit.IsEngineers;
    return !isSpecial && unit.Country == player.Country &&
           (unit.FilterType == kInfantry || unit.FilterType == kAntiAircraft) &&
           !IsAnyOf(unit.Type, {"Boat", "Plane", "Tank"}) &&
           !IsAnyOf(unit.Name, {"Garrison", "Militia", "Volkssturm"}) &&
           !unit.Name.text().contains("AT infantry") && IsInService(unit, date);
}

const Unit& DrawGarrison(const Units& candidates, Symbol wanted) {
    constexpr int kMostRedraws = 1002;
    const auto draw = [&]() -> const Unit& {
        return *candidates[size_t(Random::rules().range(0, int(candidates.size())))];
    };
    const Unit* drawn = &draw();
    for (int i = 0; i < kMostRedraws && drawn->FilterType != wanted; ++i) drawn = &draw();
    return *drawn;
}

void Place(const Unit& unitClass, Tile& tile, Player& player) {
    const std::shared_ptr<Unit> unit = unitClass.Clone(true);
    unit->Lvl = 1;
    unit->XP = 0;
    unit->CustomName = {};
    unit->CalculateAndSetUnitPrice();
    unit->IsDefensive = true;
    tile.GroundUnit = unit;
    player.AddUnit(unit);
}

}  // namespace

void SpawnGarrisons(GameData& game) {
    const Units catalogue = Utils::GetAllUnits(false);
    for (const auto& player : game.listOfPlayers) {
        Units candidates;
        std::ranges::copy_if(catalogue, std::back_inserter(candidates),
                             [&](const auto& unit) { return CanGarrison(*unit, *player, game.map->Date); });
        if (candidates.empty()) continue;
        const bool hasFlak = std::ranges::any_of(
            candidates, [](const auto& unit) { return unit->FilterType == kAntiAircraft; });
        for (const auto& tile : game.map->TilesTable) {
            if (!tile->IsVictoryPoint || tile->Type == "Sea" || tile->OwnerName != player->Name) continue;
            const bool drawsBombers = IsAnyOf(tile->Type, {"Airport", "Factory", "Refinery"});
            Place(DrawGarrison(candidates, drawsBombers && hasFlak ? kAntiAircraft : kInfantry), *tile,
                  *player);
        }
    }
}
