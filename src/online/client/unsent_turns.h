// Turns that were played, and wars that were ended or given up, of which the service hasn't heard yet. They
// lie on the disk before they are sent, so that neither a lost connection nor the end of the program costs
// them. Each has one file a session; they belong to the account that is logged in.
#pragma once

#include "online/records/session_records.h"

namespace UnsentTurns {

bool Keep(const ServerDTOs::EndTurnRequest& turn);  // false when it can't be written
void Keep(const ServerDTOs::EndGameRequest& ending);
void Keep(const ServerDTOs::ForfeitRequest& surrender);
void Drop(const QUuid& session);  // all that is kept of the session

// The oldest first
std::vector<ServerDTOs::EndTurnRequest> All();
std::vector<ServerDTOs::EndGameRequest> AllEndings();
std::vector<ServerDTOs::ForfeitRequest> AllSurrenders();

}  // namespace UnsentTurns
