/*
 * Lists the tiles of our own coast while units are aboard ships and no landing can be made. In
 * other cases the list is left empty, which also spares the walk over the whole map.
 */
#include "ai/phases.h"
#include "ai/situation.h"
#include "ai/surroundings.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/tile.h"

namespace {

bool HasTroopsAboard(const Player& player) {
    return std::any_of(player.ListOfUnits.begin(), player.ListOfUnits.end(),
                       [](const auto& unit) { return unit->IsOnBoat; });
}

bool IsOwnShore(const Tile& tile) {
    return tile.enumType != TileTypes::SEA && IsOwnLand(tile) &&
           std::any_of(tile.neighbours.begin(), tile.neighbours.end(),
                       [](const Tile* next) { return next->enumType == TileTypes::SEA && !next->isFrozen; });
}

}  // namespace

void ListOwnShores(Situation& s) {
    s.ownShores.clear();
    if (s.canPerformLandings || !HasTroopsAboard(*s.player)) return;
    for (const auto& tile : GameData::Instance().map->TilesTable) {
        if (IsOwnShore(*tile)) s.ownShores.push_back(tile->tileGO);
    }
}
