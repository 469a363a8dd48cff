#include "service/realtime/rooms.h"

#include "base/random.h"
#include "core/persistence/how_far.h"
#include "online/records/room_bytes.h"
#include "online/records/room_properties.h"
#include "online/records/utc.h"
#include "service/store/passwords.h"

#include <QJsonArray>

#include <deque>
#include <numeric>

namespace {

constexpr int kMostRooms = 5000;
constexpr qsizetype kMostName = 100, kMostListed = 32'000, kMostInside = 64'000, kMostOwn = 4000;
constexpr qsizetype kMostNews = 200'000;  // bytes of the lobby in a message; one comes a second
constexpr int kMostKeep = 600;            // seconds
constexpr int kKeepForLeft = 60;          // for whoever has left by choice
constexpr qsizetype kMostProperties = 1000;
constexpr size_t kMostSeats = 5;          // of one account, those that wait for it too
constexpr qsizetype kMostKept = 8 << 20;  // bytes of a battle's calls: three rounds of the largest war

constexpr char kGone[] = "server.problems.game_not_found", kFull[] = "error-room full",
               kWrong[] = "error-invalid password", kInvalid[] = "server.problems.invalid_request",
               kTooMany[] = "server.problems.too_many_requests", kKicked[] = "info-kicked out",
               kOtherCalls[] = "error-other catalogues";

bool SpeaksAlike(const QJsonObject& wish) {
    return wish["protocol"].toInt() == RoomMessages::kProtocol;
}

qsizetype SizeOf(const QJsonObject& object) {
    return QJsonDocument(object).toJson(QJsonDocument::Compact).size();
}
bool Fits(const QJsonObject& properties, qsizetype most) {
    return properties.size() <= kMostProperties && SizeOf(properties) <= most;
}

}  // namespace

struct Rooms::Member {
    int number = 0;
    QUuid account;
    QString name;
    QJsonObject properties = {};
    Link* link = nullptr;  // none while he is away
    qint64 waits = 0;      // his seat, so many milliseconds more
    int arrival = 0;       // the later he sat down, the higher
    bool isSilent = false;
    // What is open there. Whoever has the room's game hears its calls, and may add to them.
    enum Game { None, Other, Current } game = Current;
    int question = 0;      // with which he has told so
    qsizetype missed = 0;  // of the battle's calls, before he is told them

    bool hasGame() const { return game == Current; }

    QJsonObject show() const {
        return {{"number", number},
                {"name", name},
                {"id", account.toString(QUuid::WithoutBraces)},
                {"properties", properties},
                {"here", link != nullptr},
                {"silent", isSilent},
                {"waits", link ? 0 : std::max<qint64>(0, waits) / 1000}};
    }
};

struct Rooms::Call {
    int member = 0, device = 0;
    QByteArray message;

    qsizetype cost() const { return message.size() + 100; }
    void Tell(const Member& to) const {
        QByteArray copy = message;
        if (member == to.number && device == to.link->device) SentFrom::MarkAsOwn(copy);
        to.link->SendBytes(copy);
    }
};

struct Rooms::Room {
    uint64_t number = 0;
    QString name, version, formOfCalls;
    QByteArray salt = SecureBytes(16);
    QString password;  // digest with the salt; empty without one
    int most = 0;
    bool isOpen = true;
    int keep = 0;
    qint64 waits = 0;    // so many milliseconds more, when all have gone
    qint64 counted = 0;  // when these and its members' were counted
    QJsonObject listed = {}, inside = {};
    std::map<int, Member> members = {};
    std::set<QUuid> kicked = {};  // accounts that stay out
    std::set<QUuid> people = {};  // of its war
    int lastMember = 0, lastArrival = 0, master = 0;
    int battle = 0;               // how many it has opened
    bool isPlaying = false;       // the last of them; else it is a lobby
    std::deque<Call> calls = {};  // of this one, the latest of them
    qsizetype callBytes = 0;
    uint32_t lastNumber = 0;  // of these
    int leader = 0;           // the master when the last was told

