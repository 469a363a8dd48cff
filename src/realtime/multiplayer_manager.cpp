/*
 * Links a running battle to the other devices in its room. Outgoing calls pass from RPC,
 * RaiseEvent or RunRPC through Dispatch to BattleCalls; incoming ones reach Apply, which unpacks
 * them, asks whether the sender may send them, and runs them. OnCreate sets up the listeners and
 * holds messages back, and the first OnFrame lets them in, so no call meets a half-built scene.
 * The rest answers the comings and goings of members: the master sends his whole game to whoever
 * wants it, and OnDestroy undoes the ties to the room.
 */
#include "realtime/multiplayer_manager.h"

#include "base/deflate.h"
#include "base/log.h"
#include "base/random.h"
#include "battle/saving.h"
#include "battle/session.h"
#include "battle/turn/told_turn.h"
#include "core/persistence/boxed.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/sent_object.h"
#include "core/world/map.h"
#include "host/controls/markup.h"
#include "host/host.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "online/client/left_battle.h"
#include "ports/dialogs.h"
#include "realtime/battle_calls.h"
#include "realtime/game_transfer.h"
#include "realtime/last_room.h"
#include "realtime/lost_line.h"
#include "realtime/received_call.h"
#include "realtime/senders.h"
#include "realtime/shared_war.h"

#include <algorithm>
#include <utility>

// Created before the battle's other components, so that they roll the same dice on every device. Its first
// frame comes before theirs, too.
static const InScene<MultiplayerManager> kMultiplayerManagerInScene({Scene::Game},
                                                                    {.creation = Creation::Services,
                                                                     .frame = FrameStep::News});

namespace {

constexpr float kOpens = 3;  // seconds that a battle takes to begin
constexpr qsizetype kMostUnpacked = 16 << 20;
// A packed call of 1,000 bytes may grow to 200,000. From 83,887 packed bytes on, `kMostUnpacked`
// is the tighter limit.
constexpr qsizetype kMostInflation = 200;  // how many times its packed size a call may have

void Tell(const QString& text, float seconds = 2) {
    Dialogs::ShowMessage(text, seconds);
}

Peers::Arguments Unpack(const QByteArray& content) {
    // Dispatch sends a call without arguments as empty content, so this is a valid call and must
    // not reach Inflate.
    if (content.isEmpty()) return {};
    const auto bytes = Inflate(content, std::min(kMostUnpacked, kMostInflation * content.size()));
    if (!bytes) throw StoredDataError("A call can't be unpacked.");
    return Utils::ReadMessage(*bytes, content.size()).to<Peers::Arguments>();
}

Peers::Arguments ReadPlain(const QByteArray& content) {
    // Plain content has no packed size to hand on, so a tenth of its length stands in for it: 500
    // for 5,000 bytes.
    const qsizetype asPacked = content.size() / 10;
    return Utils::ReadMessage(content, asPacked).to<Peers::Arguments>();
}

// An empty result tells Apply that the kind is none of these three, and that the message should
// name the kind itself.
QString WordsFor(const QByteArray& kind) {
    if (kind == "RPC_SyncTile") return " sync tile";
    if (kind == "RPC_SyncUnit") return " sync unit";
    return kind == "RPC_SyncPlayer" ? " sync player" : "";
}

}  // namespace

void MultiplayerManager::LogError(const QString& message, bool displayOnUI) {
    Log::Error(message);
    if (displayOnUI) Tell(Markup::Escape(message), 3);
}

// Only the first failed call of a peer is shown and logged: one who sends nothing but faulty calls would fill
// screen and log.
bool MultiplayerManager::IsFirstFailure(const Sender& sender) {
    // The count rises even when nothing is shown, since OnDestroy logs the total. Refused calls
    // and failed ones share one count for each account. Without an instance there is nowhere to
    // count, and each failure passes as the first.
    return !Instance || ++Instance->failures_[sender.account] == 1;
}

// Errors derived from std::exception end here, whether they come from unpacking, from the check or
// from the call itself, so one bad call doesn't stop those after it.
void MultiplayerManager::Apply(const QByteArray& kind, const QByteArray& content, const Sender& sender,
                               bool isPlain) {
    try {
        const Peers::Arguments values = isPlain ? ReadPlain(content) : Unpack(content);
        // The check comes after unpacking because it judges the arguments as well as the kind.
        if (!MaySend(sender, kind, values)) {
            if (IsFirstFailure(sender)) Log::Warning("A peer may not send " + QString::fromUtf8(kind));
            return;
        }
        Received::Run(kind, values);
    } catch (const std::exception& error) {
        if (!IsFirstFailure(sender)) return;
        const QString problem = Translate("error-RPC processing");
        if (const QString words = WordsFor(kind); !words.isEmpty()) {
            Log::Warning(problem + words + ": " + QString::fromUtf8(error.what()));
            return Tell(problem + words);
        }
        LogError(QString("%1 %2 ; %3").arg(problem, QString::fromUtf8(kind), QString::fromUtf8(error.what())),
                 true);
    }
}

