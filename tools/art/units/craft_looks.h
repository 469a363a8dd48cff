// How planes and ships of the catalogue are shaped and marked.
#pragma once

#include "core/units/unit.h"
#include "shapes.h"

namespace art {

// Whether one of the words, as in "Bf 109|Fw 190|BA-6$", is in the unit's name, or ends it if the word has a
// $.
bool Named(const Unit& unit, const char* words);
PlaneShape PlaneOf(const Unit& unit);
ShipShape ShipOf(const Unit& unit);
// The mark of a nation's planes, in a circle of size 1; a plain one of the colour `otherwise` for nations
// without a mark.
std::function<void(QPainter&)> MarkOf(const QString& country, const QColor& otherwise);

}  // namespace art
