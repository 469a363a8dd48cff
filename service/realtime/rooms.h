// Rooms, where people play at the same time. The service keeps who is in them, hands messages on in one order
// for all, and reads nothing of the game.
//
// It also keeps the latest calls of a room's battle. A game that has heard them up to some number is told the
// rest before anything new, wherever it comes from: a line that is back, or a peer who has sent it whole.
//
// A client says (JSON, named as in Link::Write):
//   create {room, password, most, listed, inside, device}
//                          the properties that the lobby shows, and those for members alone. A player may
//                          change devices: each has a number
//   join {room, password, device, byItself, battle, heard}
//                          after a lost line too: the seat has waited. `byItself`: nobody has asked for it,
//                          so he stays where he plays by now. The last two as in `play`
//   play {battle, heard}   which of the room's battles his game is part of, and the last call that it has
//                          heard. Without them he has none, and waits for the master's
//   leave {stay}           `stay`: the seat waits as after a lost line
//   set {me, room, open, keep}
//                          its own properties; the master also the room's, whether others may come, and how
//                          many seconds a lost member's seat waits. With its scene he opens the next battle
//   kick {member}          only the master; his account doesn't come back into this room
//   find {room}            which isn't listed while its game runs
//   bytes: [to][anything]  `to` is a member, kOthers or kAll
// and hears:
//   lobby {people, rooms, gone, all}
//                          the whole list at first, perhaps in several messages, of which only the first has
//                          `all`; then what has changed, at most once a second. Those where
//                          a seat waits for him are in his own list too, with `waits`. A room is
//                          {room, host, people, most, locked, listed}
//   joined {me, master, battle, taken, elsewhere, leader, members, properties}
//                          a member is {number, name, id, properties, here, hasGame}. Of the calls that he
//                          has missed so many were `taken` from this device: those that it told after them
//                          the line has swallowed. Others he has told `elsewhere`, at another device.
//                          `leader` was the master when the last was told
//   bytes, member {...}    all that his game has missed, then that he has the room's: also after `play`
//   found {room, played}   whether people are there, and he wasn't sent out
//   refused {why}, left {why}
//                          the key of a text
//   member {...}, gone {member}, room {properties, master}
//   bytes: [from][number][marks][account][anything]
//                          the number is that of the battle's last call: so is what all are told who have its
//                          game. Marks: 1 from the master, 2 a call
// Members and `to` are 16 bits, the number 32, high byte first; the marks 8, the account 128.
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
    static constexpr qsizetype kFront = 23;  // bytes before what somebody says

    using Clock = std::function<qint64()>;                      // milliseconds
    explicit Rooms(Clock now, qsizetype mostKept = 256 << 20);  // bytes of calls, of all rooms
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
    struct Call;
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
    void Play(Link& link, const QJsonObject& wish);

    void ShowLobby(Link& link);
    void Admit(Link& link, Room& room, const QJsonObject& wish);
    void Seat(Link& link, Room& room, Member& member, const QJsonObject& wish);
    static std::vector<Call> ListMissed(Room& room, Member& member, const QJsonObject& game);
    void Vacate(Room& room, int member, bool mayReturn);
    void Remove(Room& room, int member);
    void Expel(Room& room, int member, const char* why);
    void FindMaster(Room& room);
    void Tell(Room& room, const char* message, const QJsonObject& content);
    void Relist(const Room& room);
    void ForgetCalls();
    void TellLobbies();
    Room* FindRoom(const Link& link, const QString& name) const;
    template <typename Fits>
    std::vector<Place> SeatsWhere(const Fits& fits) const;  // of the members that fit
    bool HasEnoughSeats(const QUuid& account) const;

    const Clock now_;
    const qsizetype mostKept_;
    Allowances guesses_{10, 1 / 30.0};  // of passwords
    // Bytes that a guest may tell: only masters send games. More fills the master's line until it is cut.
    Allowances calls_{8e6, 100e3};
    std::map<Link*, Place> links_;
    std::map<std::pair<QString, QString>, std::unique_ptr<Room>> rooms_;  // by name and version
    std::map<QString, Lobby> lobbies_;                                    // by version
    uint64_t lastRoom_ = 0;
};
