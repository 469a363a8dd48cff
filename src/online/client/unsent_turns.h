// Turns that were played and not yet taken by the service. They lie on the disk before they are sent, so that
// neither a lost connection nor the end of the program costs them.
#pragma once

#include "online/records/session_records.h"

namespace UnsentTurns {

void Keep(const ServerDTOs::EndTurnRequest& turn);  // one a session; of the account that is logged in
void Drop(const QUuid& session);
std::vector<ServerDTOs::EndTurnRequest> All();  // of that account, the oldest first

}  // namespace UnsentTurns