    QString digest(const QString& typed) const {
        return typed.trimmed().isEmpty() ? QString()
                                         : Digest(QString::fromLatin1(salt.toHex()) + typed.trimmed());
    }
    Member* seatOf(const QUuid& account) {
        for (auto& [number, member] : members) {
            if (member.account == account) return &member;
        }
        return nullptr;
    }
    // What its host offers to play.
    void Offer(const QJsonObject& wish) {
        password = digest(wish["password"].toString());
        most = std::clamp(wish["most"].toInt(), 2, kMostPeople);
        const QJsonValue since = inside[RoomProperties::SINCE];
        listed = wish["listed"].toObject();
        inside = wish["inside"].toObject();
        inside[RoomProperties::SINCE] = since;  // by one clock, whoever has made it
        NotePeople();
    }
    // Whoever has led a nation of its war may always enter: also late, or after his seat has waited in vain.
    bool isOpenTo(const QUuid& account) const {
        return people.contains(account) && !kicked.contains(account);
    }
    // He has joined the war on an evening that its host has missed: he has a later game, which somebody there
    // has played, too. Whoever was removed from it has none.
    bool hasJoinedSince(const QUuid& account, const QJsonObject& offer) const {
        const auto latest = [](const QJsonObject& game) {
            return HowFar::Read(game[RoomProperties::EVENINGS].toArray().last().toString());
        };
        const auto isKnown = [people = offer[RoomProperties::PEOPLE]](const auto& one) {
            return !people[one.second.account.toString(QUuid::WithoutBraces)].isUndefined();
        };
        return latest(offer) > latest(inside) && std::ranges::any_of(members, isKnown) &&
               !kicked.contains(account);
    }
    // It is the word of those who host it, so it reaches no more people than a room can hold.
    void NotePeople() {
        people.clear();
        for (const QString& id : inside[RoomProperties::PEOPLE].toObject().keys()) {
            if (people.size() < kMostPeople) people.insert(QUuid::fromString(id));
        }
    }
    std::set<QUuid> friends() const {  // who see it in their lists
        std::set<QUuid> all;
        for (const auto& [number, member] : members) all.insert(member.account);
        for (const QUuid& account : people) {
            if (isOpenTo(account)) all.insert(account);
        }
        return all;
    }
    void forgetCalls(qsizetype most) {  // the oldest
        while (callBytes > most) {
            callBytes -= calls.front().cost();
            calls.pop_front();
        }
    }
    QJsonObject properties() const {
        QJsonObject all = listed;
        Merge(all, inside);
        return all;
    }
    QJsonObject show() const {
        const auto host = members.find(master != 0 ? master : leader);  // all are away, perhaps
        return {{"room", name},
                {"host", host == members.end() ? QString() : host->second.name},
                {"people", int(members.size())},
                {"most", most},
                {"locked", !password.isEmpty()},
                {"listed", listed}};
    }
    QJsonObject showToFriends() const {
        QJsonObject known = listed, shown = show();
        for (const char* key : {RoomProperties::WAR, RoomProperties::SINCE, RoomProperties::PEOPLE})
            known[key] = inside[key];
        shown["listed"] = known;
        shown["waits"] = true;
        shown["people"] = peopleHere();
        return shown;
    }
    int peopleHere() const {  // a kept seat is nobody to play with
        return int(std::ranges::count_if(members, [](const auto& one) { return one.second.link; }));
    }
    // Nobody's time runs before his turn has come.
    bool isAwaited(const Member& member) const {
        const QString turn = inside[RoomProperties::TURN_OF].toString();
        return !isPlaying || turn.isEmpty() || QUuid::fromString(turn) == member.account;
    }
};

struct Rooms::Lobby {
    int people = 0;
    bool hasNewPeople = false;
    std::vector<QString> changed = {};   // rooms that it hasn't heard of, the oldest change first
    std::vector<QByteArray> whole = {};  // the list in messages, for whoever comes before the next tick

    QByteArray write(const QJsonArray& rooms, const QJsonArray& gone, bool isAll) const {
        return Link::Write(RoomMessages::LOBBY,
                           {{"people", people}, {"rooms", rooms}, {"gone", gone}, {"all", isAll}});
    }
    // In as many messages as clients take.
    std::vector<QByteArray> writeList(const QJsonArray& rooms, bool isAll) const {
        std::vector<QByteArray> messages;
        QJsonArray next;
        qsizetype size = 0;
        const auto finish = [&] {
            messages.push_back(write(std::exchange(next, {}), {}, isAll && messages.empty()));
            size = 0;
        };
        for (const QJsonValue& room : rooms) {
            next.append(room);
            if ((size += SizeOf(room["listed"].toObject())) > kMostNews) finish();
        }
        finish();
        return messages;
    }
};

