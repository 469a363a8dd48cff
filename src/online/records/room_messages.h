// What a client and the service's rooms say to each other (line_message.h). Of the game's own
// properties (room_properties.h) the service reads few.
#pragma once

#include <QJsonObject>
#include <QString>
#include <QUuid>

#include <cstdint>
#include <optional>
#include <vector>

class RecordType;

namespace RoomMessages {

inline constexpr int32_t kProtocol = 7;  // a new one for each change that older clients would misunderstand

// A client says

// Opens a room. From the master of a lobby it is another offer: all members stay, and tell anew whether they
// are ready and how far they have come.
struct Create {
    static const RecordType& record();
    int32_t protocol = 0;  // a client that speaks another is refused
    QString room;
    QString password;    // the lock of the password that others send (LockOf)
    int32_t most = 0;    // people
    QJsonObject listed;  // the properties that the list of rooms shows
    QJsonObject inside;  // and those for members alone
    int32_t device = 0;  // a player may change devices: each has a number
};

// Which of the room's battles is open at the client.
struct Play {
    static const RecordType& record();
    int32_t question = 0;  // the question's number
    int32_t battle = 0;    // 0 for none
    // The last call that the client has heard. Without one the client can't be told the rest, and waits for
    // the master's game.
    std::optional<uint32_t> heard;
};

// Also after a lost line: the member's seat has waited.
struct Join {
    static const RecordType& record();
    int32_t protocol = 0;
    QString room;
    QString password;  // hashed
    int32_t device = 0;
    bool byItself = false;  // the player hasn't asked for it, so he stays where he plays by now
    Play game;
};

struct Leave {
    static const RecordType& record();
    bool stay = false;  // the seat waits as after a lost line, but a minute at most
};

// Properties that are given change, and null takes one away. Any member may set the first of these, only the
// master the others.
struct Set {
    static const RecordType& record();
    std::optional<QJsonObject> me;
    std::optional<QJsonObject> room;  // with its scene the master opens the next battle
    std::optional<bool> open;         // others may come
    std::optional<int32_t> keep;  // seconds that a lost member's seat waits once his turn has come, or the
                                  // room when all have gone
    std::optional<int32_t> lead;  // the member who shall be the master
};

// Only the master; the member's account doesn't come back into this room.
struct Kick {
    static const RecordType& record();
    int32_t member = 0;
};

struct List {
    static const RecordType& record();
};

// and hears

struct ListedRoom {
    static const RecordType& record();
    QString name;
    QString host;  // the account's name
    int32_t people = 0, most = 0;
    bool isLocked = false;  // asks for a password
    // For the client's player alone: he has a seat there, or has led a nation in its war. He may enter while
    // the game runs, and needs no password. The properties tell also its war and its people, and since when
    // there is the room; `people` are those who are there, none while all seats wait.
    bool waits = false;
    QJsonObject properties;
};

// The whole list at first, perhaps in several messages, of which only the first has `all`; then what has
// changed, at most once a second.
struct RoomList {
    static const RecordType& record();
    int32_t people = 0;  // connected
    std::vector<ListedRoom> rooms;
    std::vector<QString> gone;
    bool all = false;
};

// The answer to `List`, after the whole list.
struct Whole {
    static const RecordType& record();
};

// The player wanted to host a war that friends have in that room: he may join them.
struct Friends {
    static const RecordType& record();
    QString room;
};

struct Member {
    static const RecordType& record();
    int32_t number = 0;  // in order of entry
    QString name;        // name and id are those of the account
    QUuid id;
    QJsonObject properties;
    bool here = false;
    bool silent = false;  // his device doesn't answer
    int32_t waits = 0;    // how many seconds his seat still waits while he isn't here
};

struct Joined {
    static const RecordType& record();
    int32_t protocol = 0;
    QString room;
    int32_t me = 0, master = 0;
    int32_t battle = 0;      // how many the room has opened
    bool isCurrent = false;  // as `Game` will say
    std::vector<Member> members;
    QJsonObject properties;
};

// All that the client's game has missed has been told; or none of it, since it can't be.
struct Game {
    static const RecordType& record();
    int32_t question = 0;
    bool isCurrent = false;
};

struct Wanted {
    static const RecordType& record();
    int32_t member = 0;  // who waits for the master's game
};

struct Refused {
    static const RecordType& record();
    QString why;  // the key of a text
};

struct Left {
    static const RecordType& record();
    QString why;  // as above; empty when the member wished it
};

struct Gone {
    static const RecordType& record();
    int32_t member = 0;
};

// What has changed. Once nobody has the battle any more, there or away, the room loses its scene, and is a
// lobby again.
struct Room {
    static const RecordType& record();
    QJsonObject properties;
    int32_t master = 0;
};

}  // namespace RoomMessages
