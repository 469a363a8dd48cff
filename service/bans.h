// A banned player can't log in any more, and no game waits for him.
#pragma once

#include "service/service.h"

// His open games go, in running ones the computer takes his nations. Lines to rooms and chat are closed by
// the service that has them (realtime/web_sockets.h).
void Ban(Service& service, const StoredAccount& account);
