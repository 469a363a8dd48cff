#include "service/realtime/room.h"

#include "core/persistence/how_far.h"
#include "online/records/line_message.h"
#include "online/records/room_properties.h"
#include "online/records/utc.h"

#include <QJsonArray>
#include <QJsonDocument>

namespace {

constexpr qsizetype kMostListed = 32'000, kMostInside = 64'000, kMostOwn = 4000;
constexpr qsizetype kMostProperties = 1000, kMostPassword = 1000;
constexpr int kMostKeep = 600;  // seconds

bool Fits(const QJsonObject& properties, qsizetype most) {
    return properties.size() <= kMostProperties && ToJson(properties).size() <= most;
}

}  // namespace

RoomMessages::Member Room::Member::show() const {
    return {.number = number,
            .name = name,
            .id = account,
            .properties = properties,
            .here = link != nullptr,
            .silent = isSilent,
            .waits = link ? 0 : int32_t(std::max<qint64>(0, waits) / 1000)};
}

bool Room::IsOffer(const RoomMessages::Create& wish) {
    return Fits(wish.listed, kMostListed) && Fits(wish.inside, kMostInside) &&
           wish.password.size() <= kMostPassword;
}

Room::Room(uint64_t number, const Link& host, const RoomMessages::Create& wish, const Clock& now,
           Allowances& allowances)
    : number(number),
      name(wish.room),
      version(host.version),
      formOfCalls(host.calls),
      now_(now),
      allowances_(allowances),
      since_(UtcText(UtcNow())) {
    TakeOffer(wish);
}

bool Room::isOfWar(int war) const {
    return war != 0 && inside_[RoomProperties::WAR].toInt() == war;
}

bool Room::isContinuedBy(const QJsonObject& offer) const {
    const auto roomOf = [](const QJsonValue& evening) { return HowFar::Read(evening.toString()).room; };
    const QString last = roomOf(inside_[RoomProperties::EVENINGS].toArray().last());
    const QJsonArray his = offer[RoomProperties::EVENINGS].toArray();
    const auto isLast = [&](const QJsonValue& evening) { return roomOf(evening) == last; };
    return !last.isEmpty() && std::ranges::any_of(his, isLast) && !isLast(his.last());
}

// Adds the player to the people of the room's war: else nobody there would believe that he has played it, and
// his save wouldn't count.
void Room::AddFriend(const Link& link, const QJsonObject& offer) {
    const QString id = link.account.toString(QUuid::WithoutBraces);
    const QString nation = offer[RoomProperties::PEOPLE][id]["nation"].toString();
    QJsonObject people = inside_[RoomProperties::PEOPLE].toObject();
    people[id] = QJsonObject{{"name", link.name}, {"nation", nation}};
    Change({{RoomProperties::PEOPLE, people}});
}

void Room::TakeOffer(const RoomMessages::Create& wish) {
    password_ = wish.password;
    most = std::clamp(wish.most, 2, kMostPeople);
    listed_ = wish.listed;
    inside_ = wish.inside;
    inside_[RoomProperties::SINCE] = since_;
    NotePeople();
}

// The lobby plays another game. Its members stay, with the nations that they have chosen. What else they have
// told was about the game before.
void Room::Offer(const RoomMessages::Create& wish) {
    for (auto& [number, member] : members) {
        for (const char* key : {RoomProperties::IS_READY, RoomProperties::REACHED})
            member.properties.remove(key);
        Tell(member.show());
    }
    QJsonObject changes = properties();
    for (auto one = changes.begin(); one != changes.end(); ++one) *one = QJsonValue();
    TakeOffer(wish);
    const QJsonObject offered = properties();
    for (auto one = offered.begin(); one != offered.end(); ++one) changes[one.key()] = *one;
    TellChanges(changes);
    hasNews = true;
}

// Who belongs to the war is told by whoever hosts it, and so may be untrue: it opens the room to no more
// people than it can hold.
void Room::NotePeople() {
    people_.clear();
    for (const QString& id : inside_[RoomProperties::PEOPLE].toObject().keys()) {
        if (people_.size() < kMostPeople) people_.insert(QUuid::fromString(id));
    }
}

