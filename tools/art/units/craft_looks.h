// How planes and ships of the catalogue are shaped and marked.
#pragma once

#include "core/units/unit.h"
#include "shapes.h"

namespace art {

// "Bf 109|Fw 190|BA-6$": whether one of them is in its name, or with a $ ends it.
bool Named(const Unit& unit, const char* words);
PlaneShape PlaneOf(const Unit& unit);
ShipShape ShipOf(const Unit& unit);
// The mark that a nation's planes carry, in a circle of size 1.
std::function<void(QPainter&)> MarkOf(const QString& country, const QColor& otherwise);

}  // namespace art
