// A war with which friends go on on another day. Each has saves of it at his own device. Which save is the
// latest is told by HowFar, and by nothing else.
#pragma once

#include "core/persistence/how_far.h"
#include "realtime/room_client.h"

#include <QFileInfo>

struct GameData;
struct Player;

namespace SharedWar {

// The player's latest save. It may be an autosave: programs are killed, too, and the save with which he left
// may be of the evening before.
std::optional<QFileInfo> FindSave();         // of all wars that go on
std::optional<QFileInfo> FindSave(int war);  // as FileNote tells it
HowFar FindReached(int war);                 // how far that latest save has come; none without a save

// Notes in GameData::evenings how far this device's latest save of the war has come: the war goes on from it.
void NoteEvening(GameData& game);

// Whether the game that the room plays lacks orders of this player: nobody else had heard them, or friends
// have gone back to an older save.
bool LosesOrdersIn(const RoomClient::Room& room);
bool LosesOrdersIn(const GameData& loaded);  // the same of a save that the master has loaded in a battle
// In a battle that the others have begun without this device's later save: all read who has it, and how to go
// on from it. Once they have come as far, nobody would go back for it.
void OfferLaterSave(const RoomClient::Room& room);
void TellWhoHasLaterSave(const Player& nation, int turn);

}  // namespace SharedWar
