// From a player's settings to a whole scenario: the land, its towns and garrisons, its ways and rivers.
#pragma once

#include <cstdint>

struct ScenarioGeneratorData;

constexpr bool CanHoldMap(int64_t columns, int64_t rows) {
    constexpr int64_t kMostSide = 32'767;    // places are stored in 16 bits
    constexpr int64_t kMostHexes = 400'000;  // whoever opens the scenario has to hold them
    return columns <= kMostSide && rows <= kMostSide && columns * rows <= kMostHexes;
}

// Takes the place of the running game. The same settings give the same scenario on every machine; the dice of
// the rules start from the seed. With `isFreeForAll` each country is a faction of its own.
void GenerateScenario(const ScenarioGeneratorData& settings, bool isFreeForAll);

// Writes the running game among the player's own maps, under a name made of the local time.
void SaveScenario();
