/*
 * Turns the player's wishes into messages to the service, and the service's messages into a list
 * of rooms and the one room in which he sits. A wish such as JoinRoom only sets flags, notes the
 * name in wanted_ and sends; the room is made when HearJoined gets the answer. HearMember,
 * HearGone and HearRoom then keep it up to date, until HearLeft or Forget drops it. Listeners may
 * leave the room while they are called, so code that runs after them can't take room_ for granted.
 */
#include "realtime/room_client.h"

#include "host/clock.h"
#include "host/scenes.h"
#include "online/records/room_properties.h"
#include "ports/peers.h"
#include "realtime/received_call.h"

#include <QJsonArray>
#include <QRandomGenerator>

#include <algorithm>
#include <limits>

using namespace RoomProperties;

namespace {

// Send writes the length of the kind into a single byte, so this must never exceed 255.
constexpr qsizetype kMostKind = 100;

RoomClient::Member MemberOf(const RoomMessages::Member& news) {
    // AWAY is brought to the unit of `waits`, which is seconds: an AWAY of 1.5 gives 90. Without
    // AWAY the result is 0, so waitsUntil is the present moment.
    const double waits = news.here ? 60 * news.properties[AWAY].toDouble() : news.waits;
    return {.number = news.number,
            .name = news.name,
            .id = news.id,
            .isHere = news.here,
            .isSilent = news.silent,
            .waitsUntil = Clock::RealTimeIn(float(waits)),
            .isIntroduced = news.properties.contains(IS_READY),
            .nation = news.properties[NAME].toString(),
            .isReady = news.properties[IS_READY].toBool(),
            .reached = HowFar::Read(news.properties[REACHED].toString())};
}

}  // namespace

// The fields are read from the merged properties, not from `changes`: a key that this change
// leaves out keeps its value. The lists are rebuilt from nothing each time, so an entry that has
// gone from the properties doesn't linger.
void RoomClient::Room::Change(const QJsonObject& changes) {
    Merge(properties, changes);
    war = properties[WAR].toInt();
    since = properties[SINCE].toString();
    isRunning = properties.contains(SCENE);
    evenings.clear();
    for (const QJsonValue& one : properties[EVENINGS].toArray())
        evenings.push_back(HowFar::Read(one.toString()));
    people.clear();
    removed.clear();
    const QJsonObject all = properties[PEOPLE].toObject();
    for (auto one = all.begin(); one != all.end(); ++one) {
        const QUuid account = QUuid::fromString(one.key());
        const QJsonObject person = one->toObject();
        // An account with an empty object is one that was removed from the war. It must not get
        // into `people`, whose members may come back to their nation.
        if (person.isEmpty()) {
            removed.insert(account);
        } else {
            people[account] = {person["name"].toString(), person["nation"].toString(),
                               person["hasSurrendered"].toBool()};
        }
    }
}

bool RoomClient::Room::awaitsSomebody() const {
    return std::ranges::any_of(members, [](const auto& member) { return !member.second.isHere; });
}

HowFar RoomClient::Room::resumedFrom() const {
    return evenings.empty() ? HowFar() : evenings.back();
}

// An empty `account` equals no member's id, so it gives null.
const RoomClient::Member* RoomClient::Room::FindMember(const std::optional<QUuid>& account) const {
    const auto found =
        std::ranges::find_if(members, [&](const auto& one) { return one.second.id == account; });
    return found == members.end() ? nullptr : &found->second;
}

QString RoomClient::Room::OwnNationOf(const Member& member) const {
    const auto person = people.find(member.id);
    return person == people.end() ? QString() : person->second.nation;
}

// The mark is made here at the latest, so all calls must have registered before this object is
// constructed. The device's number is drawn anew for each RoomClient and is at least 1.
RoomClient::RoomClient()
    : ServiceLine("rooms", "&calls=" + QString::fromLatin1(Received::Mark())),
      device_(QRandomGenerator::global()->bounded(1, std::numeric_limits<int>::max())) {}

