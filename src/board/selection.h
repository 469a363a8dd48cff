// The one unit that a person or the computer player is commanding, and what the map shows of it. The battle
// selects it (battle/selection.h).
#pragma once

#include "host/living.h"

#include <memory>
#include <vector>

struct Unit;
class TileGO;
class UnitGO;

struct Selection {
    Handle<UnitGO> selectedUnitGO;
    std::vector<TileGO*> listOfTargetedUnit;               // hexes that it may attack
    std::vector<TileGO*> listOfPotentialTilesAboveTheMap;  // hexes that the map covers with colour
    std::weak_ptr<Unit> unitToDeploy;                      // picked in the reserve panel

    static Selection& now();
};
