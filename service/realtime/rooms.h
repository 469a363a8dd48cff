// Rooms, where people play at the same time. The service keeps who is in them, hands messages on in one order
// for all, and reads nothing of the game.
//
// It also keeps the latest calls of a room's battle. A game that has heard them up to some number is told the
// rest before anything new, wherever it comes from: a line that is back, or a peer who has sent it whole.
//
// A client says (JSON, named as in Link::Write):
//   create {protocol, room, password, most, listed, inside, device}
//                          the properties that the lobby shows, and those for members alone. A player may
//                          change devices: each has a number. Who speaks another protocol is refused. From
//                          the master of a lobby: all who sit there stay, and he offers them this. Whether
//                          they are ready, and how far they have come, they tell anew
//   join {protocol, room, password, device, byItself, question, battle, heard}
//                          after a lost line too: the seat has waited. `byItself`: nobody has asked for it,
//                          so he stays where he plays by now. The last three as in `play`
//   play {question, battle, heard}
//                          which of the room's battles is open there, and the last call that it has heard.
//                          Without `heard` it can't be told the rest, and waits for the master's game
//   leave {stay}           `stay`: the seat waits as after a lost line, but a minute at most
//   set {me, room, open, keep, lead}
//                          its own properties; the master also the room's, whether others may come, how many
//                          seconds a lost member's seat waits once his turn has come, or the room when all
//                          have gone, and which member shall be the master. With the room's scene he opens
//                          the next battle
//   kick {member}          only the master; his account doesn't come back into this room
//   list {}                `whole` comes behind all of it
//   bytes                  for whoever SentTo names (online/records/room_bytes.h)
// and hears:
//   lobby {people, rooms, gone, all}
//                          the whole list at first, perhaps in several messages, of which only the first has
//                          `all`; then what has changed, at most once a second. A room is {room, host,
//                          people, most, locked, listed}. Those where a seat waits for him, or in whose war
//                          he has led a nation, come once more, for him alone, with `waits`: he may enter
//                          while the game runs, and needs no password. There he also reads its war and its
//                          people, since when there is the room, and how many are there: none while all seats
//                          wait
//   whole {}
//   friends {room}         he wanted to host a war that friends have there: he may join them
//   joined {protocol, room, me, master, battle, isCurrent, members, properties}
//                          a member is {number, name, id, properties, here, silent, waits}: whether his
//                          device doesn't answer, and how many seconds his seat still waits. `isCurrent` as
//                          `game` will say
//   bytes, game {question, isCurrent}
//                          all that his game has missed; or none of it, since it can't be told
//   wanted {member}        he waits for the master's game
//   refused {why}, left {why}
//                          the key of a text
//   member {...}, gone {member}, room {properties, master}
//                          once nobody has the battle any more, there or away, the room loses its scene, and
//                          is a lobby again
//   bytes                  with who has said them (SentFrom)
#pragma once

#include "service/realtime/allowances.h"
#include "service/realtime/link.h"

#include <functional>
#include <map>
#include <set>
#include <vector>

class Rooms {
  public:
    static constexpr int kMostPeople = 16;

    using Clock = std::function<qint64()>;                    // milliseconds
    explicit Rooms(Clock now, qsizetype mostKept = 1 << 30);  // bytes of calls, of all rooms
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
    bool IsAwaited(Link& link) const;  // others sit in a room with him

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
    void AddFriend(Room& room, const Link& link, const QJsonValue& offered);
    void OfferAnew(Room& room, const QJsonObject& wish);
    void Join(Link& link, const QJsonObject& wish);
    void Leave(Link& link, const QJsonObject& wish);
    void Set(Link& link, const QJsonObject& wish);
    void Kick(Link& link, const QJsonObject& wish);
    void List(Link& link, const QJsonObject&);
    void Play(Link& link, const QJsonObject& wish);

    void ShowLobby(Link& link);
    void Admit(Link& link, Room& room, const QJsonObject& wish);
    void Seat(Link& link, Room& room, Member& member, const QJsonObject& wish);
    void NoteGame(const Room& room, Member& member, const QJsonObject& game);
    void TellGame(Room& room, Member& member);
    void EndLostBattle(Room& room);
    void CountDown(Room& room);
    void Vacate(Room& room, int member, int keep);  // 0: he doesn't come back
    void Remove(Room& room, int member);
    void Expel(Room& room, int member, const char* why);
    void FindMaster(Room& room);
    void Tell(Room& room, const char* message, const QJsonObject& content);
    void Relist(const Room& room);
    void TellWhoIsAwaited(Room& room);
    void TellWhoIsSilent();
    void ForgetCalls();
    void TellLobbies();
    Room* FindRoom(const Link& link, const QString& name) const;
    Room* FindRoomOfFriends(const Link& link, const QJsonObject& offer) const;
    template <typename Fits>
    std::vector<Place> SeatsWhere(const Fits& fits) const;  // of the members that fit
    bool HasEnoughSeats(const QUuid& account) const;

    const Clock now_;
    const qsizetype mostKept_;
    Allowances guesses_{10, 1 / 30.0};  // of passwords
    // Bytes that a guest may tell, or anybody be told again: only masters send games. More fills the master's
    // line until it is cut.
    Allowances calls_{16e6, 100e3};
    std::map<Link*, Place> links_;
    std::map<std::pair<QString, QString>, std::unique_ptr<Room>> rooms_;  // by name and version
    std::map<QString, Lobby> lobbies_;                                    // by version
    uint64_t lastRoom_ = 0;
};
