// Which way a counter's picture looks.
#pragma once

class TileGO;
class UnitGO;

void SetUnitRotation(UnitGO& unitGO);  // turns the picture to the record's FacingRotation
void RotateUnit(UnitGO& unitGO, const TileGO& departure, const TileGO& arrival);