Rooms::Rooms(Clock now, qsizetype mostKept) : now_(std::move(now)), mostKept_(mostKept) {}
Rooms::~Rooms() = default;

void Rooms::Enter(Link& link) {
    links_[&link] = {};
    Lobby& lobby = lobbies_[link.version];
    ++lobby.people;
    lobby.hasNewPeople = true;
    ShowLobby(link);
}

void Rooms::ShowLobby(Link& link) {
    Lobby& lobby = lobbies_[link.version];
    if (lobby.whole.empty()) {
        QJsonArray rooms;
        for (const auto& [key, room] : rooms_) {
            if (key.second == link.version && room->isOpen) rooms.append(room->show());
        }
        lobby.whole = lobby.writeList(rooms, true);
    }
    // What has changed since they were written comes with the next tick.
    for (const QByteArray& text : lobby.whole) link.SendText(text);

    QJsonArray waiting;
    for (const auto& [key, room] : rooms_) {
        if (key.second != link.version) continue;
        if (room->seatOf(link.account) || room->isOpenTo(link.account)) waiting.append(room->showToFriends());
    }
    if (waiting.isEmpty()) return;
    for (const QByteArray& text : lobby.writeList(waiting, false)) link.SendText(text);
}

void Rooms::Lose(Link& link) {
    const auto found = links_.find(&link);
    if (found == links_.end()) return;
    const Place place = found->second;
    links_.erase(found);
    if (place.room) Vacate(*place.room, place.member, place.room->keep);
    Lobby& lobby = lobbies_[link.version];
    --lobby.people;
    lobby.hasNewPeople = true;
}

void Rooms::Hear(Link& link, const QByteArray& json) {
    using Answer = void (Rooms::*)(Link&, const QJsonObject&);
    static const std::map<QString, Answer> answers = {
        {RoomMessages::CREATE, &Rooms::Create}, {RoomMessages::JOIN, &Rooms::Join},
        {RoomMessages::LEAVE, &Rooms::Leave},   {RoomMessages::SET, &Rooms::Set},
        {RoomMessages::KICK, &Rooms::Kick},     {RoomMessages::LIST, &Rooms::List},
        {RoomMessages::PLAY, &Rooms::Play}};
    const QJsonObject message = QJsonDocument::fromJson(json).object();
    const auto answer = answers.find(message.isEmpty() ? QString() : message.begin().key());
    if (!links_.contains(&link)) return;
    if (answer == answers.end()) {
        link.Send(RoomMessages::REFUSED, {{"why", kInvalid}});
    } else {
        (this->*answer->second)(link, message.begin()->toObject());
    }
}

void Rooms::HearBytes(Link& link, const QByteArray& bytes) {
    const auto place = links_.find(&link);
    if (place == links_.end() || !place->second.room || bytes.size() < SentTo::kSize) return;
    Room& room = *place->second.room;
    const int me = place->second.member;
    const uint16_t to = SentTo::Read(bytes);
    if (me != room.master && !calls_.Spend(link.account, double(bytes.size()), now_())) return link.Close();
    if (!room.members.at(me).hasGame()) return;                // he speaks of a battle that is over
    if (to == SentTo::kDecision && me != room.master) return;  // another decides by now

    const bool isAside = to == SentTo::kAside, isCall = SentTo::IsCall(to);
    const SentFrom from{.member = uint16_t(me),
                        .number = isCall ? ++room.lastNumber : 0,
                        .isMasters = me == room.master && !isAside,
                        .isAside = isAside,
                        .account = link.account};
    Call call{.member = me, .device = link.device, .message = from.Write()};
    const qsizetype said = bytes.size() - SentTo::kSize;
    call.message.reserve(SentFrom::kSize + said);  // else it takes up to twice as much
    call.message.append(bytes.constData() + SentTo::kSize, said);
    for (const auto& [number, member] : room.members) {
        const bool isMeant = isCall                   ? member.hasGame()
                             : to == SentTo::kLacking ? !member.hasGame()
                             : to == SentTo::kOthers  ? number != me
                                                      : number == to;
        if (isMeant && member.link) call.Tell(member);
    }
    if (!isCall) return;
    if (!isAside) room.leader = room.master;
    room.callBytes += call.cost();
    room.calls.push_back(std::move(call));
    room.forgetCalls(kMostKept);
}

