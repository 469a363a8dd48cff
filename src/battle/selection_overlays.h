// What the map shows of the unit that is being commanded, or deployed.
#pragma once

class UnitGO;

// Finds where the unit can go and what it can attack; a person sees both on the map.
void ShowPotentialPaths(UnitGO& unitGO);
void ShowPotentialtileColor(bool isDeployment);  // covers Selection::listOfPotentialTilesAboveTheMap
void DestroyPotentialTilesAboveMap();
void ShowMovementPath(const UnitGO& unitGO);  // its `currentPath`, if that ends within its reach
void ShowRangedRadius(UnitGO& unitGO);
void ClearCommanderTiles();
