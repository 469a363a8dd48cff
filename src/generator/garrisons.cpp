/*
 * Gives each player's towns a unit of a class that the player's country has in service on the
 * map's date. SpawnGarrisons filters the catalogue once for each player, lets DrawGarrison choose
 * and prepare a unit for each town, then numbers it and hands it to the player. All choices come
 * from the one dice passed in, so the order of players, towns and draws decides the result.
 */
#include "generator/garrisons.h"

#include "base/random.h"
#include "battle/nation/holdings.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/tile.h"

#include <algorithm>
#include <unordered_set>

namespace {

bool IsAnyOf(Symbol word, std::initializer_list<const char*> words) {
    return std::ranges::any_of(words, [word](const char* one) { return word == one; });
}

// Plain infantry and anti-air guns, of which a player may buy any number.
bool CanGarrison(const Unit& unit, const Player& player, Date date) {
    // A purchase limit above zero marks a class as special, as do the four flags; a single one of
    // them is enough to rule it out.
    const bool isSpecial = unit.MaxPurchaseTime > 0 || unit.IsPartisans || unit.IsCommander ||
                           unit.IsCavalry || unit.IsEngineers;
    return !isSpecial && unit.Country == player.Country &&
           (unit.FilterType == UnitFilters::Infantry || unit.FilterType == UnitFilters::AA) &&
           !IsAnyOf(unit.Type, {"Boat", "Plane", "Tank"}) &&
           !IsAnyOf(unit.Name, {"Garrison", "Militia", "Volkssturm"}) &&
           !unit.Name.text().contains("AT infantry") && IsInService(unit, date);
}

// A class of the wanted family; after so many draws without one, of any family.
const Unit& DrawClass(const std::vector<std::shared_ptr<Unit>>& classes, Symbol wanted, Random& dice) {
    constexpr int kMostRedraws = 1002;
    // The list must not be empty, since an index is drawn from it at once.
    const auto draw = [&]() -> const Unit& { return *classes[size_t(dice.range(0, int(classes.size())))]; };
    const Unit* drawn = &draw();
    // With the first draw this makes at most 1003 draws. If the list has only guns and infantry is
    // wanted, the last gun drawn is taken.
    for (int i = 0; i < kMostRedraws && drawn->FilterType != wanted; ++i) drawn = &draw();
    return *drawn;
}

}  // namespace

// A class serves from the first day of its production month to the last day of its final year,
// because only the year is compared at the end. A month outside 1 to 12 is moved to the nearest
// valid one, so 0 counts as January.
bool IsInService(const Unit& unit, Date date) {
    const int month = std::clamp<int>(unit.ProductionMonth, 1, 12);
    return Date(unit.ProductionYear, month, 1) <= date && date.year() <= unit.EndUseYear;
}

std::shared_ptr<Unit> DrawGarrison(const std::vector<std::shared_ptr<Unit>>& classes, const Tile& town,
                                   Player& nation, Random& dice) {
    const bool drawsBombers = IsAnyOf(town.Type, {"Airport", "Factory", "Refinery"});
    // Without this check, a list that has no guns would use up all redraws at each airport,
    // factory or refinery before giving infantry.
    const bool hasFlak = std::ranges::any_of(
        classes, [](const auto& unitClass) { return unitClass->FilterType == UnitFilters::AA; });
    const Symbol wanted = drawsBombers && hasFlak ? UnitFilters::AA : UnitFilters::Infantry;
    // The drawn class is shared with the list, so level, morale, owner and the rest are set on a
    // clone.
    const std::shared_ptr<Unit> unit = DrawClass(classes, wanted, dice).Clone(false);
    unit->Lvl = 1;
    unit->XP = 0;
    unit->CustomName.clear();
    unit->Morale = Unit::MORALE_DEFAULT;
    unit->OwnerPlayer = &nation;
    unit->CalculateAndSetUnitPrice();
    unit->IsDefensive = true;
    return unit;
}

void SpawnGarrisons(GameData& game, Random& dice) {
    // Zero is taken from the start, so no garrison gets it as its number.
    std::unordered_set<int32_t> takenNumbers{0};
    const std::vector<std::shared_ptr<Unit>> catalogue = Utils::GetAllUnits(false);
    std::vector<Tile*> towns;
    for (const auto& tile : game.map->TilesTable) {
        if (tile->IsVictoryPoint && tile->Type != "Sea") towns.push_back(tile.get());
    }
    for (const auto& player : game.listOfPlayers) {
        std::vector<std::shared_ptr<Unit>> candidates;
        std::ranges::copy_if(catalogue, std::back_inserter(candidates),
                             [&](const auto& unit) { return CanGarrison(*unit, *player, game.map->Date); });
        // DrawClass can't draw from an empty list; the towns of such a player stay without a new
        // unit.
        if (candidates.empty()) continue;
        for (Tile* tile : towns) {
            if (tile->OwnerName != player->Name) continue;
            tile->GroundUnit = DrawGarrison(candidates, *tile, *player, dice);
            int32_t& number = tile->GroundUnit->ID;
            // Draws again until the number is new among the units made in this call.
            do number = int32_t(dice.next());
            while (!takenNumbers.insert(number).second);
            // The infantry is the nation's army: it awaits orders, while guns go on guarding their works.
            if (tile->GroundUnit->FilterType == UnitFilters::Infantry)
                tile->GroundUnit->AsleepState = AsleepStates::SKIP;
            AddUnit(*player, tile->GroundUnit);
        }
    }
}