Rooms::Room* Rooms::FindRoom(const Link& link, const QString& name) const {
    const auto found = rooms_.find({name, link.version});
    return found == rooms_.end() ? nullptr : found->second.get();
}

// They host the same war again. Each would sit alone in a room.
Rooms::Room* Rooms::FindRoomOfFriends(const Link& link, const QJsonObject& offer) const {
    const auto rank = [](const Room& room) { return std::pair(room.peopleHere(), room.number); };
    const QJsonValue war = offer[RoomProperties::WAR];
    Room* best = nullptr;
    for (const auto& [key, room] : rooms_) {
        const bool isSame = war.toInt() != 0 && room->inside[RoomProperties::WAR] == war;
        const bool isFriend = room->isOpenTo(link.account) || room->hasJoinedSince(link.account, offer);
        if (!isSame || key.second != link.version || !isFriend) continue;
        if (!best || rank(*room) > rank(*best)) best = room.get();
    }
    return best;
}

void Rooms::Create(Link& link, const QJsonObject& wish) {
    const QString name = wish["room"].toString();
    const auto [own, me] = links_[&link];
    const bool isHost = own && !own->isPlaying && own->master == me;
    const bool isNew = !own && !name.isEmpty() && name.size() <= kMostName && !FindRoom(link, name) &&
                       rooms_.size() < kMostRooms;
    const bool isSound = (isHost || isNew) && Fits(wish["listed"].toObject(), kMostListed) &&
                         Fits(wish["inside"].toObject(), kMostInside);
    const bool isGreedy = !own && HasEnoughSeats(link.account);
    if (!isSound || isGreedy) {
        link.Send(RoomMessages::REFUSED, {{"why", isSound ? kTooMany : kInvalid}});
        return;
    }
    Room* const others = FindRoomOfFriends(link, wish["inside"].toObject());
    if (others && others != own) {
        if (!others->isOpenTo(link.account)) AddFriend(*others, link, wish["inside"][RoomProperties::PEOPLE]);
        return link.Send(RoomMessages::FRIENDS, {{"room", others->name}});
    }
    if (own) return OfferAnew(*own, wish);
    auto made = std::make_unique<Room>();
    Room& room = *made;
    room.number = ++lastRoom_;
    room.name = name;
    room.version = link.version;
    room.formOfCalls = link.calls;
    room.inside[RoomProperties::SINCE] = UtcText(UtcNow());
    room.Offer(wish);
    link.device = wish["device"].toInt();
    rooms_[{name, link.version}] = std::move(made);
    Admit(link, room, wish);
    if (!SpeaksAlike(wish)) Expel(room, room.master, kOtherCalls);  // of a refusal they don't tell the reason
}

// Else nobody there would believe that he has played their war, and his game wouldn't count.
void Rooms::AddFriend(Room& room, const Link& link, const QJsonValue& offered) {
    const QString id = link.account.toString(QUuid::WithoutBraces);
    QJsonObject inside = room.inside, people = inside[RoomProperties::PEOPLE].toObject();
    people[id] = offered[id];
    inside[RoomProperties::PEOPLE] = people;
    if (!Fits(inside, kMostInside)) return;
    room.inside = inside;
    room.NotePeople();
    const QJsonObject changes{{RoomProperties::PEOPLE, people}};
    Tell(room, RoomMessages::ROOM, {{"properties", changes}, {"master", room.master}});
}

// Whoever sits there stays, with the nation that he has chosen. What else he has told was of the game before.
void Rooms::OfferAnew(Room& room, const QJsonObject& wish) {
    for (auto& [number, member] : room.members) {
        for (const char* key : {RoomProperties::IS_READY, RoomProperties::REACHED})
            member.properties.remove(key);
        Tell(room, RoomMessages::MEMBER, member.show());
    }
    QJsonObject changes = room.properties();
    for (auto one = changes.begin(); one != changes.end(); ++one) *one = QJsonValue();
    room.Offer(wish);
    const QJsonObject offered = room.properties();
    for (auto one = offered.begin(); one != offered.end(); ++one) changes[one.key()] = *one;
    Tell(room, RoomMessages::ROOM, {{"properties", changes}, {"master", room.master}});
    Relist(room);
}

