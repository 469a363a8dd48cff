/*
 * Tells whether this device still waits for events that the master runs.
 */
#include "calls/scope.h"

#include "calls/masters_events.h"

bool Peers::Scope::isMasterAwaited() {
    const MastersEvents& events = MastersEvents::now();
    return !events.areOver() && !events.areRunHere();
}
