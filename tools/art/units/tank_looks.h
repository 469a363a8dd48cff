// How tanks and armoured cars of the catalogue are shaped.
#pragma once

#include "core/units/unit.h"
#include "shapes.h"

namespace art {

TankShape TankOf(const Unit& unit);
CarShape CarOf(const Unit& unit);

}  // namespace art
