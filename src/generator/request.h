// What a player asks of a generated land. The amounts are percentages.
#pragma once

#include "base/symbol.h"

#include <cstdint>

struct ScenarioGenerationRequest {
    int32_t SizeX = 0;  // of the map that is to be filled
    int32_t SizeY = 0;
    int32_t PlayersAmount = 0;
    Symbol Season;               // of every hex: "Summer", "Winter" or "Desert"
    float IncomeMultiplier = 0;  // on what settlements yield, 0 to 5
    float ManpowerMultiplier = 0;
    int32_t WaterAmount = 0;
    int32_t ThickForestAmount = 0;
    int32_t ThinForestAmount = 0;
    int32_t HillsAmount = 0;
    int32_t CitiesAmount = 0;
    int32_t DunesAmount = 0;
    int32_t DesertRockAmount = 0;
    int32_t BocageAmount = 0;
    int32_t MarshAmount = 0;
    int32_t MountainAmount = 0;
    bool GenerateAirfields = false;
    bool GenerateFactories = false;
    bool GenerateSeas = false;  // the land is an island in the sea
    int32_t RuntimeSeed = 0;
};
