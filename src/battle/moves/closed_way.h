// In words, why a unit can't be sent somewhere. Empty when it can.
#pragma once

#include <QString>

struct Tile;
struct Unit;
class UnitGO;

QString DescribePeace(const UnitGO& unitGO, const Tile& tile);  // that closes this land to the unit
// Why the unit can't get to `target` from where it stands or, if given, from a stop on its way.
QString DescribeClosedWay(const UnitGO& unitGO, const Tile& target, const Tile* stop = nullptr);
// The same reason, written so that it can be kept and read later (kept_words.h).
QString WriteClosedWay(const UnitGO& unitGO, const Tile& target, const Tile* stop = nullptr);
QString WriteNeedOfShip(const Tile& port);  // likewise: what troops wait for who are to go aboard there
// News for the unit's owner. All units that the same reason has halted in a turn share one line.
void TellOfHalt(const Unit& unit, const QString& reason);
