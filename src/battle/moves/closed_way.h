// In words, why a unit can't be sent somewhere. Empty when it can.
#pragma once

#include <QString>

struct Tile;
struct Unit;
class UnitGO;

QString DescribePeace(const UnitGO& unitGO, const Tile& tile);  // with whoever owns that land
// From where it stands, or from a stop on its way.
QString DescribeClosedWay(const UnitGO& unitGO, const Tile& target, const Tile* stop = nullptr);
QString WriteClosedWay(const UnitGO& unitGO, const Tile& target, const Tile* stop = nullptr);  // for later
// News for its owner: one line for all of a turn whom the same keeps from going on
void TellOfHalt(const Unit& unit, const QString& reason);
