// How friends who go on with a war come into one room, whichever button each of them has pressed. FindNext
// tells this device's next step from what it knows. `Meeting` takes that step, and asks again whenever
// something has changed.
#pragma once

#include "realtime/room_client.h"

namespace Reunion {

// What the player wants to go on with: a war, or the lobby in which he has lost the line.
struct Wish {
    int war = 0;        // FileNote::war, or 0
    QString room = {};  // the lobby's name, or empty
    RoomClient::Return how = RoomClient::Return::Asked;
};

struct Known {
    // While the player looks for his friends: the region's list of rooms
    std::map<QString, RoomClient::ListedRoom> rooms = {};
    Wish wish = {};
    bool hasSave = false;  // the player has a save of the wished war
    // Once the player sits in a room: that room
    const RoomClient::Room* room = nullptr;
    bool isOffering = false;  // this device's game is what all there will play
};

enum class Step {
    Wait,      // until something changes
    Enter,     // `room`: a war has only one
    Host,      // the war, since nobody is there
    Offer,     // this device's game, to the lobby that it leads
    PassLead,  // of the lobby, to `member`, who has a later save
    GiveUp     // nobody in the lobby has its game any more, or the room is gone
};
struct Next {
    Step step = Step::Wait;
    QString room = {};
    int member = 0;
};
Next FindNext(const Known& known);

// The member whose game a lobby plays: it is the latest that somebody there has. That member may just have
// lost the line. None if nobody has a game.
const RoomClient::Member* FindHost(const RoomClient::Room& room);
// RoomProperties::REACHED of a host whose game nobody has played yet
inline constexpr char kNewWar[] = "0";

}  // namespace Reunion
