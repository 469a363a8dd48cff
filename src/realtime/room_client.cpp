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

namespace {

constexpr qsizetype kMostKind = 100;

RoomClient::Member MemberOf(const QJsonObject& news) {
    const QJsonObject properties = news["properties"].toObject();
    const bool isHere = news["here"].toBool();
    const double waits = isHere ? 60 * properties[RoomProperties::AWAY].toDouble() : news["waits"].toDouble();
    return {.number = news["number"].toInt(),
            .name = news["name"].toString(),
            .id = QUuid::fromString(news["id"].toString()),
            .properties = properties,
            .isHere = isHere,
            .isSilent = news["silent"].toBool(),
            .waitsUntil = Clock::RealTimeIn(float(waits))};
}

}  // namespace

bool RoomClient::Room::awaitsSomebody() const {
    return std::ranges::any_of(members, [](const auto& member) { return !member.second.isHere; });
}

RoomClient::RoomClient()
    : ServiceLine("rooms", "&calls=" + QString::fromLatin1(Received::Mark())),
      device_(QRandomGenerator::global()->bounded(1, std::numeric_limits<int>::max())) {}

void RoomClient::OnCreate() {
    Instance = this;
    Install(Peers::IsRealtimeMultiplayer, [this] { return isInGame(); });
    Install(Peers::IsMasterClient, [this] { return isMaster(); });
    Install(Peers::LeaveRoom, [this](bool staysInactive) { LeaveRoom(staysInactive); });
}

// What members send each other is for the scene that comes.
bool RoomClient::MayHear() const {
    return !Scenes::IsLoading() && !isHeldBack;
}

void RoomClient::Forget() {
    rooms_.clear();
    people_ = 0;
    hasLostRoom_ |= room_ && Scenes::Active() == Scene::Game;
    room_.reset();
    isEntering_ = isCreating_ = isLeaving_ = false;
    givenUp_ = 0;
    hasAllRooms_ = false;
    friends_.clear();
}

void RoomClient::CreateRoom(const Wishes& wishes) {
    if (!isConnected() || (room_ && !isMaster())) return;
    isCreating_ = true;
    isEntering_ = !room_;
    returns_.reset();
    if (!room_) wanted_ = wishes.name;
    Say(RoomMessages::CREATE, {{"protocol", RoomMessages::kProtocol},
                               {"room", wishes.name},
                               {"password", wishes.password},
                               {"most", wishes.most},
                               {"listed", wishes.listed},
                               {"inside", wishes.inside},
                               {"device", device_}});
}
void RoomClient::JoinRoom(const QString& name, const QString& password, Return how) {
    if (!isConnected() || room_) return;
    isEntering_ = true;
    isCreating_ = false;
    returns_.reset();
    wanted_ = name;
    const Progress game = findOpenGame ? findOpenGame(name) : Progress();
    Say(RoomMessages::JOIN, AskAbout(game, {{"protocol", RoomMessages::kProtocol},
                                            {"room", name},
                                            {"password", password},
                                            {"device", device_},
                                            {"byItself", how == Return::ByItself}}));
}
void RoomClient::LeaveRoom(bool staysInactive) {
    hasLostRoom_ = false;
    returns_.reset();
    isLeaving_ = room_.has_value();
    givenUp_ += std::exchange(isEntering_, false);
    Say(RoomMessages::LEAVE, {{"stay", staysInactive}});
}
bool RoomClient::Rejoin(Return how) {
    if (wanted_.isEmpty()) return false;
    if (isEntering_) return true;
    if (isConnected()) return JoinRoom(wanted_, {}, how), true;
    returns_.reset();
    if (Connect(region())) returns_ = how;
    return returns_.has_value();
}
void RoomClient::HangUp() {
    LeaveRoom(room_ && room_->properties.contains(RoomProperties::SCENE));  // in a lobby nobody waits for him
    Disconnect();
}

void RoomClient::SetMyProperties(const QJsonObject& changes) {
    if (room_) Say(RoomMessages::SET, {{"me", changes}});
}
void RoomClient::Play(const Progress& game) {
    if (room_) Say(RoomMessages::PLAY, AskAbout(game, {}));
}
QJsonObject RoomClient::AskAbout(const Progress& game, QJsonObject wish) {
    wish["question"] = ++lastQuestion_;
    wish["battle"] = game.battle;
    if (game.heard) wish["heard"] = qint64(*game.heard);
    return wish;
}
void RoomClient::SetRoomProperties(const QJsonObject& changes) {
    if (isMaster()) Say(RoomMessages::SET, {{"room", changes}});
}
void RoomClient::SetOpen(bool isOpen) {
    if (isMaster()) Say(RoomMessages::SET, {{"open", isOpen}});
}
void RoomClient::SetWaiting(int seconds) {
    if (isMaster()) Say(RoomMessages::SET, {{"keep", seconds}});
}
void RoomClient::OpenLobby() {
    SetOpen(true);
    SetWaiting(60);
}
void RoomClient::Kick(int member) {
    if (isMaster()) Say(RoomMessages::KICK, {{"member", member}});
}
void RoomClient::PassLead(int member) {
    if (isMaster()) Say(RoomMessages::SET, {{"lead", member}});
}
void RoomClient::LoadSceneForAll(const QString& scene) {
    SetRoomProperties({{RoomProperties::SCENE, scene}});
}

bool RoomClient::Send(uint16_t to, const QByteArray& kind, const QByteArray& content) {
    if (!room_ || kind.size() > kMostKind || content.size() > kMostContent) return false;
    SayBytes(SentTo::Write(to) + char(kind.size()) + kind + content);
    return true;
}

