/*
 * Heads for the first radar contact that is an enemy plane and not over neutral land. A contact is
 * passed over when planes are seen on all hexes around it; an unseen neighbour counts as free.
 */
#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "core/units/unit.h"
#include "core/world/tile.h"

Goal FollowRadarContacts(GoalSearch& search) {
    for (TileGO* contact : search.radarSignals) {
        const Tile& tile = *contact->tile;
        const bool isSurrounded =
            std::all_of(tile.neighbours.begin(), tile.neighbours.end(),
                        [](const Tile* near) { return near->isVisible() && near->tileGO->airUnitGO; });
        if (IsEnemy(tile.AirUnit.get()) && !isSurrounded && !IsNeutralLand(tile)) return GoTo(*contact);
    }
    return search.unit.IsDefensive ? StayHere : AskNext;
}
