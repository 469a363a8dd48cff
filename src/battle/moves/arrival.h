// A unit comes to stand on a hex.
#pragma once

class TileGO;
class UnitGO;

void AssignUnitToTile(UnitGO& unitGO, TileGO& hex);  // takes the place in the air or on the ground
