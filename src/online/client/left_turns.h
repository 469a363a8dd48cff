// Turns that the player has left half played. Each lies on this device as a save, until he plays on or the
// game no longer waits for it.
#pragma once

#include "online/records/session_records.h"

#include <memory>

struct GameData;

namespace LeftTurns {

// Which turn is open. Only its end changes when the session was last played.
QString NameOf(const ServerDTOs::GameSessionDetails& session);

struct Found {
    bool isThere = false;            // some turn of the session was left half played
    std::shared_ptr<GameData> game;  // if it is the one that is open
};
Found Find(const ServerDTOs::GameSessionDetails& session);
void Drop(const QUuid& session);  // "Continue" would let him play it once more

}  // namespace LeftTurns
