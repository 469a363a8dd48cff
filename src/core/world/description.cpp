/*
 * Falls back from a nation's own text to the map's, where the editor's placeholder counts as no
 * text.
 */
#include "core/world/description.h"

#include "core/players/player.h"
#include "core/world/map.h"

QString DescriptionFor(const Player* nation, const Map& map) {
    if (nation && !nation->ScenarioDescription.isEmpty()) return nation->ScenarioDescription;
    return map.ScenarioDescription == kNoDescription ? QString() : map.ScenarioDescription;
}