QJsonObject Room::properties() const {
    QJsonObject all = listed_;
    Merge(all, inside_);
    return all;
}

std::set<QUuid> Room::friends() const {
    std::set<QUuid> all;
    for (const auto& [number, member] : members) all.insert(member.account);
    for (const QUuid& account : people_) {
        if (isOpenTo(account)) all.insert(account);
    }
    return all;
}

RoomMessages::ListedRoom Room::show() const {
    const auto host = members.find(master != 0 ? master : leader_);  // there is no master while all are away
    return {.name = name,
            .host = host == members.end() ? QString() : host->second.name,
            .people = int32_t(members.size()),
            .most = most,
            .isLocked = hasPassword(),
            .properties = listed_};
}

RoomMessages::ListedRoom Room::showToFriends() const {
    RoomMessages::ListedRoom shown = show();
    for (const char* key : {RoomProperties::WAR, RoomProperties::SINCE, RoomProperties::PEOPLE})
        shown.properties[key] = inside_[key];
    shown.waits = true;
    shown.people = peopleHere();
    return shown;
}

int Room::peopleHere() const {
    return int(std::ranges::count_if(members, [](const auto& one) { return one.second.link; }));
}

Room::Member* Room::seatOf(const QUuid& account) {
    for (auto& [number, member] : members) {
        if (member.account == account) return &member;
    }
    return nullptr;
}

// In a battle a member who is away is awaited only in his own turn: his time doesn't run before.
bool Room::isAwaited(const Member& member) const {
    const QString turn = inside_[RoomProperties::TURN_OF].toString();
    return !isPlaying || turn.isEmpty() || QUuid::fromString(turn) == member.account;
}

template <typename M>
void Room::Tell(const M& message) {
    const QByteArray text = LineMessage::Write(message);
    for (const auto& [number, member] : members) {
        if (member.link) member.link->SendText(text);
    }
}

void Room::TellChanges(const QJsonObject& properties) {
    Tell(RoomMessages::Room{.properties = properties, .master = master});
}

int Room::Admit(Link& link, const RoomMessages::Play& game) {
    const int number = ++lastMember_;
    members[number] = {.number = number, .account = link.account, .name = link.name};
    hadCompany |= members.size() > 1;
    // The device may still show the room's battle from a seat that its player has lost since. No call tells
    // it what has changed with the seat, so it gets the game anew: its `heard` is left out.
    Seat(members[number], link, {.question = game.question, .battle = game.battle});
    return number;
}

void Room::Seat(Member& member, Link& link, const RoomMessages::Play& game) {
    CountDown();
    if (peopleHere() == 0) {  // all were away: the seats of the others wait for them anew
        for (auto& [number, one] : members)
            one.waits = std::max(one.waits, std::min(keep, kKeepForLeft) * 1000LL);
    }
    member.link = &link;
    member.arrival = ++lastArrival_;
    NoteGame(member, game);
    // A member who comes back doesn't lead the battle before he has heard what he has missed of it.
    const bool isBack = isPlaying && member.hasGame();
    if (isBack && master == member.number) master = 0;
    if (!isBack) FindMaster();
    RoomMessages::Joined joined{.protocol = RoomMessages::kProtocol,
                                .room = name,
                                .me = member.number,
                                .master = master,
                                .battle = battle_,
                                .isCurrent = isBack,
                                .properties = properties()};
    for (const auto& [number, one] : members) {
        joined.members.push_back(one.show());
        if (one.link && one.link != &link) one.link->Send(member.show());
    }
    link.Send(joined);
    TellGame(member);
    hasNews = true;
}

