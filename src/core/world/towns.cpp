/*
 * Gathers the battle's victory points from the map's tiles and counts the primary ones.
 */
#include "core/world/towns.h"

#include "core/of_battle.h"
#include "core/persistence/game_data.h"
#include "core/world/map.h"
#include "core/world/tile.h"

static OfBattle<Towns> theTowns;

Towns& Towns::now() {
    return *theTowns;
}

void UpdateVpsList() {
    Towns& towns = Towns::now();
    // Emptied first, so a repeated call counts afresh; the plain pointers borrow tiles that the
    // map owns.
    towns.victoryPoints.clear();
    towns.majorVPsAmount = 0;
    for (const std::shared_ptr<Tile>& tile : GameData::Instance().map->TilesTable) {
        if (!tile->IsVictoryPoint) continue;
        towns.victoryPoints.push_back(tile.get());
        towns.majorVPsAmount += tile->PrimaryObjective;
    }
}
