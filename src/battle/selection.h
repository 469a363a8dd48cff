// The one unit that a person or the computer player is commanding, and what the map shows of it.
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

void SelectUnit(UnitGO& unitGO, bool playAnimation);  // one of the player's whose turn it is
void UnselectUnit();
UnitGO* FindUnitToCommand();  // the selected one, when a person may give it orders now

void ShowPotentialtileColor(bool isDeployment);  // covers Selection::listOfPotentialTilesAboveTheMap
void DestroyPotentialTilesAboveMap();
void ShowRangedRadius(UnitGO& unitGO);
void ClearCommanderTiles();
void ShowMovementPath(const UnitGO& unitGO);  // its `currentPath`, if that ends within its reach
