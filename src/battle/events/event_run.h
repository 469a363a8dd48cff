// One run of a scenario event, as its actions see it.
#pragma once

#include "core/world/scenario_events.h"

struct EventRun {
    const Event& event;
    Player* capturing = nullptr;  // both are null unless a capture triggers the event
    Player* losing = nullptr;
};

// Whether a round or a date triggers the event, no deed. Money that it gives is paid with the nation's next
// income.
inline bool IsTimed(const Event& event) {
    return event.CheckType == CheckTypes::TURN_COUNT || event.CheckType == CheckTypes::DATE;
}

// Completed actions are carried out again in each further run. One that could not act stays unprocessed and
// is tried again when its event next triggers.
enum class Ending { Completes, PassedOver, EndsRun };
