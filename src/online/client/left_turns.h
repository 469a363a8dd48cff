// Turns that the player has left half played. Each lies on this device as a save, until he plays on or the
// game no longer waits for it.
#pragma once

#include "core/persistence/file_note.h"
#include "online/records/session_records.h"

#include <memory>
#include <vector>

struct GameData;

namespace LeftTurns {

// A name for the turn that is open. It holds the moment when the session was last played, which only the end
// of a turn changes.
QString NameOf(const ServerDTOs::GameSessionDetails& session);

// The latest turn of each game of which this device has saves, if the player hasn't ended it as far as is
// known here.
std::vector<FileNote> Open();

struct Found {
    bool isThere = false;            // the open turn; earlier ones the player has ended, perhaps elsewhere
    std::shared_ptr<GameData> game;  // none if it can't be continued
};
Found Find(const ServerDTOs::GameSessionDetails& session);
// "Continue" passes over this turn, and over all that the player has opened before it.
void End(const QString& turn);
void EndAll(const QUuid& session);
bool HasWarEnded(const QUuid& session);  // for the player, as far as is known here
void Drop(const QUuid& session);         // its turns that were left half played

// Which of the wars that are over have ended since the last call for this player, without his knowledge. At
// first none: he has read of them at another device.
std::vector<ServerDTOs::GameSessionDetails> TakeNews(const std::vector<ServerDTOs::GameSessionDetails>& over);

}  // namespace LeftTurns
