// How friends find together in their war, whatever each has pressed: FindNext tells from what this device
// knows what it does next. `Meeting` does it, and asks again whenever something has changed.
#pragma once

#include "realtime/room_client.h"

namespace Reunion {

// What the player wants to go on with: a war, as FileNote tells it, or the lobby in which he has lost the
// line.
struct Wish {
    int war = 0;
    QString room = {};
    RoomClient::Return how = RoomClient::Return::Asked;
};

struct Known {
    // While the player looks for his friends: the lobby's list
    std::map<QString, RoomClient::ListedRoom> rooms = {};
    Wish wish = {};
    bool hasSave = false;  // of that war
    // Or the room in which he sits
    const RoomClient::Room* room = nullptr;
    bool isOffering = false;  // this device's game is what all there will play
};

enum class Step {
    Wait,      // for somebody else
    Enter,     // `room`: a war has only one
    Host,      // the war, since nobody is there
    Offer,     // the own game of the room's war, in its lobby
    PassLead,  // of the lobby, to `member`, who has a later one
    GiveUp     // nobody there has the room's game any more, or it is gone
};
struct Next {
    Step step = Step::Wait;
    QString room = {};
    int member = 0;
};
Next FindNext(const Known& known);

// Whose game a lobby plays: the latest that somebody there has, also if he has just lost the line. None if
// nobody has any.
const RoomClient::Member* FindHost(const RoomClient::Room& room);
// RoomProperties::REACHED of a host whose game nobody has played yet
inline constexpr char kNewWar[] = "0";

}  // namespace Reunion
