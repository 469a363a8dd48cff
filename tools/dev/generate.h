// The scenario generator's settings in words.
#pragma once

#include "core/settings/scenario_generator_data.h"

#include <QStringList>

ScenarioGeneratorData ReadGeneratorSettings(const QStringList& words);

// Settings for lands of all sorts, for tools that draw or play many.
struct LandVariant {
    QString name;
    QStringList settings;
};
const std::vector<LandVariant>& LandVariants();
