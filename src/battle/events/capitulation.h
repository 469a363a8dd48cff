// A nation gives up: its army, its money, its land. New states may rise from it.
#pragma once

#include "battle/events/event_run.h"

Ending Capitulate(EventAction& action, const EventRun& run);
