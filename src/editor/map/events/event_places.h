// Mends events that name a hex when the author takes it away.
#pragma once

#include "core/world/coordinates.h"

#include <functional>

struct EventAction;
struct Map;

bool NamesHex(const EventAction& action);
// The function may also move the place. What an event was only there for goes with its last town; one that
// waits for the loss of that town needs a new trigger, which the author is told.
void ForgetTowns(Map& map, const std::function<bool(Coordinates& place)>& isGone);