void Rooms::Join(Link& link, const QJsonObject& wish) {
    const auto refuse = [&link](const char* why) { link.Send(RoomMessages::REFUSED, {{"why", why}}); };
    Room* room = FindRoom(link, wish["room"].toString());
    if (links_[&link].room) return refuse(kInvalid);
    if (!room) return refuse(kGone);
    if (room->formOfCalls != link.calls || !SpeaksAlike(wish)) return refuse(kOtherCalls);
    link.device = wish["device"].toInt();
    if (Member* member = room->seatOf(link.account)) {
        const bool isAnothers = member->link && member->link->device != link.device;
        if (isAnothers && wish["byItself"].toBool()) return link.Close();  // he plays there
        if (Link* dead = std::exchange(member->link, nullptr)) {
            links_[dead].room = nullptr;
            dead->Close();
            if (room->keep > 0) Tell(*room, RoomMessages::MEMBER, member->show());  // he was away
        }
        return Seat(link, *room, *member, wish);
    }
    if (room->kicked.contains(link.account)) return refuse(kKicked);
    const bool isFriend = room->isOpenTo(link.account);
    if (!room->isOpen && !isFriend) return refuse(kGone);
    if (!room->password.isEmpty() && !isFriend) {
        if (!guesses_.Spend(link.account, 1, now_())) return refuse(kTooMany);
        if (room->digest(wish["password"].toString()) != room->password) return refuse(kWrong);
    }
    if (int(room->members.size()) >= (isFriend ? kMostPeople : room->most)) return refuse(kFull);
    if (HasEnoughSeats(link.account)) return refuse(kTooMany);
    Admit(link, *room, wish);
}

void Rooms::Admit(Link& link, Room& room, const QJsonObject& wish) {
    const int number = ++room.lastMember;
    room.members[number] = {.number = number, .account = link.account, .name = link.name};
    // A battle may be open there whose seat is lost: it can't be told what that has changed.
    Seat(link, room, room.members[number], {{"question", wish["question"]}, {"battle", wish["battle"]}});
}

void Rooms::Seat(Link& link, Room& room, Member& member, const QJsonObject& wish) {
    CountDown(room);
    if (room.peopleHere() == 0) {  // all have taken a break: whoever is back first waits for the others
        for (auto& [number, one] : room.members)
            one.waits = std::max(one.waits, std::min(room.keep, kKeepForLeft) * 1000LL);
    }
    links_[&link] = {.room = &room, .member = member.number};
    member.link = &link;
    member.arrival = ++room.lastArrival;
    NoteGame(room, member, wish);
    // Nobody leads a battle before he has heard what he has missed of it.
    const bool isBack = room.isPlaying && member.hasGame();
    if (isBack && room.master == member.number) room.master = 0;
    if (!isBack) FindMaster(room);
    QJsonArray members;
    for (const auto& [number, one] : room.members) {
        members.append(one.show());
        if (one.link && one.link != &link) one.link->Send(RoomMessages::MEMBER, member.show());
    }
    link.Send(RoomMessages::JOINED, {{"protocol", RoomMessages::kProtocol},
                                     {"room", room.name},
                                     {"me", member.number},
                                     {"master", room.master},
                                     {"battle", room.battle},
                                     {"isCurrent", isBack},
                                     {"members", members},
                                     {"properties", room.properties()}});
    TellGame(room, member);
    Relist(room);
}

