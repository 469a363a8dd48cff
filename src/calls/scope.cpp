#include "calls/scope.h"

#include "battle/session.h"
#include "ports/peers.h"

bool Peers::Scope::isMasterAwaited() {
    return Session::now().awaitsEvents && !IsMasterClient();
}
