// How tanks and armoured cars of the catalogue are shaped and painted.
#pragma once

#include "shapes.h"
#include "units/unit.h"

#include <QColor>

namespace art {

TankShape TankOf(const Unit& unit);
CarShape CarOf(const Unit& unit);

struct Coat {
    QColor paint, blotches;  // without blotches: not valid
};
// What a vehicle or gun of that year wears; `paint` is the nation's usual one.
Coat CoatOf(const Unit& unit, const QColor& paint);

}  // namespace art
