// The one unit that a person or the computer player is commanding (Session::selectedUnitGO), and what the map
// shows of it.
#pragma once

class UnitGO;

void SelectUnit(UnitGO& unitGO, bool playAnimation);  // one of the player's whose turn it is
void UnselectUnit();
UnitGO* FindUnitToCommand();  // the selected one, when a person may give it orders now

void ShowPotentialtileColor(bool isDeployment);  // covers Session::listOfPotentialTilesAboveTheMap
void DestroyPotentialTilesAboveMap();
void ShowRangedRadius(UnitGO& unitGO);
void ClearCommanderTiles();
void ShowMovementPath(const UnitGO& unitGO);  // its `currentPath`, if that ends within its reach
