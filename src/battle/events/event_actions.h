// What the actions of scenario events do.
#pragma once

#include "battle/events/event_run.h"

Ending CarryOut(EventAction& action, const EventRun& run);
