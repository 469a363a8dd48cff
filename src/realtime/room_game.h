// A game as the people of a room play it: by one set of rules, each with a nation of his own.
#pragma once

#include "realtime/room_client.h"

struct GameData;
struct Player;

namespace RoomGame {

// Gets one ready to be hosted, by the rules of this device's player.
void Prepare(GameData& game);

// To be hosted again: the computer gives back what it has led for people who were away.
void FreeNations(GameData& game);

// Whose nations they are, as RoomProperties::PEOPLE tells it.
QJsonObject DescribePeople(const GameData& game);
// Also who leads those of the room's former people.
QJsonObject DescribePeople(const GameData& game, const RoomClient::Room& room);

// A start: each member gets the nation that he has chosen in the lobby, the computer all others. It only
// stands in for whoever isn't there. Gives those that no member wanted though one could have led them.
std::vector<Player*> GiveChosenNations(GameData& game, const RoomClient::Room& room);

// Outside the room: the computer stands in for the others, whose maps he mustn't see.
void PlayAlone(GameData& game);

// The master loads another game in the middle of the `present` one. It goes on by its own rules if it has
// any, else by the room's. A member leads what he led there before, or in the same scenario what he leads
// now. Others get one that a person led, else a great one that stands to the master as theirs does now.
void Adopt(GameData& game, const GameData& present, const RoomClient::Room& room);

bool IsRunning(const RoomClient::Room& room);                    // its master has opened the battle
bool IsLed(const RoomClient::Room& room, const Player& nation);  // by a member, who may have lost the line
// That he led in its war before, or none.
QString FormerNationOf(const RoomClient::Member& member, const RoomClient::Room& room);
bool HasSuccessor(const RoomClient::Member& member, const RoomClient::Room& room);  // who leads it by now
// That he leads, or led before somebody who has left since then; or none.
Player* FindNationOf(const RoomClient::Member& member, const GameData& game, const RoomClient::Room& room);
bool IsRemoved(const RoomClient::Room& room, const Player& nation);  // who led it, by the host
// He has, and may come back; or none.
const RoomClient::Member* FindAwaited(const RoomClient::Room& room, const Player& nation);

}  // namespace RoomGame
