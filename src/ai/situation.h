// What the computer player knows of the world while it plays a nation's turn. The survey (survey/) fills it
// at the turn's start; all decisions read it. It begins anew with each turn, as after a load: nothing of it
// is ever saved.
#pragma once

#include "base/ordered.h"

#include <cstdint>
#include <vector>

struct Player;
struct Tile;
class TileGO;

// The same for all nations
struct Theatre {
    // The scenario, by its name
    bool isOfficialMapWithLandingControl = false;
    bool isEuropeScenario = false;
    bool isWorldScenario = false;
    bool isPacificScenario = false;

    int32_t roundOfTerrain = -1;  // in which the terrain below was counted
    int32_t numberOfSeaTiles = 0;
    int32_t numberOfRivers = 0;
    int32_t numberOfHillsAndMountains = 0;
    int32_t numberOfForestTiles = 0;
    int32_t numberOfDesertTiles = 0;
    float hillAndMountainsPercentage = 0;  // of the map, 0 to 100
    float desertTilesPercentage = 0;
    float seaTilesPercentage = 0;
    float forestPercentage = 0;
};

struct Situation : Theatre {
    Player* player = nullptr;  // whose turn it is

    // The turn
    bool canPerformLandings = false;  // history lets it land on other shores now
    bool engineersNeeded = false;     // a river or a broken bridge stood in somebody's way
    int32_t numberOfBorderGuardsNeeded = 0;

    // Its own forces, those in reserve too
    int32_t numberOfOurCommanders = 0;
    int32_t numberOfOurRadars = 0;
    int32_t numberOfOurLaunchSites = 0;
    int32_t numberOfOurDeployedLaunchSites = 0;
    int32_t numberOfOurEngineers = 0;
    int32_t numberOfOurShips = 0;  // without carriers, with destroyers and submarines
    int32_t numberOfOurCarriers = 0;
    int32_t numberOfOurDestroyers = 0;
    int32_t numberOfOurSubmarines = 0;
    int32_t numberOfOurFighters = 0;
    int32_t numberOfOurBombers = 0;
    int32_t numberOfOurArtillery = 0;
    int32_t numberOfOurAA = 0;
    int32_t numberOfOurActiveAA = 0;  // on the map and not in a town
    int32_t numberOfOurAntitanks = 0;
    int32_t numberOfOurInfantry = 0;  // without garrisons and whoever holds a town
    int32_t numberOfOurATinfantry = 0;
    int32_t numberOfOurTanks = 0;
    int32_t numberOfOurPlanes = 0;
    int32_t numberOfOurLandingCrafts = 0;
    int32_t numberOfOurArmouredTrains = 0;
    float ourPlanesToGroundUnitsRatio = 0;  // not a number without any

    // What it sees of its enemies. Whether they have a kind at all is known without seeing it.
    bool enemyHasTanks = false;
    bool enemyHasPlanes = false;
    bool enemyHasShips = false;
    int32_t numberOfEnemyPlanes = 0;
    int32_t numberOfEnemyFighters = 0;
    int32_t numberOfEnemyHeavyBombers = 0;
    int32_t numberOfEnemyTorpedoBombers = 0;
    int32_t numberOfAlliedFighters = 0;  // its own too
    int32_t numberOfEnemyShips = 0;
    int32_t numberOfEnemySubmarines = 0;
    int32_t numberOfEnemyTanks = 0;
    int32_t numberOfEnemyAT = 0;
    int32_t numberOfEnemyLandMines = 0;

    // Economy and land
    OrderedMap<const Player*, int32_t> incomes;  // each nation's baseIncome
    int32_t ourProduction = 0;                   // the nation's turnIncome
    int32_t baseCoreTerritory = 0;               // towns of its own country
    int32_t currentCoreTerritory = 0;            // those that it holds
    float coreTerritoryPercent = 0;              // a fraction; not a number without a country

    // Towns: victory points that it may take (Player::canAIattackPlayer tells from whom)
    OrderedSet<TileGO*> enemyVPsGO;
    int32_t numberOfEnemyVPs = 0;
    int32_t numberOfEnemyLandVPs = 0;
    OrderedSet<int16_t> ourLandMassesIndexes;  // of its own towns
    std::vector<TileGO*> ownShores;            // for troops aboard while it may not land elsewhere
    bool hasAirport = false;
    bool hasHarbour = false;
    bool hasHeavyProductionMeans = false;

    // The war
    int32_t allianceProduction = 0;
    int32_t enemiesProduction = 0;
    float warIncomeRatio = 0;  // ours to theirs
    bool areWeWinning = false;

    // Its purse, kept up to date while it buys and deploys
    int32_t currentUpkeepCost = 0;
    int32_t currentAvailableManpower = 0;

    // Goals to which no way was found, marked as `unreachable` until another unit looks for one
    std::vector<Tile*> unreachableGoals;
    int32_t unreachableFor = 0;  // the unit's ID

    // What the market offers it this turn
    bool hasInfantry = false;
    bool hasTanks = false;
    bool hasArtillery = false;
    bool hasAT = false;
    bool hasAA = false;
    bool hasShips = false;
    bool hasFighters = false;
    bool hasCAS = false;
    bool hasStrategicBombers = false;
    bool hasBarrageBalloons = false;
    bool hasSupplyDepots = false;
    bool hasEngineers = false;
    bool hasATinfantry43 = false;
};
