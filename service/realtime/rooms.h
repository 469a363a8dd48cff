// Rooms, where people play at the same time. The service keeps who is in them, hands messages on in one order
// for all, and reads nothing of the game.
//
// A client says (JSON, named as in Link::Write):
//   create {room, password, most, listed, inside, device}
//                          the properties that the lobby shows, and those for members alone. A player may
//                          change devices: each has a number
//   join {room, password, heard, apart, device, byItself}
//                          after a lost line too: the seat has waited. `apart`: its battle is still open
//                          there, and has heard the room up to the number `heard`. `byItself`: nobody has
//                          asked for it, so he stays where he plays by now
//   leave {stay}           `stay`: the seat waits as after a lost line
//   set {me, hasGame, room, open, keep}
//                          its own properties, and that it has been sent the master's game; he also the
//                          room's properties, whether others may come, and how many seconds a lost member's
//                          seat waits
//   kick {member}          only the master; his account doesn't come back into this room
//   find {room}            which isn't listed while its game runs
//   bytes: [to][anything]  `to` is a member, kOthers or kAll
// and hears:
//   lobby {people, rooms, gone, all}
//                          the whole list at first, perhaps in several messages, of which only the first has
//                          `all`; then what has changed, at most once a second. Those where
//                          a seat waits for him are in his own list too, with `waits`. A room is
//                          {room, host, people, most, locked, listed}
//   joined {me, master, number, told, elsewhere, battles, members, properties}
//                          `told`: so many of his calls the room's battle has heard. The others he tells
//                          again, unless he has told the last `elsewhere`, at another device, or the room has
//                          opened more `battles` since; a member is {number, name, id, properties, here}
//   found {room, played}   whether people are there, and he wasn't sent out
//   refused {why}, left {why}
//                          the key of a text
//   member {...}, gone {member}, room {properties, master}
//   bytes: [from][number][anything]
//                          the number counts what all have been told: these are the calls that make a war
//                          what it is. Whoever lacks the fewest of them is the room's master
// Members and `to` are 16 bits, the number 32, high byte first.
#pragma once

#include "service/realtime/allowances.h"
#include "service/realtime/link.h"

#include <functional>
#include <map>
#include <set>
#include <vector>

class Rooms {
  public:
    static constexpr uint16_t kOthers = 0, kAll = 0xFFFF;
    static constexpr int kMostPeople = 16;

    using Clock = std::function<qint64()>;  // milliseconds
    explicit Rooms(Clock now);
    ~Rooms();

    void Enter(Link& link);
    void Hear(Link& link, const QByteArray& json);
    void HearBytes(Link& link, const QByteArray& bytes);
    void Lose(Link& link);                      // its line has ended
    void Tick();                                // once a second
    void Ban(const std::set<QUuid>& accounts);  // no seat of theirs waits

    // The number of the room of that name, if the player has a seat there or one waits for him; 0 otherwise.
    // Rooms may follow each other under one name, but never have one number.
    uint64_t FindRoomOf(const Link& link, const QString& name) const;

  private:
    struct Member;
    struct Room;
    struct Lobby;
    struct Place {  // where a link is
        Room* room = nullptr;
        int member = 0;
    };

    void Create(Link& link, const QJsonObject& wish);
    void Join(Link& link, const QJsonObject& wish);
    void Leave(Link& link, const QJsonObject& wish);
    void Set(Link& link, const QJsonObject& wish);
    void Kick(Link& link, const QJsonObject& wish);
    void Find(Link& link, const QJsonObject& wish);

    void ShowLobby(Link& link);
    void Admit(Link& link, Room& room);
    void Seat(Link& link, Room& room, Member& member);
    void Vacate(Room& room, int member, bool mayReturn);
    void Remove(Room& room, int member);
    void Expel(Room& room, int member, const char* why);
    void FindMaster(Room& room);
    void Tell(Room& room, const char* message, const QJsonObject& content);
    void Relist(const Room& room);
    void TellLobbies();
    Room* FindRoom(const Link& link, const QString& name) const;
    template <typename Fits>
    std::vector<Place> SeatsWhere(const Fits& fits) const;  // of the members that fit
    bool HasEnoughSeats(const QUuid& account) const;

    const Clock now_;
    Allowances guesses_{10, 1 / 30.0};  // of passwords
    // Bytes that a guest may tell: only masters send games. More fills the master's line until it is cut.
    Allowances calls_{8e6, 100e3};
    std::map<Link*, Place> links_;
    std::map<std::pair<QString, QString>, std::unique_ptr<Room>> rooms_;  // by name and version
    std::map<QString, Lobby> lobbies_;                                    // by version
    uint64_t lastRoom_ = 0;
};
