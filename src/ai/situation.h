// What the computer player knows of the world while it plays a nation's turn. The survey (survey/) fills it
// at the turn's start; all decisions read it. It begins anew with each turn, as after a load: nothing of it
// is ever saved.
#pragma once

#include "base/ordered.h"

#include <cstdint>
#include <vector>

struct Player;
struct SearchMemory;
struct Tile;
class TileGO;

// The same for all nations
struct Theatre {
    SearchMemory* memory = nullptr;  // the computer player's, for all searches over the map

    // The scenario, by its name
    bool isOfficialMapWithLandingControl = false;
    bool isEuropeScenario = false;
    bool isWorldScenario = false;
    bool isPacificScenario = false;

    int32_t roundOfTerrain = -1;  // the round in which the terrain below was counted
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

// The nation's own units, those in reserve too
struct OwnForces {
    int32_t commanders = 0;
    int32_t radars = 0;
    int32_t launchSites = 0;
    int32_t deployedLaunchSites = 0;
    int32_t engineers = 0;
    int32_t ships = 0;  // without carriers, with destroyers and submarines
    int32_t carriers = 0;
    int32_t destroyers = 0;
    int32_t submarines = 0;
    int32_t fighters = 0;
    int32_t bombers = 0;
    int32_t artillery = 0;
    int32_t AA = 0;
    int32_t activeAA = 0;  // on the map and not in a town
    int32_t antitanks = 0;
    int32_t infantry = 0;  // without garrisons and units that hold a town
    int32_t ATinfantry = 0;
    int32_t tanks = 0;
    int32_t planes = 0;
    int32_t landingCrafts = 0;
    int32_t armouredTrains = 0;
    float planesToGroundUnits = 0;  // not a number without ground units
};

// What a nation sees of its enemies. Whether they have a kind of arms at all is known without seeing it.
struct EnemyForces {
    bool hasTanks = false;
    bool hasPlanes = false;
    bool hasShips = false;
    int32_t planes = 0;
    int32_t fighters = 0;
    int32_t fightersAgainst = 0;  // those that can meet them: the nation's own and its allies'
    int32_t heavyBombers = 0;
    int32_t torpedoBombers = 0;
    int32_t ships = 0;
    int32_t submarines = 0;
    int32_t tanks = 0;
    int32_t antitanks = 0;
    int32_t landMines = 0;
};

// What the market has for a nation
struct Offers {
    bool infantry = false;
    bool ATinfantry43 = false;
    bool engineers = false;
    bool tanks = false;
    bool artillery = false;
    bool antitanks = false;
    bool AA = false;
    bool barrageBalloons = false;
    bool ships = false;
    bool fighters = false;
    bool CAS = false;
    bool strategicBombers = false;
    bool supplyDepots = false;
};

struct Situation : Theatre {
    Player* player = nullptr;  // whose turn it is

    // The turn
    bool canPerformLandings = false;  // in history the nation lands on other shores at this time
    bool engineersNeeded = false;     // a river or a broken bridge stood in a unit's way
    int32_t numberOfBorderGuardsNeeded = 0;

    // Each is counted anew as a whole.
    OwnForces own;
    EnemyForces enemies;
    Offers offers;

    // Economy and land
    OrderedMap<const Player*, int32_t> incomes;  // each nation's baseIncome
    int32_t ourProduction = 0;                   // the nation's turnIncome
    int32_t baseCoreTerritory = 0;               // towns of the nation's own country
    int32_t currentCoreTerritory = 0;            // those of them that it holds
    float coreTerritoryPercent = 0;              // a fraction; not a number without a country

    // Towns: victory points that the nation may take (Player::canAIattackPlayer tells from whom)
    OrderedSet<TileGO*> enemyVPsGO;
    int32_t numberOfEnemyVPs = 0;
    int32_t numberOfEnemyLandVPs = 0;
    OrderedSet<int16_t> ourLandMassesIndexes;  // of the nation's own towns
    std::vector<TileGO*> ownShores;            // for troops aboard while they may not land elsewhere
    bool hasAirport = false;
    bool hasHarbour = false;
    bool hasHeavyProductionMeans = false;

    // The war
    int32_t allianceProduction = 0;
    int32_t enemiesProduction = 0;
    float warIncomeRatio = 0;  // ours to theirs
    bool areWeWinning = false;

    // The nation's purse, kept up to date while it buys and deploys
    int32_t currentUpkeepCost = 0;
    int32_t currentAvailableManpower = 0;

    // Goals to which no way was found, marked as `unreachable` until another unit looks for one
    std::vector<Tile*> unreachableGoals;
    int32_t unreachableFor = 0;  // the unit's ID
};
