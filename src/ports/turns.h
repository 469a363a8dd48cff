// Runs events for lower rooms, and tells whoever watches the war that a turn has passed on.
#pragma once

#include "ports/port.h"

struct Event;
struct Player;

namespace Turns {

// Runs a scenario event now: its chance, its uses, its actions. The players are those of a capture, or none.
inline Port<void(Event& event, Player* capturing, Player* losing)> ProcessSingleEvent{
    "Turns::ProcessSingleEvent"};

// `from` has handed its turn to `to`, and nothing of the new turn has happened yet.
inline Port<void(Player& from, Player& to)> HasPassed{"Turns::HasPassed"};

}  // namespace Turns