void RoomClient::OnCreate() {
    Instance = this;
    Install(Peers::IsRealtimeMultiplayer, [this] { return isInGame(); });
    Install(Peers::IsMasterClient, [this] { return isMaster(); });
    Install(Peers::LeaveRoom, [this](bool staysInactive) { LeaveRoom(staysInactive); });
}

// While a scene loads, all waits: what members send each other is for the next one.
bool RoomClient::MayHear() const {
    return !Scenes::IsLoading() && !isHeldBack;
}

void RoomClient::Forget() {
    rooms_.clear();
    people_ = 0;
    // Has to come before room_ is reset. With |= a second call, when room_ is already empty,
    // doesn't wipe out that a battle's room was lost, and isInGame stays true. wanted_ is left
    // alone too, since Rejoin needs it.
    hasLostRoom_ |= room_ && Scenes::Active() == Scene::Game;
    room_.reset();
    returns_.reset();
    isEntering_ = isCreating_ = isLeaving_ = false;
    // A count left over would make Hear swallow the answer to a later wish.
    givenUp_ = 0;
    hasAllRooms_ = false;
}

void RoomClient::CreateRoom(const Wishes& wishes) {
    if (!isConnected() || (room_ && !isMaster())) return;
    isCreating_ = true;
    // In a lobby the master stays where he is: nothing is entered, and wanted_ goes on naming that
    // lobby. The answer is then a change of the room, and HearRoom ends isCreating_.
    isEntering_ = !room_;
    returns_.reset();
    if (!room_) wanted_ = wishes.name;
    Say(RoomMessages::Create{.protocol = RoomMessages::kProtocol,
                             .room = wishes.name,
                             .password = wishes.password,
                             .most = wishes.most,
                             .listed = wishes.listed,
                             .inside = wishes.inside,
                             .device = device_});
}
// A lobby in which the player sits stays in room_ until HearJoined, so a refusal leaves him there.
void RoomClient::JoinRoom(const QString& name, const QString& password, Return how) {
    if (!isConnected() || (room_ && room_->name == name)) return;
    isEntering_ = true;
    isCreating_ = false;
    returns_.reset();
    wanted_ = name;
    Say(RoomMessages::Join{.protocol = RoomMessages::kProtocol,
                           .room = name,
                           .password = password,
                           .device = device_,
                           .byItself = how == Return::ByItself,
                           .game = AskAbout(findOpenGame ? findOpenGame(name) : Progress())});
}
void RoomClient::LeaveRoom(bool staysInactive) {
    hasLostRoom_ = false;
    returns_.reset();
    isLeaving_ = room_.has_value();
    // Adds 1 if an answer to entering is still due, else 0. After joining A, leaving and joining
    // B, givenUp_ is 1: Hear drops the answer about A and takes the one about B.
    givenUp_ += std::exchange(isEntering_, false);
    Say(RoomMessages::Leave{.stay = staysInactive});
}
// True means that the player is on his way back or already there, not that he has been let in.
// Without a line, returns_ keeps the wish until HearRoomList hears the first list.
bool RoomClient::Rejoin(Return how) {
    if (wanted_.isEmpty()) return false;
    if (isEntering_) return true;
    if (isConnected()) return JoinRoom(wanted_, {}, how), true;
    returns_.reset();
    if (Connect(region())) returns_ = how;
    return returns_.has_value();
}
void RoomClient::HangUp() {
    LeaveRoom(room_ && room_->isRunning);  // in a lobby nobody waits for the player
    Disconnect();
}
void RoomClient::GiveWay() {
    HangUp();
    onDisconnected(LineEnd::Deserted);
}

