#include "menus/online/realtime/realtime_multiplayer_menu.h"

#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "host/clock.h"
#include "host/controls/refill.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/loading_screen.h"
#include "menus/online/multiplayer_menu_manager.h"
#include "menus/online/realtime/lobby_chat_menu.h"
#include "menus/online/sessions/multiplayer_games_menu.h"
#include "menus/online/sessions/session_password_menu.h"
#include "online/client/server.h"
#include "online/client/server_utils.h"
#include "online/client/service_base.h"
#include "ports/dialogs.h"
#include "realtime/game_transfer.h"
#include "realtime/last_room.h"
#include "realtime/room_game.h"
#include "realtime/shared_war.h"

#include <QJsonArray>

namespace {

constexpr float kPause = 3;  // seconds between two attempts to connect
constexpr char kGone[] = "server.problems.game_not_found";

RoomClient& Client() {
    return *RoomClient::Instance;
}

// Its own player has come, or another has chosen it at the same moment.
bool HasLostNation(const RoomClient::Room& room) {
    const auto wanted = HostedRoom::NationOf(room.members.at(room.me));
    return std::ranges::any_of(HostedRoom::NationsOf(room), [&](const auto& nation) {
        return nation.name == wanted && nation.player && nation.player->number != room.me;
    });
}

// Of a room's password: it stands in all saves of its war.
QString HashOf(const QString& password) {
    const QByteArray typed = password.trimmed().toUtf8();
    return typed.isEmpty() ? QString() : ServerUtils::Sha256Base64(typed);
}

}  // namespace

void RealtimeMultiplayerMenu::OnCreate() {
    const std::vector<QString> regions = ServiceLine::Regions();
    serverRegion_dropdown.SetOptions({regions.begin(), regions.end()});
    LocalizeTooltip(serverRegion_dropdown, "tooltip-online region");
    serverRegion_dropdown.onValueChanged = [this](int) { ConnectToRegion(); };
    Localize(start_button, "btn-start game");
    start_button.onClick = WithClick([this] { GameTransfer::Instance->StartGame(game_); });
    Localize(leaveRoom_button, "btn-leave game");
    leaveRoom_button.onClick = WithClick([this] { LeaveRoom(); });
}

void RealtimeMultiplayerMenu::Listen() {
    RoomClient& client = Client();
    listener_.Add(client.onConnected, [this] {
        Log::Info("[RealtimeMenu] Connected to master.");
        nextTry_ = 0;
        lobby_ = {};  // he may have hung up in it
        isOffering_ = false;
        WarnInChina();
    });
    listener_.Add(client.onDisconnected, [this](const QString& cause) {
        Log::Warning("[RealtimeMenu] Disconnected: " + cause);
        LoadingScreen::instance->Hide();
        if (!lobby_.room.isEmpty())  // his seat waits
            wish_ = {lobby_.war, lobby_.room, RoomClient::Return::ByItself};
        const bool isUnasked = wish_ && wish_->how == RoomClient::Return::ByItself;
        if (isUnasked && cause == Sockets::kHungUp) wish_.reset();  // he may play on at another device
        ForgetRoom({});
    });
    listener_.Add(client.onLobbyChanged, [this] {
        CreateWantedRoom();
        GoOn();
    });
    listener_.Add(client.onJoined, [this] { EnterRoom(); });
    listener_.Add(client.onRefused, [this](const QString& why) { TellRefusal(why); });
    listener_.Add(client.onLeft, [this](const QString& why) {
        Log::Info("[RealtimeMenu] Left the room.");
        ForgetRoom(why);
    });
    listener_.Add(client.onRoomChanged, [this] { NoteOffer(); });
    listener_.Add(client.onMemberChanged, [this](const RoomClient::Member&) {
        if (!IsGameRunning() && HasLostNation(*Client().room())) Introduce();
        GoOn();
    });
    listener_.Add(client.onMemberCame, [this](const RoomClient::Member& member) {
        Log::Info("[RealtimeMenu] Player entered the room: " + member.name);
        GoOn();
    });
    listener_.Add(client.onMemberWent, [this](const RoomClient::Member& member) {
        Log::Info("[RealtimeMenu] Player left the room: " + member.name);
        GoOn();
    });
    listener_.Add(client.onMasterChanged, [this](int before) {
        isOffering_ = false;
        if (!IsGameRunning()) TellNewHost(before);
        GoOn();
    });
    listener_.Add(GameTransfer::Instance->onLoading, [this](bool isLoading) {
        LoadingScreen::Cover(isLoading);
        GoOn();  // the start has failed, and somebody has come meanwhile
    });
}