void RoomClient::HearBytes(const QByteArray& bytes) {
    constexpr qsizetype kLength = SentFrom::kSize, kKind = kLength + 1;
    if (!room_ || isLeaving_ || bytes.size() <= kLength) return;
    const qsizetype length = uint8_t(bytes[kLength]);
    onMessage({SentFrom::Read(bytes), bytes.mid(kKind, length), bytes.mid(kKind + length)});
}

void RoomClient::Hear(const QString& message, const QJsonObject& content) {
    if (message == RoomMessages::LOBBY) return HearLobby(content);
    if (message == RoomMessages::WHOLE) {
        hasAllRooms_ = true;
        return onLobbyChanged();
    }
    const bool isAnswer = message == RoomMessages::JOINED || message == RoomMessages::FRIENDS ||
                          message == RoomMessages::REFUSED;
    if (isAnswer && givenUp_ > 0) return void(--givenUp_);
    if (message == RoomMessages::JOINED) return HearJoined(content);
    if (message == RoomMessages::FRIENDS) return HearFriends(content["room"].toString());
    if (message == RoomMessages::REFUSED) {
        isEntering_ = false;
        const QString why = content["why"].toString();
        const bool isGone = why == "server.problems.game_not_found" && rooms_.erase(wanted_);
        onRefused(why);
        isCreating_ = false;
        return isGone ? onLobbyChanged() : void();
    }
    if (!room_ || (isLeaving_ && message != RoomMessages::LEFT)) return;
    if (message == RoomMessages::MEMBER) HearMember(content);
    if (message == RoomMessages::GONE) HearGone(content["member"].toInt());
    if (message == RoomMessages::ROOM) HearRoom(content);
    if (message == RoomMessages::LEFT) HearLeft(content["why"].toString());
    const bool isLast = content["question"].toInt() == lastQuestion_;  // others may still be on their way
    if (message == RoomMessages::GAME && isLast) onGame(content["isCurrent"].toBool());
    if (message != RoomMessages::WANTED) return;
    const auto member = room_->members.find(content["member"].toInt());
    if (member != room_->members.end()) onGameWanted(member->second);
}

void RoomClient::HearLobby(const QJsonObject& news) {
    if (news["all"].toBool()) {
        rooms_.clear();
        hasAllRooms_ = false;
        Say(RoomMessages::LIST, {});  // answered behind all of it
    }
    people_ = news["people"].toInt();
    for (const QJsonValue& name : news["gone"].toArray()) rooms_.erase(name.toString());
    for (const QJsonValue& room : news["rooms"].toArray()) {
        const QString name = room["room"].toString();
        rooms_[name] = {.name = name,
                        .host = room["host"].toString(),
                        .people = room["people"].toInt(),
                        .most = room["most"].toInt(),
                        .isLocked = room["locked"].toBool(),
                        .waits = room["waits"].toBool(),
                        .properties = room["listed"].toObject()};
    }
    onLobbyChanged();
    if (returns_) JoinRoom(wanted_, {}, *returns_);
}

// He wanted to host a war that they have there.
void RoomClient::HearFriends(const QString& room) {
    if (!room_) return JoinRoom(room);
    friends_ = room;
    LeaveRoom();
}

void RoomClient::HearJoined(const QJsonObject& news) {
    isEntering_ = isCreating_ = hasLostRoom_ = hasAllRooms_ = false;
    if (news["protocol"].toInt() != RoomMessages::kProtocol) {
        LeaveRoom();
        return HearLeft("error-other catalogues");
    }
    room_.emplace();
    room_->name = wanted_;
    room_->me = news["me"].toInt();
    room_->master = news["master"].toInt();
    room_->battle = news["battle"].toInt();
    room_->isGameCurrent = news["isCurrent"].toBool();
    room_->properties = news["properties"].toObject();
    for (const QJsonValue& one : news["members"].toArray()) {
        const Member member = MemberOf(one.toObject());
        room_->members[member.number] = member;
    }
    onJoined();
}

void RoomClient::HearMember(const QJsonObject& news) {
    const Member member = MemberOf(news);
    const auto known = room_->members.find(member.number);
    const bool wasHere = known != room_->members.end() && known->second.isHere;
    room_->members[member.number] = member;
    if (member.isHere && !wasHere) {
        onMemberCame(member);
    } else if (!member.isHere && wasHere) {
        onMemberWent(member);
    } else {
        onMemberChanged(member);
    }
}

void RoomClient::HearGone(int number) {
    auto gone = room_->members.extract(number);
    if (!gone.empty()) onMemberWent(gone.mapped());
}

void RoomClient::HearRoom(const QJsonObject& news) {
    isCreating_ = false;
    const QJsonObject changes = news["properties"].toObject();
    Merge(room_->properties, changes);
    const int master = news["master"].toInt(), before = room_->master;
    if (before != master) {
        room_->master = master;
        onMasterChanged(before);
    }
    if (!room_ || changes.isEmpty()) return;
    const QString scene = changes[RoomProperties::SCENE].toString();
    room_->battle += !scene.isEmpty();
    onRoomChanged();
    if (!scene.isEmpty()) onScene(scene);
}

void RoomClient::HearLeft(const QString& why) {
    hasLostRoom_ = !why.isEmpty() && Scenes::Active() == Scene::Game;
    room_.reset();
    isLeaving_ = false;
    wanted_.clear();
    if (!friends_.isEmpty()) JoinRoom(std::exchange(friends_, {}));
    onLeft(why);
}