void RoomClient::SetMyProperties(const QJsonObject& changes) {
    if (room_) Say(RoomMessages::Set{.me = changes});
}
void RoomClient::Play(const Progress& game) {
    if (room_) Say(AskAbout(game));
}
// Entering a room and Play share one row of numbers, so each new question makes the answers to
// earlier ones void.
RoomMessages::Play RoomClient::AskAbout(const Progress& game) {
    return {.question = ++lastQuestion_, .battle = game.battle, .heard = game.heard};
}
void RoomClient::SetRoomProperties(const QJsonObject& changes) {
    if (isMaster()) Say(RoomMessages::Set{.room = changes});
}
void RoomClient::SetOpen(bool isOpen) {
    if (isMaster()) Say(RoomMessages::Set{.open = isOpen});
}
void RoomClient::SetWaiting(int seconds) {
    if (isMaster()) Say(RoomMessages::Set{.keep = seconds});
}
void RoomClient::OpenLobby() {
    SetOpen(true);
    SetWaiting(60);
}
void RoomClient::Kick(int member) {
    if (isMaster()) Say(RoomMessages::Kick{.member = member});
}
void RoomClient::PassLead(int member) {
    if (isMaster()) Say(RoomMessages::Set{.lead = member});
}
void RoomClient::LoadSceneForAll(const QString& scene) {
    SetRoomProperties({{SCENE, scene}});
}

// The message is the receiver, one byte with the length of the kind, the kind, then the content.
// For "RPC_MoveUnit" that byte is 12.
bool RoomClient::Send(uint16_t to, const QByteArray& kind, const QByteArray& content) {
    if (!room_ || kind.size() > kMostKind || content.size() > kMostContent) return false;
    SayBytes(SentTo::Write(to) + char(kind.size()) + kind + content);
    return true;
}

void RoomClient::HearBytes(const QByteArray& bytes) {
    constexpr qsizetype kLength = SentFrom::kSize, kKind = kLength + 1;
    if (!room_ || isLeaving_ || bytes.size() <= kLength) return;
    // Without uint8_t a length above 127 could turn negative, and mid would then take all the rest
    // as the kind. If the length goes beyond the end, mid gives what there is, and the content is
    // empty.
    const qsizetype length = uint8_t(bytes[kLength]);
    onMessage({SentFrom::Read(bytes), bytes.mid(kKind, length), bytes.mid(kKind + length)});
}

void RoomClient::Hear(const LineMessage& message) {
    if (const auto list = message.as<RoomMessages::RoomList>()) return HearRoomList(*list);
    if (message.as<RoomMessages::Whole>()) {
        hasAllRooms_ = true;
        return onRoomListChanged();
    }
    const auto joined = message.as<RoomMessages::Joined>();
    const auto friends = message.as<RoomMessages::Friends>();
    const auto refused = message.as<RoomMessages::Refused>();
    const bool isAnswer = joined || friends || refused;
    // Counts on answers coming in the order of the wishes: the first ones belong to those given
    // up.
    if (isAnswer && givenUp_ > 0) return void(--givenUp_);
    if (joined) return HearJoined(*joined);
    if (friends) return JoinRoom(friends->room);  // friends sit there with the war that he wants to host
    if (refused) return HearRefused(refused->why);
    if (!room_) return;
    // Left must be heard before the check of isLeaving_, since it is what ends that state.
    if (const auto left = message.as<RoomMessages::Left>()) return HearLeft(left->why);
    if (isLeaving_) return;
    if (const auto member = message.as<RoomMessages::Member>()) return HearMember(*member);
    if (const auto gone = message.as<RoomMessages::Gone>()) return HearGone(gone->member);
    if (const auto room = message.as<RoomMessages::Room>()) return HearRoom(*room);
    const auto game = message.as<RoomMessages::Game>();
    if (game && game->question == lastQuestion_) onGame(game->isCurrent);  // older answers don't count
    const auto wanted = message.as<RoomMessages::Wanted>();
    if (wanted && room_->members.contains(wanted->member)) onGameWanted(room_->members.at(wanted->member));
}

void RoomClient::HearRefused(const QString& why) {
    isEntering_ = false;
    const Refusal refusal{.isOfCreation = std::exchange(isCreating_, false), .why = why};
    // wanted_ still names the refused room here; the next line may set it back to the lobby's
    // name.
    if (refusal.isRoomGone()) rooms_.erase(wanted_);
    if (room_) wanted_ = room_->name;  // the player stays there
    onRefused(refusal);
    if (refusal.isRoomGone()) onRoomListChanged();
}