// In the lobby all will begin with the same.
void Rooms::NoteGame(const Room& room, Member& member, const QJsonObject& game) {
    if (!room.isPlaying) return;
    member.question = game["question"].toInt();
    const int battle = game["battle"].toInt();
    const qint64 missed = room.lastNumber - std::max<qint64>(-1, game["heard"].toInteger(-1));
    const auto canPay = [&] {  // what is told again costs as much as what he tells
        const auto cost = [](double sum, const Call& call) { return sum + double(call.cost()); };
        const double all = std::accumulate(room.calls.end() - missed, room.calls.end(), 0.0, cost);
        return calls_.Spend(member.account, all, now_());
    };
    const bool isKept = missed >= 0 && missed <= std::ssize(room.calls);
    const bool isCurrent = battle == room.battle && isKept && canPay();
    member.game = isCurrent ? Member::Current : battle > 0 ? Member::Other : Member::None;
    member.missed = isCurrent ? missed : 0;
}

void Rooms::TellGame(Room& room, Member& member) {
    if (!room.isPlaying) return;
    for (auto call = room.calls.end() - std::exchange(member.missed, 0); call != room.calls.end(); ++call)
        call->Tell(member);
    FindMaster(room);
    member.link->Send(RoomMessages::GAME, {{"question", member.question}, {"isCurrent", member.hasGame()}});
    if (!member.hasGame()) Tell(room, RoomMessages::WANTED, {{"member", member.number}});
    EndLostBattle(room);
}

// Nobody has it any more, there or away: the room is a lobby again.
void Rooms::EndLostBattle(Room& room) {
    const auto hasNone = [](const auto& one) { return one.second.game == Member::None; };
    if (!room.isPlaying || !std::ranges::all_of(room.members, hasNone)) return;
    room.isPlaying = false;
    room.isOpen = true;
    room.forgetCalls(0);
    for (auto& [number, member] : room.members)
        member.game = Member::Current;  // all will begin with the same
    room.inside.remove(RoomProperties::SCENE);
    const QJsonObject changes{{RoomProperties::SCENE, QJsonValue()}};
    Tell(room, RoomMessages::ROOM, {{"properties", changes}, {"master", room.master}});
    Relist(room);
}

void Rooms::Play(Link& link, const QJsonObject& wish) {
    const Place& place = links_[&link];
    if (!place.room) return;
    Member& member = place.room->members.at(place.member);
    NoteGame(*place.room, member, wish);
    TellGame(*place.room, member);
}

// Before anybody comes or goes, and once a second. Nobody's time runs while nobody waits for him. If nobody
// who is there has the game, all wait for whoever may bring it back.
void Rooms::CountDown(Room& room) {
    const qint64 passed = now_() - std::exchange(room.counted, now_());
    const auto answers = [](const auto& one) { return one.second.link && !one.second.link->isSilent; };
    const auto canPlay = [](const auto& one) { return one.second.link && one.second.hasGame(); };
    const bool isAnybodyHere = std::ranges::any_of(room.members, answers), isEmpty = room.peopleHere() == 0;
    const bool goesOn = std::ranges::any_of(room.members, canPlay);
    room.waits = isEmpty ? room.waits - passed : room.keep * 1000LL;
    for (auto& [number, member] : room.members) {
        if (isAnybodyHere && (!goesOn || room.isAwaited(member))) member.waits -= passed;
        if (isEmpty && room.waits <= 0) member.waits = 0;
    }
}

void Rooms::Vacate(Room& room, int number, int keep) {
    CountDown(room);
    Member& member = room.members.at(number);
    member.link = nullptr;
    if (keep == 0) {
        Remove(room, number);
        return;
    }
    member.waits = keep * 1000LL;
    Tell(room, RoomMessages::MEMBER, member.show());
    Relist(room);
    FindMaster(room);
}

void Rooms::Remove(Room& room, int number) {
    room.members.erase(number);
    Relist(room);
    if (room.members.empty()) {
        rooms_.erase({room.name, room.version});
        return;
    }
    Tell(room, RoomMessages::GONE, {{"member", number}});
    FindMaster(room);
    EndLostBattle(room);
}

// Somebody who has the game: best of all who led when the last call was told, so that what he has done since
// isn't done twice, else who leads now, or one of the war's people, since a stranger could keep it from them.
void Rooms::FindMaster(Room& room) {
    const auto rank = [&room](const auto& entry) {
        const Member& member = entry.second;
        return std::tuple(!member.link, -member.game, member.number != room.leader,
                          member.number != room.master, !room.people.contains(member.account),
                          member.arrival);
    };
    const Member& first = std::ranges::min_element(room.members, {}, rank)->second;
    const int master = first.link ? first.number : 0;
    if (std::exchange(room.master, master) == master) return;
    Relist(room);
    Tell(room, RoomMessages::ROOM, {{"properties", QJsonObject()}, {"master", master}});
}