void MultiplayerManager::OnCreate() {
    Instance = this;
    _isRealtimeMultiplayer = IsRealtimeMultiplayer();
    // Instance and the flag are set before this return, because the other methods read them in a
    // battle without a room, too.
    if (!_isRealtimeMultiplayer) return;
    const Map& map = *GameData::Instance().map;
    // The weather seed fills the upper 32 bits and the turn count the lower: seed 1 in turn 2
    // gives 4294967298. Both come from the map, so devices with the same map start from the same
    // dice. The casts to uint32_t keep a negative turn count from spilling into the upper half.
    Random::rules().seed(uint64_t(uint32_t(map.WeatherSeed)) << 32 | uint32_t(map.turnCount));
    RoomClient* rooms = RoomClient::Instance;
    if (!rooms) return;
    Install(Peers::RPC, RPC);
    Install(Peers::RaiseEvent, RaiseEvent);
    BattleCalls::Instance->Open();
    listener_.Add(BattleCalls::Instance->onCall, [](const RoomClient::Message& call) {
        Apply(call.kind, call.content, {call.account, call.isMasters});
    });
    listener_.Add(rooms->onMemberCame, [this](const RoomClient::Member& member) { Welcome(member); });
    listener_.Add(rooms->onGameWanted, [this](const RoomClient::Member& member) { SendGameTo(member); });
    listener_.Add(rooms->onMemberWent, [this](const RoomClient::Member& member) { SayGoodbye(member); });
    listener_.Add(rooms->onJoined, [] { AgreeOnlyOnHexes(); });  // others may have loaded the game
    lostLine_ = &Add<LostLine>();
    // Messages wait from here until the first OnFrame.
    rooms->isHeldBack = true;
}

void MultiplayerManager::OnFirstFrame() {
    const RoomClient::Room* const room =
        _isRealtimeMultiplayer && RoomClient::Instance ? RoomClient::Instance->room() : nullptr;
    if (!room) return;
    LastRoom::Keep(room->name, FileNote::Of(GameData::Instance()));
    // Name and battle are copied, as the player may have left the room by the time this runs.
    CallLater("SaveBeginning", kOpens, [name = room->name, battle = room->battle] {
        const auto kept = LastRoom::FindGame(name);  // without a save, a program killed now would lose all
        // A kept save counts only if it belongs to this very battle; one from an earlier battle in
        // the same room is no substitute.
        if (!kept || kept->calls.game.battle != battle) SaveInNextSlot();
    });
    SharedWar::OfferLaterSave(*room);
}

// Lets in the held-back messages once all components have had their first frame: a message may change turns.
void MultiplayerManager::OnFrame() {
    // The exchange clears the flag in the first frame, so what follows runs at most once in a
    // scene.
    if (!std::exchange(isOpening_, false) || !GameTransfer::Instance) return;
    RoomClient::Instance->isHeldBack = false;
    GameTransfer::Instance->Open();
}

void MultiplayerManager::OnDestroy() {
    LeftBattle::last().wasInRoom = _isRealtimeMultiplayer;
    // A finished war leaves no room to come back to.
    if (_isRealtimeMultiplayer && Session::now().isOver) LastRoom::Forget();
    // Ended before the room is left below, so that leaving calls nothing on an object that is
    // being destroyed.
    listener_.End();
    RoomClient* const rooms = RoomClient::Instance;
    // The scene may close before its first frame, and the hold would then outlast it.
    if (rooms) rooms->isHeldBack = false;
    // Only quitting the program gives up the room here. A mere change of scene keeps the player in
    // it.
    if (rooms && Host::HasQuit()) {                // the battle has been saved by then
        rooms->LeaveRoom(!Session::now().isOver);  // no seat waits where the war has ended
        rooms->Disconnect();
    }
    // The totals include the failures that were logged when they happened.
    for (const auto& [account, count] : failures_) {
        Log::Warning(QString("%1 calls of %2 couldn't be applied").arg(count).arg(account.toString()));
    }
    Instance = nullptr;
}

// What goes out

