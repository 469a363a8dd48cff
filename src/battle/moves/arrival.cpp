/*
 * Binds a unit to the hex it has reached and then sees to its waypoints and the paths on show.
 */
#include "battle/moves/arrival.h"

#include "battle/moves/kept_waypoints.h"
#include "battle/selection_overlays.h"
#include "board/counters.h"
#include "board/selection.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/units/unit_owner.h"

void AssignUnitToTile(UnitGO& unitGO, TileGO& hex) {
    unitGO.tileGO = &hex;
    TakeSlot(unitGO, hex);
    if (RemoveReachedWaypoint(*unitGO.unit, *hex.tile)) return;
    UnitGO* const selected = Selection::now().selectedUnitGO;
    // The retreating unit now fills a hex, which may change where the selected unit can go.
    if (unitGO.isRetreating && selected && !selected->isMoving && IsHuman(Turn::now().currPlayer)) {
        ShowPotentialPaths(*selected);
    }
}
