// Brings stored settings of the generator into order, without a message.
#pragma once

#include "core/settings/scenario_generator_data.h"

ScenarioGeneratorData NormalizeScenarioGeneratorData(ScenarioGeneratorData data);
// A player without a country or faction gets those of the default in its place, or of the last default.
std::vector<ScenarioGeneratorData::PlayerData> NormalizePlayersData(
    std::vector<ScenarioGeneratorData::PlayerData> players,
    const std::vector<ScenarioGeneratorData::PlayerData>& defaults);
