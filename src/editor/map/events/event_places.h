// Mends events that name a hex when the author removes its town or the hex.
#pragma once

#include "core/world/coordinates.h"

#include <functional>

struct EventAction;
struct Map;

bool NamesHex(const EventAction& action);
// `isGone` may also change the place. An event that waits for the loss of several towns is removed with the
// last of them; one that waits for the loss of this town alone needs a new trigger, which the author is told.
void ForgetTowns(Map& map, const std::function<bool(Coordinates& place)>& isGone);
