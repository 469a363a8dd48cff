/*
 * Sends a ship that is neither carrier nor convoy to a free hex it can reach near a sonar contact.
 */
#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "core/units/unit.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

Goal HuntSonarContacts(GoalSearch& search) {
    if (search.unit.IsCarrier || search.unit.IsConvoy) return AskNext;
    for (const TileGO* contact : search.sonarSignals) {
        // The circle is drawn around the contact, not the ship, so the hexes tried are those with
        // the contact in range.
        for (const Tile* tile : Utils::GetAllTilesInRadiusAround(*contact->tile, search.unit.Range)) {
            if (search.CanReach(*tile->tileGO) && !tile->GroundUnit) return GoTo(*tile->tileGO);
        }
    }
    return AskNext;
}
