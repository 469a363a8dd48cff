// Where a unit can go now.
#pragma once

class TileGO;
class UnitGO;

void FindPotentialTiles(UnitGO& unitGO);                  // fills `listOfpotentialTiles`
bool IsInReach(const UnitGO& unitGO, const TileGO* hex);  // as it was last filled
void ShowPotentialPaths(UnitGO& unitGO);  // the same, and its targets; a person sees both on the map
