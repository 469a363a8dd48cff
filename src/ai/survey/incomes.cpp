/*
 * Gathers what one nation's planning knows of its map and money: shares of sea, river, height,
 * forest and desert, the base income of each listed player, and how much of its home territory it
 * still holds. SurveyTerrain keeps its result for a whole turn, while CalculateIncomeForAllPlayers
 * does its work afresh on each call. Both write into the Situation they are given.
 */
#include "ai/phases.h"
#include "ai/situation.h"
#include "board/tile_go.h"
#include "core/persistence/game_data.h"
#include "core/players/ledger.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/towns.h"

namespace {

// Desert is a season, not a type, so a desert hill counts both as desert and as height. The shares
// may therefore add up to more than 100.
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

void CountCoreTerritory(Situation& s) {
    s.baseCoreTerritory = s.currentCoreTerritory = 0;
    for (const Tile* town : Towns::now().victoryPoints) {
        const Tile& tile = *town;
        // Home towns are told by their first owner. One that nobody holds now is left out of both
        // counts.
        if (!tile.ownerPlayer || tile.OriginalCountryOwner != s.player->Country) continue;
        ++s.baseCoreTerritory;
        if (tile.ownerPlayer->Country == s.player->Country) ++s.currentCoreTerritory;
    }
    s.coreTerritoryPercent = float(s.currentCoreTerritory) / float(s.baseCoreTerritory);
}

}  // namespace

// All nations of a round go by one count: what is built meanwhile matters little to shares of a map.
void SurveyTerrain(Situation& s) {
    const Map& map = *GameData::Instance().map;
    // The exchange stores the current turn and compares the former one in a single step, so a
    // second call within the turn leaves the counts alone.
    if (std::exchange(s.roundOfTerrain, map.turnCount) == map.turnCount) return;
    s.numberOfSeaTiles = s.numberOfRivers = s.numberOfHillsAndMountains = s.numberOfForestTiles =
        s.numberOfDesertTiles = 0;
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) CountTerrain(s, *tile);
    // The share is taken of the whole grid: 150 sea hexes on a map of 40 by 25 give 15.
    const auto percentage = [all = float(map.SizeX * map.SizeY)](int32_t hexes) {
        return float(hexes) * 100 / all;
    };
    s.hillAndMountainsPercentage = percentage(s.numberOfHillsAndMountains);
    s.desertTilesPercentage = percentage(s.numberOfDesertTiles);
    s.seaTilesPercentage = percentage(s.numberOfSeaTiles);
    s.forestPercentage = percentage(s.numberOfForestTiles);
}

void CalculateIncomeForAllPlayers(Situation& s) {
    KeepAllBooks();
    s.incomes.clear();
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers)
        s.incomes.insert(player.get(), player->baseIncome);
    // Our own figure is the turn income, whereas the table above holds base incomes, so the two
    // needn't agree.
    s.ourProduction = s.player->turnIncome;
    CountCoreTerritory(s);
}