void Rooms::Leave(Link& link, const QJsonObject& wish) {
    const Place place = std::exchange(links_[&link], {});
    if (!place.room) return;
    Room& room = *place.room;
    Vacate(room, place.member, wish["stay"].toBool() ? std::min(room.keep, kKeepForLeft) : 0);
    link.Send(RoomMessages::LEFT, {{"why", ""}});
    ShowLobby(link);
}

void Rooms::Set(Link& link, const QJsonObject& wish) {
    const Place& place = links_[&link];
    if (!place.room) return;
    Room& room = *place.room;
    if (wish.contains("me")) {
        Member& member = room.members.at(place.member);
        QJsonObject properties = member.properties;
        Merge(properties, wish["me"].toObject());
        const bool isNews = properties != member.properties && Fits(properties, kMostOwn);
        if (isNews) member.properties = properties;
        if (isNews) Tell(room, RoomMessages::MEMBER, member.show());
    }
    if (place.member != room.master) return;
    if (wish.contains("open")) room.isOpen = wish["open"].toBool();
    if (wish.contains("keep")) room.keep = std::clamp(wish["keep"].toInt(), 0, kMostKeep);
    if (wish.contains("room")) {
        QJsonObject changes = wish["room"].toObject();
        changes.remove(RoomProperties::SINCE);  // by which all tell the latest save
        QJsonObject ofListed, ofInside;
        for (auto change = changes.begin(); change != changes.end(); ++change) {
            (room.listed.contains(change.key()) ? ofListed : ofInside).insert(change.key(), *change);
        }
        QJsonObject listed = room.listed, inside = room.inside;
        Merge(listed, ofListed);
        Merge(inside, ofInside);
        if (!Fits(listed, kMostListed) || !Fits(inside, kMostInside)) return;
        if (changes.contains(RoomProperties::SCENE)) {  // a battle that only he has, until others say so
            ++room.battle;
            room.isPlaying = true;
            room.forgetCalls(0);
            room.lastNumber = 0;
            room.leader = room.master;
            for (auto& [number, member] : room.members)
                member.game = number == room.master ? Member::Current : Member::None;
        }
        room.listed = listed;
        room.inside = inside;
        if (changes.contains(RoomProperties::PEOPLE)) room.NotePeople();
        Tell(room, RoomMessages::ROOM, {{"properties", changes}, {"master", room.master}});
        if (changes.contains(RoomProperties::TURN_OF)) TellWhoIsAwaited(room);
    }
    if (wish.contains("lead")) {
        room.leader = wish["lead"].toInt();
        FindMaster(room);
    }
    Relist(room);
}

// His time begins to run: all read how much he has.
void Rooms::TellWhoIsAwaited(Room& room) {
    for (const auto& [number, member] : room.members) {
        if (!member.link && room.isAwaited(member)) Tell(room, RoomMessages::MEMBER, member.show());
    }
}

void Rooms::Kick(Link& link, const QJsonObject& wish) {
    const Place& place = links_[&link];
    const int number = wish["member"].toInt();
    if (!place.room || place.member != place.room->master || number == place.member) return;
    const auto member = place.room->members.find(number);
    if (member == place.room->members.end()) return;
    place.room->kicked.insert(member->second.account);
    Expel(*place.room, number, kKicked);
}

void Rooms::List(Link& link, const QJsonObject&) {
    link.Send(RoomMessages::WHOLE, {});
}

void Rooms::Expel(Room& room, int number, const char* why) {
    Link* expelled = room.members.at(number).link;
    Vacate(room, number, 0);
    if (!expelled) return;
    links_[expelled] = {};
    expelled->Send(RoomMessages::LEFT, {{"why", why}});
    ShowLobby(*expelled);
}

template <typename Fits>
std::vector<Rooms::Place> Rooms::SeatsWhere(const Fits& fits) const {
    std::vector<Place> seats;
    for (const auto& [key, room] : rooms_) {
        for (const auto& [number, member] : room->members) {
            if (fits(member)) seats.push_back({.room = room.get(), .member = number});
        }
    }
    return seats;
}