void RealtimeMultiplayerMenu::OnDestroy() {
    listener_.End();
    if (!RoomClient::Instance || (Client().room() && IsGameRunning())) return;
    LeaveRoom();  // he plays something else
}

QObject* RealtimeMultiplayerMenu::chat() const {
    return &chat_;
}

void RealtimeMultiplayerMenu::OpenChatBeside() {
    chat_.Open();
}

void RealtimeMultiplayerMenu::OnShow() {
    OnlineScreen::OnShow();
    serverRegion_dropdown.SetValueWithoutNotify(
        std::max(0, int(serverRegion_dropdown.options().indexOf(ServiceLine::PreferredRegion()))));
    nextTry_ = 0;
    if (!listener_.isOn()) Listen();
    OnFrame();  // whether anybody answers, he reads once it has been tried
    GoOn();
}

void RealtimeMultiplayerMenu::OnHide() {
    OnlineScreen::OnHide();
    wish_.reset();
}

void RealtimeMultiplayerMenu::GoOnWith(int war, RoomClient::Return how) {
    const auto last = LastRoom::Find();
    wish_ = {war, last && last->war == war ? last->name : QString(), how};
    GoOn();
}

// Whatever friends have pressed, each comes to the others (Reunion).
void RealtimeMultiplayerMenu::GoOn() {
    using Reunion::Step;
    if (Client().room()) TellWhatIsLost();
    const Reunion::Next next = FindNext();
    switch (next.step) {
        case Step::Wait:
            break;
        case Step::Enter:
            JoinRoom(next.room, wish_->how);
            break;
        case Step::Host:
            HostAgain();
            return;
        case Step::Offer:
            Log::Guard("OfferGame", [this] { OfferGame(); });
            break;
        case Step::PassLead:
            Client().PassLead(next.member);
            break;
        case Step::GiveUp:
            GiveUp();
            break;
    }
    Refresh();
}

Reunion::Next RealtimeMultiplayerMenu::FindNext() const {
    const bool isStarting = GameTransfer::Instance->phase() != GameTransfer::Phase::None;
    if (Client().room())
        return isStarting ? Reunion::Next()
                          : Reunion::FindNext({.room = Client().room(), .isOffering = isOffering_});
    if (!wish_ || !shown() || !Client().hasAllRooms() || Client().isEntering()) return {};
    return Reunion::FindNext(
        {.rooms = Client().rooms(), .wish = *wish_, .hasSave = SharedWar::FindSave(wish_->war).has_value()});
}

void RealtimeMultiplayerMenu::GiveUp() {
    wish_.reset();
    const RoomClient::Room* const room = Client().room();
    const bool hasPlayed = room && room->battle > 0;  // though nobody has saved it
    if (hasPlayed) LastRoom::Forget();
    ShowText(!room || hasPlayed ? kGone : "info-host left game");
    LeaveRoom();
}

void RealtimeMultiplayerMenu::HostAgain() {
    const auto save = SharedWar::FindSave(std::exchange(wish_, {})->war);
    MultiplayerGamesMenu::instance->HostAgain(*save);
}

// --- The service

void RealtimeMultiplayerMenu::OnFrame() {
    if (!Client().isConnected() && !Client().isConnecting() && Clock::RealTime() >= nextTry_)
        ConnectToRealtimeServices();
}

void RealtimeMultiplayerMenu::ConnectToRealtimeServices() {
    nextTry_ = Clock::RealTimeIn(kPause);
    if (PlayerSettings::Instance().Username.trimmed().isEmpty())
        return Log::Warning("[RealtimeMenu] Cannot connect to multiplayer, invalid username.");
    if (!Client().Connect(ServiceLine::PreferredRegion())) Refresh();
}

void RealtimeMultiplayerMenu::ConnectToRegion() {
    const QString region = serverRegion_dropdown.text();
    PlayerSettings::Instance().DefaultServerRegion = region;
    Log::Info("[RealtimeMenu] Changing server region to: " + region);
    Client().HangUp();
    nextTry_ = 0;
    Refresh();
}

void RealtimeMultiplayerMenu::WarnInChina() {
    static const QStringList kFar = {"ASIA", "HK", "JP", "KR"};
    const GameLanguages language = PlayerSettings::Instance().Language;
    const bool isChinese = language == GameLanguages::CNS || language == GameLanguages::CNT;
    if (isChinese && kFar.contains(Client().region())) ShowText("warning-no server in china");
}

// --- Rooms

