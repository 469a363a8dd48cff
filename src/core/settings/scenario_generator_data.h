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
        Symbol country;
        Symbol faction;
        bool isPlayingFirst = false;
        bool isComputer = false;
    };

    int32_t seed = 0;
    bool hasSeed = false;
    std::vector<ScenarioGeneratorData::PlayerData> playersData;
    int32_t sizeX = 0;  // columns of the map
    int32_t sizeY = 0;  // rows of the map
    int32_t year = 0;   // the first date
    int32_t month = 0;
    int32_t day = 0;
    int32_t daysPerTurn = 0;
    Symbol season;
    float incomeMultiplier = 0;
    float manpowerMultiplier = 0;
    int32_t waterAmount = 0;
    int32_t thickForestAmount = 0;
    int32_t thinForestAmount = 0;
    int32_t hillsAmount = 0;
    int32_t citiesAmount = 0;
    int32_t dunesAmount = 0;
    int32_t desertRockAmount = 0;
    int32_t bocageAmount = 0;
    int32_t marshAmount = 0;
    int32_t mountainAmount = 0;
    bool generateAirfields = false;
    bool generateFactories = false;
    bool generateRoads = false;
    bool generateRailroads = false;
    bool generateRivers = false;
    bool spawnUnits = false;
    bool isIsland = false;
    bool isFreeForAll = false;  // each country is a faction of its own
};
