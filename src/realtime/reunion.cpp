#include "realtime/reunion.h"

#include "online/records/room_properties.h"

#include <algorithm>

using namespace Reunion;

// How far the member's save has come, or none if it doesn't count. A member who isn't among the people of the
// room's war isn't believed to have a save of it: with a made-up one he could take the war over.
static HowFar GameOf(const RoomClient::Member& member, const RoomClient::Room& room) {
    if (member.reached.isNone() || room.people.contains(member.id)) return member.reached;
    return room.war == 0 ? HowFar::Read(kNewWar) : HowFar();
}

const RoomClient::Member* Reunion::FindHost(const RoomClient::Room& room) {
    const auto rank = [&room](const auto& entry) {
        HowFar game = GameOf(entry.second, room);
        if (game.ordered <= game.heard) game.ordered = 0;  // all have heard that order of his
        return std::pair(game, entry.first == room.master);
    };
    const auto& [number, host] = *std::ranges::max_element(room.members, {}, rank);
    return GameOf(host, room).isNone() ? nullptr : &host;
}

static Next InRoom(const RoomClient::Room& room, bool isOffering) {
    const auto isIntroduced = [](const auto& one) { return one.second.isIntroduced; };
    if (room.isRunning || !std::ranges::all_of(room.members, isIntroduced)) return {};
    const RoomClient::Member* const host = FindHost(room);
    if (!host) return {.step = Step::GiveUp};
    if (room.me != room.master || !host->isHere) return {};
    if (host->number != room.me) return {.step = Step::PassLead, .member = host->number};
    return {.step = isOffering ? Step::Wait : Step::Offer};
}

// Enters the room of the wished war: of several the one with most people, or the newest.
static Next AmongRooms(const Known& known) {
    const RoomClient::ListedRoom* best = nullptr;
    const auto rank = [](const RoomClient::ListedRoom& room) {
        return std::pair(room.people, room.properties[RoomProperties::SINCE].toString());
    };
    for (const auto& [name, room] : known.rooms) {
        const int war = room.properties[RoomProperties::WAR].toInt();
        const bool isIt = (war != 0 && war == known.wish.war) || name == known.wish.room;
        if (isIt && (!best || rank(room) > rank(*best))) best = &room;
    }
    if (best) return {.step = Step::Enter, .room = best->name};
    if (known.wish.war == 0) return {.step = Step::GiveUp};
    return {.step = known.hasSave ? Step::Host : Step::Wait};
}

Next Reunion::FindNext(const Known& known) {
    return known.room ? InRoom(*known.room, known.isOffering) : AmongRooms(known);
}
