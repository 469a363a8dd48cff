// Which way a counter's picture looks.
#pragma once

#include <QPointF>

class TileGO;
class UnitGO;

QPointF WayBetween(const TileGO& from, const TileGO& to);  // over the seam of a round map, if that is shorter

void SetUnitRotation(UnitGO& unitGO);    // turns the picture to the record's FacingRotation
void Face(UnitGO& unitGO, QPointF way);  // turns the picture there, as far as it may turn
void RotateUnit(UnitGO& unitGO, const TileGO& departure, const TileGO& arrival);
