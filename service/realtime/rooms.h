// Rooms, where people play at the same time. The service keeps who is in them, hands messages on in one order
// for all, and reads nothing of the game. What clients say and hear stands in online/records/room_messages.h,
// and the bytes that members send each other in room_bytes.h there.
//
// It also keeps the latest calls of a room's battle. A device whose game has heard them up to some number is
// told the rest before anything new, whether its line was lost or the master has just sent it the game.
#pragma once

#include "service/realtime/room.h"

#include <memory>
#include <vector>

class Rooms {
  public:
    using Clock = Room::Clock;
    explicit Rooms(Clock now, qsizetype mostKept = 1 << 30);  // bytes of calls, of all rooms together
    ~Rooms();

    void Enter(Link& link);
    void Hear(Link& link, const QByteArray& json);
    void HearBytes(Link& link, const QByteArray& bytes);
    void Lose(Link& link);                      // its line has ended
    void Tick();                                // once a second
    void Ban(const std::set<QUuid>& accounts);  // takes away their seats, also of players who are away

    // The number of the room of that name, if the player has a seat there or one waits for him; 0 otherwise.
    // Rooms may follow each other under one name, but never have one number.
    uint64_t FindRoomOf(const Link& link, const QString& name) const;
    bool IsAwaited(Link& link) const;  // the player sits in a room with others

  private:
    struct RoomList;
    struct Place {  // where a link is
        Room* room = nullptr;
        int member = 0;
    };

    void Create(Link& link, const RoomMessages::Create& wish);
    void Join(Link& link, const RoomMessages::Join& wish);
    void Play(Link& link, const RoomMessages::Play& wish);
    void Leave(Link& link, const RoomMessages::Leave& wish);
    void Set(Link& link, const RoomMessages::Set& wish);
    void Kick(Link& link, const RoomMessages::Kick& wish);
    void List(Link& link, const RoomMessages::List&);

    void ShowList(Link& link);
    void ShowAwaited(Link& link, const Room& lobby);
    void TellNews();
    void Seat(Link& link, Room& room, const RoomMessages::Play& game);
    void Vacate(const Place& place, int seconds);
    void Expel(const Place& place, const char* why);
    void EndIfEmpty(Room& room);
    void ForgetCalls();
    Room* FindRoom(const Link& link, const QString& name) const;
    Room* FindRoomOfFriends(const Link& link, const QJsonObject& offer) const;
    bool HasEnoughSeats(const QUuid& account) const;

    const Clock now_;
    const qsizetype mostKept_;
    Allowances guesses_{10, 1 / 30.0};  // tries at the passwords of rooms
    // Bytes that an account may send as a guest, or be sent again after it has missed calls. The room's
    // master may send more: whole games. More from a guest would fill the master's line until that is cut.
    Allowances calls_{16e6, 100e3};
    std::map<Link*, Place> links_;
    std::map<std::pair<QString, QString>, std::unique_ptr<Room>> rooms_;  // by name and version
    std::map<QString, RoomList> lists_;                                   // by version
    uint64_t lastRoom_ = 0;
};
