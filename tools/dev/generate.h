// The scenario generator's settings in words.
#pragma once

#include "core/settings/scenario_generator_data.h"

#include <QStringList>

ScenarioGeneratorData ReadGeneratorSettings(const QStringList& words);

// Lands as players may want them, to look at and to play many.
struct LandVariant {
    QString name;
    QStringList settings;
};
const std::vector<LandVariant>& LandVariants();
