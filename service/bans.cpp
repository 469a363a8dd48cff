/*
 * Marks the account as banned in the store, then leaves its sessions through a Call with an empty
 * request, since no client asked.
 */
#include "service/bans.h"

#include "service/routes/session_change.h"

void Ban(Service& service, const StoredAccount& account) {
    Store& store = service.store();
    store.SetBanned(account.id, true);
    const WebRequest none;
    Call call{.service = service,
              .store = store,
              .request = none,
              .caller = {.id = account.id, .name = account.profile.username}};
    LeaveAllSessions(call);
}
