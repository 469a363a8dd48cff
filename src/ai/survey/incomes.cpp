#include "ai/phases.h"
#include "ai/situation.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/tile.h"

namespace {

void ResetLand(Situation& s) {
    for (int32_t* number :
         {&s.baseCoreTerritory, &s.currentCoreTerritory, &s.numberOfSeaTiles, &s.numberOfRivers,
          &s.numberOfHillsAndMountains, &s.numberOfForestTiles, &s.numberOfDesertTiles}) {
        *number = 0;
    }
}

void CountTerrain(Situation& s, const Tile& tile) {
    if (tile.enumSeason == TileSeason::DESERT) ++s.numberOfDesertTiles;
    switch (tile.enumType) {
        case TileTypes::SEA:
            ++s.numberOfSeaTiles;
            break;
        case TileTypes::RIVER:
            ++s.numberOfRivers;
            break;
        case TileTypes::MOUNTAIN:
        case TileTypes::HILL:
            ++s.numberOfHillsAndMountains;
            break;
        case TileTypes::FOREST:
            ++s.numberOfForestTiles;
            break;
        default:
            break;
    }
}

void CountCoreTerritory(Situation& s, const Tile& tile) {
    if (!tile.ownerPlayer || tile.OriginalCountryOwner != s.player->Country) return;
    ++s.baseCoreTerritory;
    if (tile.ownerPlayer->Country == s.player->Country) ++s.currentCoreTerritory;
}

}  // namespace

void CalculateIncomeForAllPlayers(Situation& s) {
    ResetLand(s);
    s.incomes.clear();
    const GameData& game = GameData::Instance();
    for (const std::shared_ptr<Player>& player : game.listOfPlayers) {
        player->CalculateTurnIncome();
        s.incomes.insert(player.get(), player->baseIncome);
    }
    s.ourProduction = s.player->turnIncome;
    for (const std::shared_ptr<Tile>& tile : game.map->TilesTable) {
        CountTerrain(s, *tile);
        CountCoreTerritory(s, *tile);
    }
    s.coreTerritoryPercent = float(s.currentCoreTerritory) / float(s.baseCoreTerritory);
    const auto percentage = [all = float(game.map->SizeX * game.map->SizeY)](int32_t hexes) {
        return float(hexes) * 100 / all;
    };
    s.hillAndMountainsPercentage = percentage(s.numberOfHillsAndMountains);
    s.desertTilesPercentage = percentage(s.numberOfDesertTiles);
    s.seaTilesPercentage = percentage(s.numberOfSeaTiles);
    s.forestPercentage = percentage(s.numberOfForestTiles);
}
