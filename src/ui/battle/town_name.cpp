/*
 * Names a place after its town, and adds the place's own kind in brackets when it isn't a city and
 * another place in the victory point list bears the same name.
 */
#include "ui/battle/town_name.h"

#include "core/world/tile.h"
#include "core/world/towns.h"

#include <algorithm>

static bool IsOutsideItsTown(const Tile& tile) {
    return tile.Type != "City" && std::ranges::any_of(Towns::now().victoryPoints, [&](const Tile* other) {
               return other != &tile && other->CityName == tile.CityName;
           });
}

QString NameOfTown(const Tile& tile) {
    if (tile.CityName.isEmpty()) return tile.GetLocalizedDisplayName();
    return IsOutsideItsTown(tile) ? tile.CityName + " (" + tile.GetLocalizedDisplayName() + ')'
                                  : tile.CityName;
}
