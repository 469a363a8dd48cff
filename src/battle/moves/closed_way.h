// In words, why a unit can't be sent somewhere. Empty when it can.
#pragma once

#include <QString>

struct Tile;
class UnitGO;

QString DescribePeace(const UnitGO& unitGO, const Tile& tile);  // with whoever owns that land
QString DescribeClosedWay(const UnitGO& unitGO, const Tile& target);
QString WriteClosedWay(const UnitGO& unitGO, const Tile& target);  // for later, as kept words
