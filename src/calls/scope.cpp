#include "calls/scope.h"

#include "core/session.h"
#include "ports/peers.h"

bool Peers::Scope::isMasterAwaited() {
    return Session::now().awaitsEvents && !IsMasterClient();
}
