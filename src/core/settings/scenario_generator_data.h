// What the scenario generator was last asked for.
#pragma once

#include "base/symbol.h"

#include <cstdint>
#include <vector>

class RecordType;

// The generator's settings, kept with the player's own.
struct ScenarioGeneratorData {
    static const RecordType& record();
    static ScenarioGeneratorData CreateDefault();  // with a seed of its own
    // One player of the generated scenario.
    struct PlayerData {
        static const RecordType& record();
        Symbol country;               // the player's country
        Symbol faction;               // its faction
        bool isPlayingFirst = false;  // this player moves first
        bool isComputer = false;      // computer-controlled
    };

    int32_t seed = 0;                                            // generator seed
    bool hasSeed = false;                                        // a seed is set
    std::vector<ScenarioGeneratorData::PlayerData> playersData;  // the generated scenario's players
    int32_t sizeX = 0;                                           // map width in tiles
    int32_t sizeY = 0;                                           // map height in tiles
    int32_t year = 0;                                            // start date's year
    int32_t month = 0;                                           // start month
    int32_t day = 0;                                             // start day
    int32_t daysPerTurn = 0;                                     // days per turn
    Symbol season;                                               // starting season
    float incomeMultiplier = 0;                                  // income multiplier
    float manpowerMultiplier = 0;                                // manpower multiplier
    int32_t waterAmount = 0;                                     // amount of water
    int32_t thickForestAmount = 0;                               // amount of thick forest
    int32_t thinForestAmount = 0;                                // amount of thin forest
    int32_t hillsAmount = 0;                                     // amount of hills
    int32_t citiesAmount = 0;                                    // amount of cities
    int32_t dunesAmount = 0;                                     // amount of dunes
    int32_t desertRockAmount = 0;                                // amount of desert rock
    int32_t bocageAmount = 0;                                    // amount of bocage
    int32_t marshAmount = 0;                                     // amount of marsh
    int32_t mountainAmount = 0;                                  // amount of mountains
    bool generateAirfields = false;                              // true
    bool generateFactories = false;                              // true
    bool generateRoads = false;                                  // true
    bool generateRailroads = false;                              // true
    bool generateRivers = false;                                 // true
    bool spawnUnits = false;                                     // place starting units
    bool isIsland = false;                                       // the map is an island
};
