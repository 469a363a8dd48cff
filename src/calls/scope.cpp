#include "calls/scope.h"

#include "core/of_battle.h"
#include "ports/peers.h"

static OfBattle<Peers::MastersEvents> theMastersEvents;

Peers::MastersEvents& Peers::MastersEvents::now() {
    return *theMastersEvents;
}

bool Peers::MastersEvents::areRunHere() const {
    return isAlone || !IsRealtimeMultiplayer() || IsMasterClient();
}

bool Peers::Scope::isMasterAwaited() {
    return !MastersEvents::now().areOver() && !MastersEvents::now().areRunHere();
}
