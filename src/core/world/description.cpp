#include "core/world/description.h"

#include "core/world/map.h"

QString DescriptionOf(const Map& map) {
    return map.ScenarioDescription == kNoDescription ? QString() : map.ScenarioDescription;
}