void MultiplayerManager::Dispatch(uint16_t to, const QByteArray& kind,
                                  const Peers::Arguments& arguments) const {
    if (!_isRealtimeMultiplayer || !RoomClient::Instance) return;
    const QByteArray content = arguments.empty() ? QByteArray() : Utils::ConvertObjectToByteArray(arguments);
    // A call that is too long is dropped whole, because a part of it couldn't be unpacked.
    if (content.size() > RoomClient::kMostContent)
        return Log::Error(
            QString("%1 is too long for peers: %2 bytes").arg(QString::fromUtf8(kind)).arg(content.size()));
    // Only a call to all is narrowed to those that HearersOf names. Other addresses, such as a
    // single member's number, stay as they are.
    BattleCalls::Instance->Send(to == SentTo::kAll ? HearersOf(kind, arguments) : to, kind, content);
}

// Sends a call to all members, this device too, which so learns that the room has heard it (BattleCalls).
void MultiplayerManager::RPC(const QString& name, const Peers::Arguments& arguments) {
    if (!Instance) return Log::Warning("Instance of MultiplayerManager is null.");
    Instance->Dispatch(SentTo::kAll, name.toUtf8(), arguments);
    if (Instance->lostLine_) Instance->lostLine_->NoteOrder();
}

void MultiplayerManager::RaiseEvent(int code, const Peers::Arguments& arguments) {
    if (!Instance) return Log::Warning("Instance of MultiplayerManager is null.");
    // Unlike RPC, this leaves out the sending device, so the event doesn't come back to it.
    Instance->Dispatch(SentTo::kOthers, Received::KindOfEvent(code), arguments);
}

// The target is "A" for all or "O" for the others, in either case of letter, or else the exact
// name of a member. The letters are tried first, so a member named "a" can't be reached by name.
// If two share a name, the first one found gets the call.
void MultiplayerManager::RunRPC(const QString& name, const QString& target,
                                const Peers::Arguments& arguments) {
    if (!_isRealtimeMultiplayer) return;
    const auto isTarget = [&](const char* code) { return target.compare(code, Qt::CaseInsensitive) == 0; };
    if (isTarget("A") || isTarget("O"))
        return Dispatch(isTarget("A") ? SentTo::kAll : SentTo::kOthers, name.toUtf8(), arguments);
    const RoomClient::Room* room = RoomClient::Instance ? RoomClient::Instance->room() : nullptr;
    if (room) {
        for (const auto& [number, member] : room->members) {
            if (member.name == target) return Dispatch(uint16_t(number), name.toUtf8(), arguments);
        }
    }
    Log::Warning("RunRPC: could not find player '" + target + "'.");
}

void MultiplayerManager::ForceFullDataResync() {
    // Two devices sending their games could overwrite each other's state, so the master's alone
    // counts.
    if (!Peers::IsMasterClient()) return Log::Warning("Only the master of a room can send its game again.");
    GameTransfer::Instance->SendRunningGame();
    AgreeOnlyOnHexes();
}

// What comes in

void MultiplayerManager::Welcome(const RoomClient::Member& member) {
    // Names are chosen by players and the message is read as markup, hence the escaping.
    Tell(Markup::Escape(member.name) + ' ' + Translate("info-joined the game"));
    AgreeOnlyOnHexes();  // the member may have opened a save
}

void MultiplayerManager::SendGameTo(const RoomClient::Member& member) {
    AgreeOnlyOnHexes();  // a device that loads a game works some things out anew
    // Each device that hears the wish has adjusted its comparison above, but only the master goes
    // on to send, and never to himself.
    if (!Peers::IsMasterClient() || member.number == RoomClient::Instance->room()->me) return;
    Tell(Translate("info-sending map to") + Markup::Escape(member.name) + " ...");
    ForceFullDataResync();
}

// Called when the member leaves, and again when his seat has waited in vain.
void MultiplayerManager::SayGoodbye(const RoomClient::Member& member) {
    const QString name = Markup::Escape(member.name);
    // A member who has just left may still have a seat: `isHere` is false, but his number is among
    // the members, and the message says that he left. Once the number is gone too, the place is
    // lost.
    const bool hasWaited = !member.isHere && !RoomClient::Instance->room()->members.contains(member.number);
    hasWaited ? Tell(Translate("info-room place lost").replace("{0}", name), 4)
              : Tell(name + ' ' + Translate("info-left the game"));
}

void MultiplayerManager::Reconnect() {
    // Without a room client OnCreate adds no LostLine, and there is nothing to reconnect.
    if (lostLine_) lostLine_->Reconnect(RoomClient::Return::Asked);
}
