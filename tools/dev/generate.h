// The scenario generator's settings in words.
#pragma once

#include "core/settings/scenario_generator_data.h"

#include <QStringList>

ScenarioGeneratorData ReadGeneratorSettings(const QStringList& words);
