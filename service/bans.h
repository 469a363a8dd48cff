// A banned player can't log in any more, and no game waits for him.
#pragma once

#include "service/service.h"

// The player's open games are removed, and in running ones the computer takes his nations. His lines to rooms
// and chat are closed by the service that has them (realtime/web_sockets.h).
void Ban(Service& service, const StoredAccount& account);