// Which game the member has. In a lobby it doesn't matter: all will begin with the same.
void Room::NoteGame(Member& member, const RoomMessages::Play& game) {
    if (!isPlaying) return;
    member.question = game.question;
    const auto missed = game.heard ? calls.CountSince(*game.heard) : std::nullopt;
    const auto canPay = [&] {  // to be told calls again costs as much as telling them
        double cost = 0;
        for (const KeptCalls::Call& call : calls.Last(*missed)) cost += double(call.cost());
        return allowances_.Spend(member.account, cost, now_());
    };
    const bool isCurrent = game.battle == battle_ && missed && canPay();
    member.game = isCurrent ? Member::Current : game.battle > 0 ? Member::Other : Member::None;
    member.missed = isCurrent ? *missed : 0;
}

void Room::TellGame(Member& member) {
    if (!isPlaying) return;
    for (const KeptCalls::Call& call : calls.Last(std::exchange(member.missed, 0)))
        call.Tell(member.number, *member.link);
    FindMaster();
    member.link->Send(RoomMessages::Game{.question = member.question, .isCurrent = member.hasGame()});
    if (!member.hasGame()) Tell(RoomMessages::Wanted{.member = member.number});
    EndLostBattle();
}

void Room::Play(Member& member, const RoomMessages::Play& game) {
    NoteGame(member, game);
    TellGame(member);
}

// Only the master has the new battle's game until others tell that they have it.
void Room::OpenBattle() {
    ++battle_;
    isPlaying = true;
    calls = {};
    leader_ = master;
    for (auto& [number, member] : members) member.game = number == master ? Member::Current : Member::None;
}

// Once no member has the battle any more, here or away, the room is a lobby again.
void Room::EndLostBattle() {
    const auto hasNone = [](const auto& one) { return one.second.game == Member::None; };
    if (!isPlaying || !std::ranges::all_of(members, hasNone)) return;
    isPlaying = false;
    isOpen = true;
    calls.Forget(0);
    for (auto& [number, member] : members) member.game = Member::Current;  // all will begin with the same
    inside_.remove(RoomProperties::SCENE);
    TellChanges({{RoomProperties::SCENE, QJsonValue()}});
    hasNews = true;
}

// Lets the time of waiting seats run: before anybody comes or goes, and once a second. It runs only for
// members for whom somebody waits. If nobody who is here has the game, it runs for all who are away: one
// of them may bring the game back.
void Room::CountDown() {
    const qint64 passed = now_() - std::exchange(counted_, now_());
    const auto answers = [](const auto& one) { return one.second.link && !one.second.link->isSilent; };
    const auto canPlay = [](const auto& one) { return one.second.link && one.second.hasGame(); };
    const bool isAnybodyHere = std::ranges::any_of(members, answers), isEmpty = peopleHere() == 0;
    const bool goesOn = std::ranges::any_of(members, canPlay);
    waits_ = isEmpty ? waits_ - passed : keep * 1000LL;
    for (auto& [number, member] : members) {
        if (isAnybodyHere && (!goesOn || isAwaited(member))) member.waits -= passed;
        if (isEmpty && waits_ <= 0) member.waits = 0;
    }
}

void Room::HangUp(Member& member) {
    std::exchange(member.link, nullptr)->Close();
    if (keep > 0) Tell(member.show());  // the others read that the member was away
}

void Room::Vacate(int number, int seconds) {
    CountDown();
    Member& member = members.at(number);
    member.link = nullptr;
    if (seconds == 0) return Remove(number);
    member.waits = seconds * 1000LL;
    Tell(member.show());
    hasNews = true;
    FindMaster();
}

void Room::Remove(int number) {
    members.erase(number);
    hasNews = true;
    if (members.empty()) return;
    Tell(RoomMessages::Gone{.member = number});
    FindMaster();
    EndLostBattle();
}

void Room::Tick() {
    CountDown();
    std::vector<int> late;
    for (const auto& [number, member] : members) {
        if (!member.link && member.waits <= 0) late.push_back(number);
    }
    for (const int number : late) Remove(number);
    for (auto& [number, member] : members) {
        const bool isSilent = member.link && member.link->isSilent;
        if (std::exchange(member.isSilent, isSilent) != isSilent) Tell(member.show());
    }
}