void RealtimeMultiplayerMenu::CreateRoom(const GameData& game, const QString& description,
                                         const QString& password) {
    loadingIndicator.SetVisible(true);
    wish_.reset();
    game_ = std::make_shared<GameData>(game);
    const QString typed = HashOf(password);
    if (!typed.isEmpty() || !game.map->HasBegun()) game_->roomPassword = typed;  // else that of its war
    RoomGame::Prepare(*game_);
    SharedWar::NoteEvening(*game_);
    wanted_ = HostedRoom::Describe(*game_, description, game_->roomPassword);
    CreateWantedRoom();
    Refresh();
}

void RealtimeMultiplayerMenu::CreateWantedRoom() {
    const bool isMoving = Client().isEntering() || Client().isLeaving();
    if (!wanted_ || !Client().isConnected() || isMoving) return;
    if (Client().room() && !IsHost()) return LeaveRoom();  // else his friends stay with him
    isOffering_ = true;
    gamesRoom_ = Client().room() ? Client().room()->name : wanted_->name;
    Client().CreateRoom(*std::exchange(wanted_, {}));
}

void RealtimeMultiplayerMenu::ForgetPlans() {
    wanted_.reset();
    wish_.reset();
}

void RealtimeMultiplayerMenu::JoinRoom(const QString& name, RoomClient::Return how) {
    const auto found = Client().rooms().find(name);
    if (found == Client().rooms().end())
        return Log::Info("[RealtimeMenu] The room you want to join is null.");
    if (Client().isEntering()) return Log::Info("[RealtimeMenu] Already joining a room, please wait.");
    if (!MayPlay(found->second.properties)) return wish_.reset();
    if (!found->second.isLocked || found->second.waits) return Client().JoinRoom(name, {}, how);
    wish_.reset();
    Log::Info("[RealtimeMenu] The room you want to join is password protected.");
    _sessionPasswordMenu.OpenForRoom([this, name](const QString& password) {
        if (Client().rooms().contains(name)) return Client().JoinRoom(name, HashOf(password));
        Log::Info("[RealtimeMenu] The room you want to join is null, closed, or invisible.");
        _sessionPasswordMenu.Close();
        ShowText(kGone);
    });
}

bool RealtimeMultiplayerMenu::MayPlay(const QJsonObject& room) const {
    const std::vector<QString> others = HostedRoom::FindOtherMods(room);
    if (others.empty()) {
        const bool isAlike = HostedRoom::HasSameCatalogues(room);
        if (!isAlike) ShowText("error-other catalogues");
        return isAlike;
    }
    const QString names = JoinNames(QStringList(others.begin(), others.end()));
    Log::Info("[RealtimeMenu] Mods don't match the room's: " + names);
    ShowText("error-mods content mismatch", names);
    return false;
}

void RealtimeMultiplayerMenu::LeaveRoom() {
    if (!Client().room()) return;
    if (!IsGameRunning()) Client().SetOpen(false);  // until somebody else offers his game
    Client().LeaveRoom();
}

void RealtimeMultiplayerMenu::EnterRoom() {
    Log::Info("[RealtimeMenu] Joined the room.");
    wish_.reset();
    _sessionPasswordMenu.Close();
    if (wanted_) return CreateWantedRoom();  // he has chosen to host something meanwhile
    const RoomClient::Room& room = *Client().room();
    if (room.name != gamesRoom_) {
        game_.reset();
        isOffering_ = false;
    }
    judged_ = QJsonValue::Undefined;
    offer_.reset();
    NoteOffer();
}

// What the host offers to play, or the battle that has begun
void RealtimeMultiplayerMenu::NoteOffer() {
    loadingIndicator.SetVisible(false);
    const RoomClient::Room& room = *Client().room();
    const bool isLobby = !IsGameRunning();
    lobby_ = isLobby ? Reunion::Wish{SharedWar::NumberOf(room), room.name} : Reunion::Wish();
    const auto before = std::exchange(offer_, HostedRoom::OfferOf(room));
    if (offer_ != before && !MayPlay(room.properties)) return LeaveRoom();
    const bool isKnown = room.members.at(room.me).properties.contains(RoomProperties::IS_READY);
    if (isLobby && (offer_ != before || !isKnown)) Introduce();
    GoOn();
}

