/*
 * Keeps which link sits in which room and turns what clients say into changes of those rooms.
 * Enter must register a link before Hear or HearBytes heeds it, and Lose forgets it; in between,
 * links_ holds its room and member number. Rooms live in rooms_ by name and version, so players of
 * different versions never meet or see each other's rooms. Changes aren't told at once: they
 * gather in lists_, one list for each version, and Tick sends them after it has ended the empty
 * rooms.
 */
#include "service/realtime/rooms.h"

#include "online/records/room_properties.h"

#include <algorithm>

namespace {

// Of all versions together, since rooms_ holds them all.
constexpr int kMostRooms = 5000;
constexpr qsizetype kMostName = 100;
constexpr qsizetype kMostNews = 200'000;  // bytes of the list of rooms in a message; one goes out each second
constexpr ptrdiff_t kMostSeats = 5;       // of one account, also those that wait for it while it is away

constexpr char kGone[] = "server.problems.game_not_found", kFull[] = "error-room full",
               kWrong[] = "error-invalid password", kInvalid[] = "server.problems.invalid_request",
               kTooMany[] = "server.problems.too_many_requests", kKicked[] = "info-kicked out",
               kOtherCalls[] = "error-other catalogues";

void Refuse(Link& link, const char* why) {
    link.Send(RoomMessages::Refused{.why = why});
}

}  // namespace

// What the links of one version are still to be told, and how many of them there are.
struct Rooms::RoomList {
    int people = 0;
    bool hasNewPeople = false;
    std::vector<QString> changed = {};              // rooms with changes to tell, the oldest first
    std::map<QString, std::set<QUuid>> ended = {};  // changed rooms that are gone, and their friends
    std::vector<QByteArray> whole = {};  // all open rooms, as messages for newcomers, until a tick has news

    void Note(const Room& room) {
        // A room that changes again before it is told keeps its place in the queue, so busy rooms
        // can't push it back.
        if (std::ranges::find(changed, room.name) == changed.end()) changed.push_back(room.name);
    }
    // Writes several messages, since clients take only short ones.
    std::vector<QByteArray> Write(const std::vector<RoomMessages::ListedRoom>& rooms, bool isAll) const {
        std::vector<QByteArray> messages;
        // Only the first message carries the mark for a whole list, since finish() starts the next
        // one without it. The later ones add to the first, so they must go out in this order.
        RoomMessages::RoomList next{.people = people, .all = isAll};
        qsizetype size = 0;
        const auto finish = [&] {
            messages.push_back(LineMessage::Write(next));
            next = {.people = people};
            size = 0;
        };
        for (const RoomMessages::ListedRoom& room : rooms) {
            next.rooms.push_back(room);
            // The size is checked after a room is added, so a message can pass the limit by one
            // room. With rooms of 90,000 bytes, the third brings it to 270,000 and ends the
            // message.
            if ((size += ToJson(room).size()) > kMostNews) finish();
        }
        // Runs even without rooms, so the result has at least one message, which tells the number
        // of people.
        finish();
        return messages;
    }
};

Rooms::Rooms(Clock now, qsizetype mostKept) : now_(std::move(now)), mostKept_(mostKept) {}
Rooms::~Rooms() = default;

void Rooms::Enter(Link& link) {
    links_[&link] = {};
    RoomList& list = lists_[link.version];
    ++list.people;
    // The texts that ShowList sends may be older than this newcomer and count one person too few.
    // This makes the next tick send the number again.
    list.hasNewPeople = true;
    ShowList(link);
}

void Rooms::ShowList(Link& link) {
    RoomList& list = lists_[link.version];
    std::vector<RoomMessages::ListedRoom> open, waiting;
    for (const auto& [key, room] : rooms_) {
        if (key.second != link.version) continue;
        // The open rooms are gathered only if no earlier newcomer has left their texts in
        // list.whole.
        if (list.whole.empty() && room->isOpen) open.push_back(room->show());
        if (room->seatOf(link.account) || room->isOpenTo(link.account))
            waiting.push_back(room->showToFriends());
    }
    // Write returns at least one message, so this is filled even when no room is open, and isn't
    // built again for each newcomer.
    if (list.whole.empty()) list.whole = list.Write(open, true);
    // What has changed since these texts were written comes with the next tick.
    for (const QByteArray& text : list.whole) link.SendText(text);
    if (waiting.empty()) return;
    // Sent after the list for all, which a client would otherwise take as replacing these. They
    // include rooms that are closed to strangers.
    for (const QByteArray& text : list.Write(waiting, false)) link.SendText(text);
}

