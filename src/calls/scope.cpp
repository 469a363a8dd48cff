#include "calls/scope.h"

#include "core/of_battle.h"
#include "ports/peers.h"

static OfBattle<Peers::MastersEvents> theMastersEvents;

Peers::MastersEvents& Peers::MastersEvents::now() {
    return *theMastersEvents;
}

bool Peers::Scope::isMasterAwaited() {
    return !MastersEvents::now().areOver() && !IsMasterClient();
}
