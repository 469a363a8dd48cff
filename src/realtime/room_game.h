// A game as the members of a room play it: by one set of rules, each with a nation of his own.
#pragma once

#include "realtime/room_client.h"

#include <set>

struct GameData;
struct Player;

namespace RoomGame {

// Gets a game ready to be hosted, by its own rules if it has any, else by those of this device's player.
void Prepare(GameData& game);

// For a game that is hosted again: the computer gives back the nations that people have ever led.
void FreeNations(GameData& game);
// Whether anybody who comes may lead the nation: its host wants a person there, or, in a war of an
// earlier evening, the nation has towns and no person has led it yet.
bool IsOpen(const Player& nation, const GameData& game);
void RememberLeaders(GameData& game);  // notes in GameData::leaders who leads its nations now

// Tells which people the game's nations belong to, in the form of RoomProperties::PEOPLE. A member who was
// removed from the room's war stays removed, whichever game the room plays.
QJsonObject DescribePeople(const GameData& game, const std::set<QUuid>& removed = {});

// As the battle starts: each member gets the nation that he has chosen in the lobby, the computer all others.
// Returns those that no member has chosen though one could have led them.
std::vector<Player*> GiveChosenNations(GameData& game, const RoomClient::Room& room);

// Readies a room's game to be played alone: the computer leads the friends' nations, since the player mustn't
// see their maps.
void PlayAlone(GameData& game);

// The master loads another game in the middle of the `present` one. It goes on by its own rules if it has
// any, else by the room's. A member leads
// 1. the nation that he led in that game, or his own if who leads it there can go back to his;
// 2. in the same scenario, the nation that he leads now;
// 3. one that a person led, else a great one, allied to the master's or its enemy as the member's is now.
void Adopt(GameData& game, const GameData& present, const RoomClient::Room& room);

// The member's own nation, if the computer leads it while he leads another; or null.
Player* FindNationLeft(const RoomClient::Member& member, const GameData& game, const RoomClient::Room& room);
// What the member leads in the battle:
// 1. the nation that he leads this evening;
// 2. his own, unless another member is here who leads it and has no own one to go back to;
// 3. any free one. Null if his own has left the war: he watches.
Player* FindSeat(const RoomClient::Member& member, const GameData& game, const RoomClient::Room& room);
// The member who leads the nation and has lost the line; null without one.
const RoomClient::Member* FindAwaited(const RoomClient::Room& room, const Player& nation);

// Whom the player at this device waits for while he can't play.
struct Awaited {
    const RoomClient::Member* member = nullptr;  // none outside a room, or once the host has left it
    bool isPlaying = false;  // the turn goes on; otherwise nobody can play before the member is back
};
Awaited FindWhomToAwait(const Player& onTurn);

}  // namespace RoomGame