// Shows the rooms of strangers where somebody sits whom the lobby awaits.
void Rooms::ShowAwaited(Link& link, const Room& lobby) {
    std::vector<RoomMessages::ListedRoom> found;
    const auto isAwaited = [&lobby](const auto& member) { return lobby.isOpenTo(member.second.account); };
    for (const auto& [key, room] : rooms_) {
        if (key.second != link.version || !room->isOpen) continue;
        const bool isHis = room->seatOf(link.account) || room->isOpenTo(link.account);
        if (!isHis && std::ranges::any_of(room->members, isAwaited)) found.push_back(room->show());
    }
    if (found.empty()) return;
    for (const QByteArray& text : lists_[link.version].Write(found, false)) link.SendText(text);
}

void Rooms::Lose(Link& link) {
    const auto found = links_.find(&link);
    if (found == links_.end()) return;
    // A copy, since the entry is erased before the seat is vacated.
    const Place place = found->second;
    links_.erase(found);
    if (place.room) Vacate(place, place.room->keep);
    RoomList& list = lists_[link.version];
    --list.people;
    list.hasNewPeople = true;
}

void Rooms::Hear(Link& link, const QByteArray& json) {
    if (!links_.contains(&link)) return;
    const LineMessage message(json);
    const auto answers = [&]<typename Wish>(void (Rooms::*answer)(Link&, const Wish&)) {
        const auto wish = message.as<Wish>();
        if (wish) (this->*answer)(link, *wish);
        return wish.has_value();
    };
    // The kinds are tried in turn and the first that fits ends the search, so one message calls at
    // most one handler. A handler that refuses still counts as an answer, and the client gets one
    // refusal, not two.
    const bool isSound = answers(&Rooms::Create) || answers(&Rooms::Join) || answers(&Rooms::Play) ||
                         answers(&Rooms::Leave) || answers(&Rooms::Set) || answers(&Rooms::Kick) ||
                         answers(&Rooms::List);
    if (!isSound) Refuse(link, kInvalid);
}

void Rooms::HearBytes(Link& link, const QByteArray& bytes) {
    const auto place = links_.find(&link);
    if (place == links_.end() || !place->second.room || bytes.size() < SentTo::kSize) return;
    Room& room = *place->second.room;
    room.HandOn(room.members.at(place->second.member), bytes);
}

Room* Rooms::FindRoom(const Link& link, const QString& name) const {
    const auto found = rooms_.find({name, link.version});
    return found == rooms_.end() ? nullptr : found->second.get();
}

// The room in which friends of this player already host the war that he wants to host, or null. His
// program enters it instead of a new one: otherwise they would wait for each other in two rooms.
Room* Rooms::FindRoomOfFriends(const Link& link, const QJsonObject& offer) const {
    // More people win, then the higher number, which is the newer room. Of room 7 with two people,
    // room 9 with two and room 12 with one, room 9 is chosen. Numbers are never used twice, so
    // there is no tie.
    const auto rank = [](const Room& room) { return std::pair(room.peopleHere(), room.number); };
    const int war = offer[RoomProperties::WAR].toInt();
    Room* best = nullptr;
    for (const auto& [key, room] : rooms_) {
        if (!room->isOfWar(war) || key.second != link.version) continue;
        const bool isFriend = room->isOpenTo(link.account) ||
                              (!room->kicked.contains(link.account) && room->isContinuedBy(offer));
        if (isFriend && (!best || rank(*room) > rank(*best))) best = room.get();
    }
    return best;
}