// The nation that he has chosen if it is still there, else his own, unless the computer leads that one, or
// somebody who can't go back to one of his.
static QString ClaimNation(const RoomClient::Room& room) {
    const auto nations = HostedRoom::NationsOf(room);
    const RoomClient::Member& me = room.members.at(room.me);
    const auto find = [&](const QString& name) {
        const auto found = std::ranges::find(nations, name, &HostedRoom::Nation::name);
        return found == nations.end() || found->isComputer ? nullptr : &*found;
    };
    const auto isFree = [&](const HostedRoom::Nation* nation) {
        return nation && (!nation->player || nation->player == &me);
    };
    if (isFree(find(HostedRoom::NationOf(me)))) return HostedRoom::NationOf(me);
    const auto* const own = find(RoomGame::OwnNationOf(me, room));
    if (!own) return {};
    if (isFree(own) || isFree(find(RoomGame::OwnNationOf(*own->player, room)))) return own->name;
    Dialogs::ShowMessage(
        Translate("info-room nation taken").replace("{0}", Markup::Escape(own->player->name)), 4);
    return {};
}

void RealtimeMultiplayerMenu::Introduce() {
    const RoomClient::Room& room = *Client().room();
    const HowFar save = SharedWar::FindReached(SharedWar::NumberOf(room));
    const QString reached = save.isNone() && game_ ? QString(Reunion::kNewWar) : save.Write();
    Client().SetMyProperties({{RoomProperties::NAME, ClaimNation(room)},
                              {RoomProperties::IS_READY, false},
                              // At another device of his there may be a save.
                              {RoomProperties::REACHED, reached.isEmpty() ? QJsonValue() : reached}});
    Client().OpenLobby();
}

// Before it is played on. Until the latest save is offered, he may be the one who has it.
void RealtimeMultiplayerMenu::TellWhatIsLost() {
    const RoomClient::Room& room = *Client().room();
    const RoomClient::Member* const host = Reunion::FindHost(room);
    const QJsonValue offered = room.properties[RoomProperties::EVENINGS].toArray().last();
    const bool hasTold = room.members.at(room.me).properties.contains(RoomProperties::IS_READY);
    const bool isLatest = hasTold && host && host->number != room.me &&
                          HowFar::Read(offered.toString()) ==
                              HowFar::Read(host->properties[RoomProperties::REACHED].toString());
    if (!(isLatest || IsGameRunning()) || std::exchange(judged_, offered) == offered) return;
    if (!SharedWar::LosesOrdersIn(room)) return;
    const QString news = Translate("info-orders lost");
    IsGameRunning() ? GameTransfer::Instance->TellInBattleToo(news)
                    : Dialogs::ShowMessage(news, Dialogs::kUntilRead);
}

void RealtimeMultiplayerMenu::TellNewHost(int before) const {
    const RoomClient::Room& room = *Client().room();
    const auto former = room.members.find(before);
    if (former == room.members.end()) return ShowText("info-host left game");
    const RoomClient::Member* const host = Reunion::FindHost(room);
    const bool isNews =
        former->second.isHere && host && host->number == room.master && host->number != room.me;
    if (!isNews || SharedWar::NumberOf(room) == 0) return;
    Dialogs::ShowMessage(Translate("info-room newest save").replace("{0}", Markup::Escape(host->name)), 4);
}

// Rules, nations and people stay as the former host has arranged them, and all if it was he himself.
void RealtimeMultiplayerMenu::OfferGame() {
    const RoomClient::Room& room = *Client().room();
    isOffering_ = true;
    const int war = SharedWar::NumberOf(room);
    const bool isLatest = game_ && !game_->evenings.empty() &&
                          HowFar::Read(game_->evenings.back()) == SharedWar::FindReached(war);
    if (const auto save = SharedWar::FindSave(war); save && !isLatest)
        game_ = Utils::ReadGame(save->filePath());
    if (!game_) return;  // his program has ended meanwhile
    gamesRoom_ = room.name;
    RoomGame::Prepare(*game_);
    SharedWar::NoteEvening(*game_);
    HostedRoom::KeepOffers(*game_);
    HostedRoom::DescribeAnew(*game_);
    Client().OpenLobby();
}

bool RealtimeMultiplayerMenu::IsHost() const {
    return Client().isMaster() && !IsGameRunning();
}

bool RealtimeMultiplayerMenu::IsGameRunning() const {
    return RoomGame::IsRunning(*Client().room());
}

void RealtimeMultiplayerMenu::ForgetRoom(const QString& why) {
    isOffering_ = false;
    lobby_ = {};
    if (!why.isEmpty()) Dialogs::ShowMessage(Translate(why), Dialogs::kUntilRead);
    if (!wanted_) loadingIndicator.SetVisible(false);
    CreateWantedRoom();
    GoOn();
}