// The master is a member who has the game. Best is the one who led when the last call was told, so that what
// he has done since isn't done twice; then the present master; then one of the war's people, since a stranger
// could keep the war from them.
void Room::FindMaster() {
    const auto rank = [this](const auto& entry) {
        const Member& member = entry.second;
        return std::tuple(!member.link, -member.game, member.number != leader_, member.number != master,
                          !people_.contains(member.account), member.arrival);
    };
    const Member& first = std::ranges::min_element(members, {}, rank)->second;
    const int next = first.link ? first.number : 0;
    if (std::exchange(master, next) == next) return;
    hasNews = true;
    TellChanges({});
}

void Room::ChangeMember(Member& member, const QJsonObject& changes) {
    QJsonObject properties = member.properties;
    Merge(properties, changes);
    if (properties == member.properties || !Fits(properties, kMostOwn)) return;
    member.properties = properties;
    Tell(member.show());
}

void Room::Change(QJsonObject changes) {
    changes.remove(RoomProperties::SINCE);  // never changes: HowFar compares saves by it
    QJsonObject ofListed, ofInside;
    for (auto change = changes.begin(); change != changes.end(); ++change)
        (listed_.contains(change.key()) ? ofListed : ofInside).insert(change.key(), *change);
    QJsonObject listed = listed_, inside = inside_;
    Merge(listed, ofListed);
    Merge(inside, ofInside);
    if (!Fits(listed, kMostListed) || !Fits(inside, kMostInside)) return;
    if (changes.contains(RoomProperties::SCENE)) OpenBattle();
    listed_ = listed;
    inside_ = inside;
    if (changes.contains(RoomProperties::PEOPLE)) NotePeople();
    TellChanges(changes);
    if (changes.contains(RoomProperties::TURN_OF)) TellWhoIsAwaited();
}

// The time of an absent member begins to run as his turn comes: all read how much he has.
void Room::TellWhoIsAwaited() {
    for (const auto& [number, member] : members) {
        if (!member.link && isAwaited(member)) Tell(member.show());
    }
}

void Room::Set(const RoomMessages::Set& wish) {
    if (wish.open) isOpen = *wish.open;
    if (wish.keep) keep = std::clamp(*wish.keep, 0, kMostKeep);
    if (wish.room) Change(*wish.room);
    if (wish.lead) {
        leader_ = *wish.lead;
        FindMaster();
    }
    hasNews = true;
}

void Room::HandOn(const Member& from, const QByteArray& bytes) {
    const uint16_t to = SentTo::Read(bytes);
    const bool isMaster = from.number == master;
    if (!isMaster && !allowances_.Spend(from.account, double(bytes.size()), now_()))
        return from.link->Close();
    if (!from.hasGame()) return;                       // the member speaks of a battle that is over
    if (to == SentTo::kDecision && !isMaster) return;  // another member decides by now

    const bool isAside = to == SentTo::kAside, isCall = SentTo::IsCall(to);
    const SentFrom head{.member = uint16_t(from.number),
                        .number = isCall ? calls.NextNumber() : 0,
                        .isMasters = isMaster && !isAside,
                        .isAside = isAside,
                        .account = from.account};
    KeptCalls::Call call{.member = from.number, .device = from.link->device, .message = head.Write()};
    const qsizetype said = bytes.size() - SentTo::kSize;
    call.message.reserve(SentFrom::kSize + said);  // else the message takes up to twice the memory
    call.message.append(bytes.constData() + SentTo::kSize, said);
    for (const auto& [number, member] : members) {
        const bool isMeant = isCall                   ? member.hasGame()
                             : to == SentTo::kLacking ? !member.hasGame()
                             : to == SentTo::kOthers  ? number != from.number
                                                      : number == to;
        if (isMeant && member.link) call.Tell(number, *member.link);
    }
    if (!isCall) return;
    if (!isAside) leader_ = master;
    calls.Keep(std::move(call));
    calls.Forget(kMostKept);
}