void Rooms::Create(Link& link, const RoomMessages::Create& wish) {
    const auto [own, me] = links_[&link];
    // Two cases are allowed: the master of a lobby changes his offer, or a player without a room
    // makes a new one under a free name.
    const bool isHost = own && !own->isPlaying && own->master == me;
    const bool isNew = !own && !wish.room.isEmpty() && wish.room.size() <= kMostName &&
                       !FindRoom(link, wish.room) && rooms_.size() < kMostRooms;
    if (!(isHost || isNew) || !Room::IsOffer(wish)) return Refuse(link, kInvalid);
    if (!own && HasEnoughSeats(link.account)) return Refuse(link, kTooMany);
    Room* const others = FindRoomOfFriends(link, wish.inside);
    // If his own room ranks best he stays there and goes on below. Otherwise nothing is made or
    // changed for him but his place among the friends of the other room, whose name he is told.
    if (others && others != own) {
        if (!others->isOpenTo(link.account)) others->AddFriend(link, wish.inside);
        return link.Send(RoomMessages::Friends{.room = others->name});
    }
    if (own) return own->Offer(wish);
    link.device = wish.device;
    auto& room = rooms_[{wish.room, link.version}];
    // The first room gets number 1, so 0 is free to mean no room in FindRoomOf.
    room = std::make_unique<Room>(++lastRoom_, link, wish, now_, calls_);
    links_[&link] = {.room = room.get(), .member = room->Admit(link, {})};
    // An older program doesn't show why the service refuses to make a room. So its player gets the room, and
    // is sent out at once with the reason, which the program shows.
    if (wish.protocol != RoomMessages::kProtocol) Expel(links_[&link], kOtherCalls);
}

void Rooms::Join(Link& link, const RoomMessages::Join& wish) {
    const Place former = links_[&link];
    Room* const room = FindRoom(link, wish.room);
    if (former.room && (former.room == room || former.room->isPlaying)) return Refuse(link, kInvalid);
    if (!room) return Refuse(link, kGone);
    const bool speaksAlike = wish.protocol == RoomMessages::kProtocol && room->formOfCalls == link.calls;
    if (!speaksAlike) return Refuse(link, kOtherCalls);
    link.device = wish.device;
    // Whoever has a seat already returns to it without a password, and without the checks for a
    // full room or too many seats, since he takes no new one.
    if (Room::Member* const member = room->seatOf(link.account)) {
        const bool isAnothers = member->link && member->link->device != link.device;
        if (isAnothers && wish.byItself) return link.Close();  // the player sits at the other device by now
        if (member->link) {
            // The old link loses its place first. When its line ends later, Lose finds no room
            // there and leaves the seat to the new link.
            links_[member->link] = {};
            room->HangUp(*member);
        }
        if (former.room) Vacate(former, 0);
        links_[&link] = {.room = room, .member = member->number};
        return room->Seat(*member, link, wish.game);
    }
    if (room->kicked.contains(link.account)) return Refuse(link, kKicked);
    const bool isFriend = room->isOpenTo(link.account);
    // A closed room gives strangers the same answer as one that doesn't exist.
    if (!room->isOpen && !isFriend) return Refuse(link, kGone);
    if (room->hasPassword() && !isFriend) {
        // Paid before the password is compared, so right guesses cost as much as wrong ones. The
        // allowance belongs to the account and covers all rooms together.
        if (!guesses_.Spend(link.account, 1, now_())) return Refuse(link, kTooMany);
        if (!room->IsPassword(wish.password)) return Refuse(link, kWrong);
    }
    if (int(room->members.size()) >= (isFriend ? Room::kMostPeople : room->most)) return Refuse(link, kFull);
    // Whoever comes from another lobby gives up that seat for this one, so his number of seats
    // doesn't grow.
    if (!former.room && HasEnoughSeats(link.account)) return Refuse(link, kTooMany);
    // Only now, after the last refusal, so that a player who is turned away keeps his former seat.
    if (former.room) Vacate(former, 0);
    links_[&link] = {.room = room, .member = room->Admit(link, wish.game)};
}

void Rooms::Play(Link& link, const RoomMessages::Play& wish) {
    const auto [room, me] = links_[&link];
    if (room) room->Play(room->members.at(me), wish);
}

