// What the turn cycle does for rules that it calls itself.
#pragma once

#include "ports/port.h"

struct Event;
struct Player;

namespace Turns {

// Runs a scenario event now: its chance, its uses, its actions. The players are those of a capture, or none.
inline Port<void(Event& event, Player* capturing, Player* losing)> ProcessSingleEvent{
    "Turns::ProcessSingleEvent"};

}  // namespace Turns
