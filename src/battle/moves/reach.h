// Where a unit can go now.
#pragma once

class UnitGO;

void FindPotentialTiles(UnitGO& unitGO);  // fills `listOfpotentialTiles`
void ShowPotentialPaths(UnitGO& unitGO);  // the same, and its targets; a person sees both on the map