void RoomClient::HearRoomList(const RoomMessages::RoomList& news) {
    if (news.all) {
        rooms_.clear();
        hasAllRooms_ = false;
        Say(RoomMessages::List{});  // the answer comes behind the whole list
    }
    people_ = news.people;
    for (const QString& name : news.gone) rooms_.erase(name);
    for (const ListedRoom& room : news.rooms) rooms_[room.name] = room;
    onRoomListChanged();
    // JoinRoom resets returns_ as it asks, so later lists don't ask again. It gets the value as a
    // copy, which that reset doesn't touch.
    if (returns_) JoinRoom(wanted_, {}, *returns_);
}

void RoomClient::HearJoined(const RoomMessages::Joined& news) {
    // Must run while isEntering_ is still set: otherwise HearLeft would clear wanted_, from which
    // the new room takes its name below.
    if (room_) HearLeft({});  // the player has left a lobby for this room
    isEntering_ = isCreating_ = hasLostRoom_ = hasAllRooms_ = false;
    if (news.protocol != RoomMessages::kProtocol) {
        // room_ is empty here, so isLeaving_ stays false, and Hear passes over a Left that
        // follows. HearLeft clears wanted_, so Rejoin doesn't try this room again.
        LeaveRoom();
        return HearLeft("error-other catalogues");
    }
    room_.emplace();
    room_->name = wanted_;
    room_->me = news.me;
    room_->master = news.master;
    room_->battle = news.battle;
    room_->isGameCurrent = news.isCurrent;
    room_->Change(news.properties);
    for (const RoomMessages::Member& member : news.members) room_->members[member.number] = MemberOf(member);
    ForgetStrangers();
    onJoined();
}

// In company the player hears no more of rooms where no friend may wait for him.
void RoomClient::ForgetStrangers() {
    if (room_->members.size() > 1) std::erase_if(rooms_, [](const auto& one) { return !one.second.waits; });
}

void RoomClient::HearMember(const RoomMessages::Member& news) {
    const Member member = MemberOf(news);
    const auto known = room_->members.find(member.number);
    // Has to be read before the entry is overwritten. A member who is new or was away and is here
    // now came; one who was here and is away now went; all else is a change, also a new member
    // whose seat only waits.
    const bool wasHere = known != room_->members.end() && known->second.isHere;
    room_->members[member.number] = member;
    ForgetStrangers();
    if (member.isHere && !wasHere) {
        onMemberCame(member);
    } else if (!member.isHere && wasHere) {
        onMemberWent(member);
    } else {
        onMemberChanged(member);
    }
}

void RoomClient::HearGone(int number) {
    // He is taken out first, so listeners find the room without him but still get his data. One
    // whose seat has waited in vain is told of a second time here, after HearMember did so when he
    // lost the line.
    auto gone = room_->members.extract(number);
    if (!gone.empty()) onMemberWent(gone.mapped());
}

void RoomClient::HearRoom(const RoomMessages::Room& news) {
    isCreating_ = false;
    room_->Change(news.properties);
    const int before = std::exchange(room_->master, news.master);
    if (before != news.master) onMasterChanged(before);
    // A listener of onMasterChanged may have left the room. Empty properties mean that nothing but
    // the lead could have changed.
    if (!room_ || news.properties.isEmpty()) return;
    if (news.properties.contains(SCENE)) rooms_.clear();  // members hear nothing of them in a battle
    // Read from the news, not from the merged properties, so a later change of something else
    // doesn't open the scene again or count another battle. A SCENE of null gives an empty name
    // and adds 0.
    const QString scene = news.properties[SCENE].toString();
    room_->battle += !scene.isEmpty();
    onRoomChanged();
    if (!scene.isEmpty()) onScene(scene);
}

void RoomClient::HearLeft(const QString& why) {
    // Only a room that is lost for a reason during a battle leaves isInGame true; leaving by wish
    // ends it.
    hasLostRoom_ = !why.isEmpty() && Scenes::Active() == Scene::Game;
    room_.reset();
    isLeaving_ = false;
    if (!isEntering_) wanted_.clear();
    onLeft(why);
}