void Rooms::Leave(Link& link, const RoomMessages::Leave& wish) {
    const Place place = std::exchange(links_[&link], {});
    if (!place.room) return;
    // A player who wants to come back has his seat kept no longer than the room keeps any.
    // Otherwise it is given up at once.
    Vacate(place, wish.stay ? std::min(place.room->keep, Room::kKeepForLeft) : 0);
    link.Send(RoomMessages::Left{});
    // In a game or in company he missed news of other rooms, so he gets the list afresh.
    ShowList(link);
}

void Rooms::Set(Link& link, const RoomMessages::Set& wish) {
    const auto [room, me] = links_[&link];
    if (!room) return;
    if (wish.me) room->ChangeMember(room->members.at(me), *wish.me);
    // Each member may change what concerns himself, but only the master what concerns the room.
    if (me == room->master) room->Set(wish);
}

void Rooms::Kick(Link& link, const RoomMessages::Kick& wish) {
    const auto [room, me] = links_[&link];
    if (!room || me != room->master || wish.member == me || !room->members.contains(wish.member)) return;
    // Noted before Expel, which removes the member. It is the account that is barred, so another
    // device doesn't help.
    room->kicked.insert(room->members.at(wish.member).account);
    Expel({.room = room, .member = wish.member}, kKicked);
}

void Rooms::List(Link& link, const RoomMessages::List&) {
    link.Send(RoomMessages::Whole{});
}

// May destroy the room, so callers must not use place.room afterwards.
void Rooms::Vacate(const Place& place, int seconds) {
    place.room->Vacate(place.member, seconds);
    EndIfEmpty(*place.room);
}

void Rooms::EndIfEmpty(Room& room) {
    if (!room.members.empty()) return;
    RoomList& list = lists_[room.version];
    list.Note(room);
    // The friends are saved before the room is erased, since TellNews has no room left to ask for
    // them.
    list.ended[room.name] = room.friends();
    rooms_.erase({room.name, room.version});
}

void Rooms::Expel(const Place& place, const char* why) {
    // Read before the seat is vacated, as the member may be gone then. It is null for a player who
    // is away: he loses the seat, but nobody can be told.
    Link* const expelled = place.room->members.at(place.member).link;
    Vacate(place, 0);
    if (!expelled) return;
    // The given place can be this very entry, as when Create calls, so it isn't read any more from
    // here on.
    links_[expelled] = {};
    expelled->Send(RoomMessages::Left{.why = why});
    ShowList(*expelled);
}

void Rooms::Ban(const std::set<QUuid>& accounts) {
    // Gathered first, because Expel removes members and may erase rooms, which would break the
    // loops over them.
    std::vector<Place> seats;
    for (const auto& [key, room] : rooms_) {
        for (const auto& [number, member] : room->members) {
            if (accounts.contains(member.account)) seats.push_back({.room = room.get(), .member = number});
        }
    }
    for (const Place& seat : seats) Expel(seat, "server.problems.user_banned");
}

bool Rooms::HasEnoughSeats(const QUuid& account) const {
    const auto isThere = [&](const auto& entry) { return entry.second->seatOf(account) != nullptr; };
    // Counts rooms of all versions. With four seats a fifth is allowed; with five the next is
    // refused.
    return std::ranges::count_if(rooms_, isThere) >= kMostSeats;
}

void Rooms::Tick() {
    guesses_.ForgetUntouched(now_());
    calls_.ForgetUntouched(now_());
    for (auto next = rooms_.begin(); next != rooms_.end();) {
        // Moves on before EndIfEmpty may erase this room, which would leave the iterator invalid.
        Room& room = *(next++)->second;
        room.Tick();
        EndIfEmpty(room);
    }
    ForgetCalls();
    TellNews();
}

// Halves the longest lists of calls until all have room. A member who has missed a forgotten call gets
// the whole game.
void Rooms::ForgetCalls() {
    // The first value of kept only lets the loop begin, so each list is cut to kMostKept at least
    // once. Say the limits are 80 for a room and 100 for all, and two rooms hold 80 and 30: the
    // first pass counts 110, the second cuts to 40 and counts 70, and the shorter list stays
    // whole.
    for (qsizetype most = Room::kMostKept, kept = most + mostKept_; kept > mostKept_; most /= 2) {
        kept = 0;
        for (const auto& [key, room] : rooms_) {
            room->calls.Forget(most);
            kept += room->calls.cost();
        }
    }
}

