/*
 * Keeps a warship beside friendly ships that need an escort, carriers first. Most ships look for a
 * free sea hex next to the escorted one, scouts follow a rule of their own. If one ship offers no
 * station the next is tried. Carriers and convoys don't escort.
 */
#include "ai/goals/steps.h"
#include "ai/ranking.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/units/unit.h"
#include "core/world/tile.h"

namespace {

TileGO* FindStation(const GoalSearch& search, const Tile& escorted) {
    const auto& around = escorted.neighbours;
    // A ship that is already beside its charge keeps its hex, so escorts don't circle around it.
    if (std::find(around.begin(), around.end(), &search.tile) != around.end()) return &search.hex;
    for (const Tile* tile : escorted.neighbours) {
        if (tile->enumType == TileTypes::SEA && !tile->tileGO->groundUnitGO && search.CanReach(*tile->tileGO))
            return tile->tileGO;
    }
    return nullptr;
}

// A scout joins the ships around it, unless enough destroyers are there.
TileGO* FindStationOfScout(const Tile& escorted) {
    TileGO* station = nullptr;
    int destroyers = 0;
    for (const Tile* tile : escorted.neighbours) {
        const Unit* const other = tile->enumType == TileTypes::SEA ? tile->GroundUnit.get() : nullptr;
        if (!other) continue;
        // One friendly submarine is enough to send the scout elsewhere, while a single destroyer
        // is not; the second one is.
        if (IsFriend(other) && (other->IsSubmarine || (other->IsDestroyer && ++destroyers == 2)))
            return nullptr;
        // The last sea hex with a ship wins. With no ship around, the answer is null.
        station = tile->tileGO;
    }
    return station;
}

}  // namespace

Goal EscortShips(GoalSearch& search) {
    if (search.unit.IsCarrier || search.unit.IsConvoy) return AskNext;
    std::vector<TileGO*> escorted = search.friendliesToEscort;
    SortHighestFirst(escorted, [](const TileGO* hex) { return hex->groundUnitGO->unit->IsCarrier; });
    for (const TileGO* hex : escorted) {
        TileGO* const station =
            search.unit.IsRecon ? FindStationOfScout(*hex->tile) : FindStation(search, *hex->tile);
        if (station) return GoTo(*station);
    }
    return AskNext;
}
