// A war that friends go on with on another day. Each has saves of it, at his own device. Which of them is the
// latest is told by how far its room had come by then (Peers::Reached), and by nothing else: clocks differ,
// and an older save may have been played for longer.
#pragma once

#include "realtime/room_client.h"

#include <QFileInfo>

struct GameData;

namespace SharedWar {

// The player's latest. It may be an autosave: programs are killed, too, and the save with which he left may
// be of the evening before.
std::optional<QFileInfo> FindSave();         // of all wars that go on
std::optional<QFileInfo> FindSave(int war);  // as FileNote tells it
QString FindReached(int war);                // how far it has come; empty without one
// He has ended turns since then, and hosts it to try them once more; or they have gone back from there by
// mistake. What he had saved a moment before he left is no older save to him, though others may have played
// on.
bool GoesBackTo(const GameData& save);

int NumberOf(const RoomClient::Room& room);  // of its war; 0 for a new one
// Which member hosts it, since he has the latest save. 0 if nobody has any, or if an older one was chosen by
// somebody who knows the latest evening.
int FindHost(const RoomClient::Room& room);
bool HasSaveOf(const RoomClient::Room& room);  // the player's latest was played there
// Some of what he did in it: somebody else has chosen an older one, or the others have played on without what
// he had ordered when his line was lost.
bool IsUndoneIn(const RoomClient::Room& room);

// In which friends are. Of several where most are, or the newest.
std::optional<QString> FindRoom(int war);

}  // namespace SharedWar
