// How tanks and armoured cars of the catalogue are shaped.
#pragma once

#include "shapes.h"
#include "units/unit.h"

namespace art {

TankShape TankOf(const Unit& unit);
CarShape CarOf(const Unit& unit);

}  // namespace art
