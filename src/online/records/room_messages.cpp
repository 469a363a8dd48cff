/*
 * Ties the fields of each room message to the keys they have in JSON. LineMessage puts a record's
 * stored name around the content and compares it when reading, while the JSON code walks the field
 * list. Each description is a local static, built at the first call and shared by all later ones.
 * The quoted names are what the other side reads: a C++ member can be renamed freely, a quoted
 * name only on both sides.
 */
#include "online/records/room_messages.h"

#include "core/persistence/record.h"

namespace RoomMessages {

// `listed` and `inside` are free objects, so their own keys aren't checked here; they go through
// the JSON code as they are.
const RecordType& Create::record() {
    static const RecordType type = RecordType::of<Create>(
        "create", RecordType::Structure,
        {Field("protocol", &Create::protocol), Field("room", &Create::room),
         Field("password", &Create::password), Field("most", &Create::most), Field("listed", &Create::listed),
         Field("inside", &Create::inside), Field("device", &Create::device)});
    return type;
}

// This record is a message of its own and also the `game` within Join. There it stands without the
// name "play", since only LineMessage writes names. An empty `heard` is written as null, which
// differs from 0, a number like any other.
const RecordType& Play::record() {
    static const RecordType type = RecordType::of<Play>(
        "play", RecordType::Structure,
        {Field("question", &Play::question), Field("battle", &Play::battle), Field("heard", &Play::heard)});
    return type;
}

// `game` holds a whole Play, so a change to the fields of Play changes this message too.
const RecordType& Join::record() {
    static const RecordType type = RecordType::of<Join>(
        "join", RecordType::Structure,
        {Field("protocol", &Join::protocol), Field("room", &Join::room), Field("password", &Join::password),
         Field("device", &Join::device), Field("byItself", &Join::byItself), Field("game", &Join::game)});
    return type;
}

const RecordType& Leave::record() {
    static const RecordType type =
        RecordType::of<Leave>("leave", RecordType::Structure, {Field("stay", &Leave::stay)});
    return type;
}

// All five are optional, and that is how a change of one thing leaves the others alone: with only
// `open` given, the rest go out as null and are read back as not given. Here `room` is an object
// of properties, while in Create and Join it is the room's name.
const RecordType& Set::record() {
    static const RecordType type =
        RecordType::of<Set>("set", RecordType::Structure,
                            {Field("me", &Set::me), Field("room", &Set::room), Field("open", &Set::open),
                             Field("keep", &Set::keep), Field("lead", &Set::lead)});
    return type;
}

// Has the same content as Wanted and Gone, a single `member`. Only the name around it tells the
// three apart.
const RecordType& Kick::record() {
    static const RecordType type =
        RecordType::of<Kick>("kick", RecordType::Structure, {Field("member", &Kick::member)});
    return type;
}

// Without fields the name says it all: {"list":{}}.
const RecordType& List::record() {
    static const RecordType type = RecordType::of<List>("list", RecordType::Structure, {});
    return type;
}

// Three keys differ from the members: `name` goes as "room", `isLocked` as "locked" and
// `properties` as "listed". This record is an entry of RoomList, so its own name "listedRoom"
// doesn't appear there.
const RecordType& ListedRoom::record() {
    static const RecordType type = RecordType::of<ListedRoom>(
        "listedRoom", RecordType::Structure,
        {Field("room", &ListedRoom::name), Field("host", &ListedRoom::host),
         Field("people", &ListedRoom::people), Field("most", &ListedRoom::most),
         Field("locked", &ListedRoom::isLocked), Field("waits", &ListedRoom::waits),
         Field("listed", &ListedRoom::properties)});
    return type;
}

// The message is called "lobby", not after the type. Its `gone` is a list of texts and has nothing
// to do with the message "gone" below.
const RecordType& RoomList::record() {
    static const RecordType type =
        RecordType::of<RoomList>("lobby", RecordType::Structure,
                                 {Field("people", &RoomList::people), Field("rooms", &RoomList::rooms),
                                  Field("gone", &RoomList::gone), Field("all", &RoomList::all)});
    return type;
}

const RecordType& Whole::record() {
    static const RecordType type = RecordType::of<Whole>("whole", RecordType::Structure, {});
    return type;
}

const RecordType& Friends::record() {
    static const RecordType type =
        RecordType::of<Friends>("friends", RecordType::Structure, {Field("room", &Friends::room)});
    return type;
}

// Written within the list in Joined, again without its name.
const RecordType& Member::record() {
    static const RecordType type = RecordType::of<Member>(
        "member", RecordType::Structure,
        {Field("number", &Member::number), Field("name", &Member::name), Field("id", &Member::id),
         Field("properties", &Member::properties), Field("here", &Member::here),
         Field("silent", &Member::silent), Field("waits", &Member::waits)});
    return type;
}

// Brings the members and properties together in one message. A key that the text lacks leaves the
// default of its member, such as 0 for `master`.
const RecordType& Joined::record() {
    static const RecordType type = RecordType::of<Joined>(
        "joined", RecordType::Structure,
        {Field("protocol", &Joined::protocol), Field("room", &Joined::room), Field("me", &Joined::me),
         Field("master", &Joined::master), Field("battle", &Joined::battle),
         Field("isCurrent", &Joined::isCurrent), Field("members", &Joined::members),
         Field("properties", &Joined::properties)});
    return type;
}

// Its `isCurrent` has the same key and meaning as the one in Joined.
const RecordType& Game::record() {
    static const RecordType type =
        RecordType::of<Game>("game", RecordType::Structure,
                             {Field("question", &Game::question), Field("isCurrent", &Game::isCurrent)});
    return type;
}

const RecordType& Wanted::record() {
    static const RecordType type =
        RecordType::of<Wanted>("wanted", RecordType::Structure, {Field("member", &Wanted::member)});
    return type;
}

// Differs from Left by its name alone; both carry only `why`.
const RecordType& Refused::record() {
    static const RecordType type =
        RecordType::of<Refused>("refused", RecordType::Structure, {Field("why", &Refused::why)});
    return type;
}

const RecordType& Left::record() {
    static const RecordType type =
        RecordType::of<Left>("left", RecordType::Structure, {Field("why", &Left::why)});
    return type;
}

const RecordType& Gone::record() {
    static const RecordType type =
        RecordType::of<Gone>("gone", RecordType::Structure, {Field("member", &Gone::member)});
    return type;
}

// The message "room" carries properties and the master's number, whereas the key "room" in Create,
// Join and Friends is a text.
const RecordType& Room::record() {
    static const RecordType type =
        RecordType::of<Room>("room", RecordType::Structure,
                             {Field("properties", &Room::properties), Field("master", &Room::master)});
    return type;
}

}  // namespace RoomMessages