void Rooms::Ban(const std::set<QUuid>& accounts) {
    const auto isBanned = [&](const Member& member) { return accounts.contains(member.account); };
    for (const Place& seat : SeatsWhere(isBanned))
        Expel(*seat.room, seat.member, "server.problems.user_banned");
}

void Rooms::Tell(Room& room, const char* message, const QJsonObject& content) {
    const QByteArray text = Link::Write(message, content);
    for (const auto& [number, member] : room.members) {
        if (member.link) member.link->SendText(text);
    }
}

void Rooms::Relist(const Room& room) {
    auto& changed = lobbies_[room.version].changed;
    if (std::find(changed.begin(), changed.end(), room.name) == changed.end()) changed.push_back(room.name);
}

bool Rooms::HasEnoughSeats(const QUuid& account) const {
    return SeatsWhere([&](const Member& member) { return member.account == account; }).size() >= kMostSeats;
}

void Rooms::Tick() {
    guesses_.ForgetUntouched(now_());
    calls_.ForgetUntouched(now_());
    for (const auto& [key, room] : rooms_) CountDown(*room);
    const auto hasWaited = [](const Member& member) { return !member.link && member.waits <= 0; };
    for (const Place& seat : SeatsWhere(hasWaited)) Remove(*seat.room, seat.member);
    TellWhoIsSilent();
    ForgetCalls();
    TellLobbies();
}

void Rooms::TellWhoIsSilent() {
    const auto hasChanged = [](const Member& member) {
        return member.isSilent != (member.link && member.link->isSilent);
    };
    for (const Place& seat : SeatsWhere(hasChanged)) {
        Member& member = seat.room->members.at(seat.member);
        member.isSilent = !member.isSilent;
        Tell(*seat.room, RoomMessages::MEMBER, member.show());
    }
}

// The longest ones are halved until all have room. Whoever lacks what has gone gets a whole game.
void Rooms::ForgetCalls() {
    for (qsizetype most = kMostKept, kept = kMostKept + mostKept_; kept > mostKept_; most /= 2) {
        kept = 0;
        for (const auto& [key, room] : rooms_) {
            room->forgetCalls(most);
            kept += room->callBytes;
        }
    }
}

void Rooms::TellLobbies() {
    std::map<QString, QByteArray> news;
    std::map<std::pair<QString, QUuid>, QJsonArray> ofFriends;
    for (auto& [version, lobby] : lobbies_) {
        QJsonArray changed, gone;
        auto next = lobby.changed.begin();
        for (qsizetype size = 0; next != lobby.changed.end() && size < kMostNews; ++next) {
            const auto found = rooms_.find({*next, version});
            const bool isShown = found != rooms_.end() && found->second->isOpen;
            isShown ? changed.append(found->second->show()) : gone.append(*next);
            if (found == rooms_.end()) continue;
            size += SizeOf(found->second->listed);
            const QJsonObject shown = found->second->showToFriends();
            for (const QUuid& account : found->second->friends()) ofFriends[{version, account}].append(shown);
        }
        lobby.changed.erase(lobby.changed.begin(), next);
        const bool isNews = std::exchange(lobby.hasNewPeople, false) || !changed.isEmpty() || !gone.isEmpty();
        if (!isNews) continue;
        lobby.whole.clear();
        news[version] = lobby.write(changed, gone, false);
    }
    for (const auto& [link, place] : links_) {
        const QByteArray& text = news[link->version];
        if (place.room || text.isEmpty()) continue;
        link->SendText(text);
        const auto own = ofFriends.find({link->version, link->account});
        if (own != ofFriends.end()) link->SendText(lobbies_[link->version].write(own->second, {}, false));
    }
    std::erase_if(lobbies_, [](const auto& lobby) { return lobby.second.people == 0; });
}

uint64_t Rooms::FindRoomOf(const Link& link, const QString& name) const {
    Room* room = FindRoom(link, name);
    return room && room->seatOf(link.account) ? room->number : 0;
}

bool Rooms::IsAwaited(Link& link) const {
    const auto place = links_.find(&link);
    return place != links_.end() && place->second.room && place->second.room->members.size() > 1;
}