void RealtimeMultiplayerMenu::TellRefusal(const QString& why) {
    loadingIndicator.SetVisible(false);
    if (wish_ && why == kGone) return;  // he goes on from the list
    wish_.reset();
    if (!Client().isCreating()) return ShowText(why);
    Log::Error("[RealtimeMenu] Failed to create room.");
    ShowText("error-unexpected");
}

// --- What is shown

void RealtimeMultiplayerMenu::Refresh() {
    const bool isInRoom = Client().room();
    header_rooms.SetVisible(!isInRoom);
    header_players.SetVisible(isInRoom);
    if (isInRoom) {
        RefreshPlayersSlots();
    } else {
        RefreshRoomsUI();
    }
}

void RealtimeMultiplayerMenu::RefreshRoomsUI() {
    const bool isThere = Client().isConnected();
    players_text =
        isThere ? Translate("txt-players in lobby") + QString::number(std::max(0, Client().people() - 1))
        : Client().isConnecting() ? Translate("txt-loading")
                                  : Translate("error-cannot reach server");
    Refill(rooms, Client().rooms(), [this](RealtimeRoomSlot& row, const auto& entry) {
        row.Setup(entry.second);
        row.slotButton.onClick = WithClick([this, name = entry.first] { JoinRoom(name); });
    });
    const bool awaitsFriends = wish_.has_value();
    const QString advice = Translate(awaitsFriends ? "info-room awaited" : "txt-no games hosted");
    empty = rooms.IsEmpty() && isThere ? advice : QString();
    if (awaitsFriends && isThere && !rooms.IsEmpty()) players_text = advice;  // among strangers' rooms
}

void RealtimeMultiplayerMenu::RefreshPlayersSlots() {
    const RoomClient::Room& room = *Client().room();
    empty = QString();
    scenario_text = Markup::Escape(HostedRoom::BattleIn(room));
    description_text = Markup::Escape(room.properties[RoomProperties::DESCRIPTION].toString());
    rules_text = HostedRoom::RulesOf(room.properties);

    const std::vector<HostedRoom::Nation> nations = HostedRoom::NationsOf(room);
    std::vector<std::function<void(RealtimePlayerSlot&)>> rows;
    for (const HostedRoom::Nation& nation : nations)
        rows.push_back([&nation](RealtimePlayerSlot& row) { row.Setup(nation); });
    // Below them, so that no nation moves when somebody takes one.
    for (const auto& [number, member] : room.members) {
        const bool plays = std::any_of(nations.begin(), nations.end(),
                                       [&](const auto& nation) { return nation.player == &member; });
        if (!plays) rows.push_back([&member](RealtimePlayerSlot& row) { row.Setup(member); });
    }
    Refill(players, rows, [](RealtimePlayerSlot& row, const auto& setup) { setup(row); });

    hint = Advise(nations);
    const bool isOffered = isOffering_ && game_ && !Client().isCreating();  // else they are ready for another
    start_button.SetVisible(IsHost() && isOffered && HostedRoom::CanStart(room));
}

// What has to happen before he can play
QString RealtimeMultiplayerMenu::Advise(const std::vector<HostedRoom::Nation>& nations) const {
    const RoomClient::Room& room = *Client().room();
    const RoomClient::Member& me = room.members.at(room.me);
    QStringList away, unready, absent;
    for (const auto& [number, member] : room.members) {
        if (!member.isHere) away << Markup::Escape(member.name);
        const bool isReady = HostedRoom::IsReady(member) && !HostedRoom::NationOf(member).isEmpty();
        if (member.isHere && !isReady && number != room.me) unready << Markup::Escape(member.name);
    }
    for (const HostedRoom::Nation& nation : nations) {
        if (!nation.absent.isEmpty()) absent << Markup::Escape(nation.absent);
    }
    const auto await = [](const QStringList& names) {
        return Translate("txt-waiting for").replace("{0}", JoinNames(names));
    };
    if (IsGameRunning()) return Client().isMaster() ? await(away) : Translate("txt-receiving data");
    if (HostedRoom::NationOf(me).isEmpty()) return Translate("info-room choose nation");
    if (!HostedRoom::IsReady(me)) return Translate("info-room be ready");
    if (!unready.isEmpty()) return await(unready);
    const bool canStart = HostedRoom::CanStart(room);
    if (!away.isEmpty() && !(canStart && isOffering_)) return await(away);
    if (room.members.size() < HostedRoom::MIN_PLAYERS) return Translate("info-room needs people");
    if (!canStart) return Translate("info-room needs nations");
    if (!absent.isEmpty()) return Translate("info-room lacks people").replace("{0}", JoinNames(absent));
    return Client().isMaster() ? QString() : Translate("info-room wait for host");
}