void Rooms::TellNews() {
    for (const auto& [key, room] : rooms_) {
        if (std::exchange(room->hasNews, false)) lists_[room->version].Note(*room);
    }
    std::map<QString, QByteArray> news;
    std::map<std::pair<QString, QUuid>, RoomMessages::RoomList> ofFriends;
    for (auto& [version, list] : lists_) {
        RoomMessages::RoomList changes{.people = list.people};
        auto next = list.changed.begin();
        // At least one room is told however large it is. What doesn't fit stays in the queue for
        // the next tick.
        for (qsizetype size = 0; next != list.changed.end() && size < kMostNews; ++next) {
            // Looked up now, not when the change was noted, so several changes since the last tick
            // are told as one, in their latest state.
            const auto found = rooms_.find({*next, version});
            const Room* const room = found == rooms_.end() ? nullptr : found->second.get();
            // A room that has closed counts as gone for strangers, while its friends below still
            // see it.
            room && room->isOpen ? changes.rooms.push_back(room->show()) : changes.gone.push_back(*next);
            const auto shown = room ? room->showToFriends() : RoomMessages::ListedRoom();
            size += ToJson(shown).size();
            for (const QUuid& account : room ? room->friends() : list.ended[*next]) {
                RoomMessages::RoomList& his = ofFriends[{version, account}];
                his.people = list.people;
                room ? his.rooms.push_back(shown) : his.gone.push_back(*next);
            }
            list.ended.erase(*next);
        }
        list.changed.erase(list.changed.begin(), next);
        const bool hasNewPeople = std::exchange(list.hasNewPeople, false);
        if (!hasNewPeople && changes.rooms.empty() && changes.gone.empty()) continue;
        // The texts for newcomers are out of date now; the next ShowList writes them anew.
        list.whole.clear();
        news[version] = LineMessage::Write(changes);
    }
    for (const auto& [link, place] : links_) {
        const QByteArray& text = news[link->version];
        // Versions without news have an empty text here. Players in a game hear nothing, and get
        // the whole list when they leave.
        if (text.isEmpty() || (place.room && place.room->isPlaying)) continue;
        // Whoever sits alone in a lobby hears of all rooms, since a friend whom he awaits may host another.
        // While he has company, he hears only of friends who may wait for him elsewhere.
        const bool isAlone = place.room && place.room->members.size() == 1;
        // The mark is cleared as it is read, so this catching up happens once each time his
        // company has left.
        if (isAlone && std::exchange(place.room->hadCompany, false)) ShowAwaited(*link, *place.room);
        if (!place.room || isAlone) link->SendText(text);
        const auto own = ofFriends.find({link->version, link->account});
        if (own == ofFriends.end()) continue;
        const RoomMessages::RoomList& his = own->second;
        const auto isElsewhere = [&place](const auto& room) { return room.name != place.room->name; };
        // Changes of the room he sits in aren't news to him, so they alone cause no message.
        // Without a room the first test decides, and isElsewhere never reads the null pointer.
        if (!place.room || !his.gone.empty() || std::ranges::any_of(his.rooms, isElsewhere)) link->Send(his);
    }
    // Changes still queued go too: nobody is there to hear them, and a newcomer gets the whole
    // list.
    std::erase_if(lists_, [](const auto& list) { return list.second.people == 0; });
}

uint64_t Rooms::FindRoomOf(const Link& link, const QString& name) const {
    Room* room = FindRoom(link, name);
    return room && room->seatOf(link.account) ? room->number : 0;
}

bool Rooms::IsAwaited(Link& link) const {
    const auto place = links_.find(&link);
    // Counts seats, so a member who is away but has his seat kept counts as well. The ticks of the
    // web sockets use this to ask a silent client after 3 seconds instead of 15.
    return place != links_.end() && place->second.room && place->second.room->members.size() > 1;
}
