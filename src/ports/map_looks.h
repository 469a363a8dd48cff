// What rules ask of the map's drawings.
#pragma once

#include "ports/port.h"

class LineObject;

namespace MapLooks {

inline Port<void(LineObject& line)> EraseLine{"MapLooks::EraseLine"};  // one that a player drew

}  // namespace MapLooks
