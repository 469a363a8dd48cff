#include "menus/online/realtime/realtime_multiplayer_menu.h"

#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "host/clock.h"
#include "host/controls/refill.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/loading_screen.h"
#include "menus/online/multiplayer_menu_manager.h"
#include "menus/online/realtime/lobby_chat_menu.h"
#include "menus/online/sessions/session_password_menu.h"
#include "online/client/server.h"
#include "online/client/service_base.h"
#include "ports/dialogs.h"
#include "realtime/game_transfer.h"
#include "realtime/last_room.h"
#include "realtime/room_game.h"
#include "realtime/shared_war.h"

namespace {

constexpr float kPause = 3;       // seconds between two attempts to connect
constexpr float kLineTakes = 70;  // of somebody else; his program goes back by itself after a minute
constexpr float kNewsTakes = 1;   // that whoever has just come leads the room, since he has its game
constexpr float kFollows = 180;   // a host who has left his lobby, and may only change what he hosts

RoomClient& Client() {
    return *RoomClient::Instance;
}

}  // namespace

void RealtimeMultiplayerMenu::OnCreate() {
    const std::vector<QString> regions = ServiceLine::Regions();
    serverRegion_dropdown.SetOptions({regions.begin(), regions.end()});
    LocalizeTooltip(serverRegion_dropdown, "tooltip-online region");
    serverRegion_dropdown.onValueChanged = [this](int) { ConnectToRegion(); };
    Localize(start_button, "btn-start game");
    start_button.onClick = WithClick([this] {
        // Whoever comes late reads by it whether some of his turns are undone.
        const RoomClient::Room& room = *Client().room();
        const bool goesBack = room.properties[RoomProperties::GOES_BACK].toBool();
        const QJsonValue reached = room.members.at(room.me).properties[RoomProperties::REACHED];
        Client().SetRoomProperties({{RoomProperties::BEGAN_AT, goesBack ? QJsonValue() : reached}});
        GameTransfer::Instance->StartGame(game_);
    });
    Localize(leaveRoom_button, "btn-leave game");
    leaveRoom_button.onClick = WithClick([this] { LeaveRoom(); });
}

void RealtimeMultiplayerMenu::Listen() {
    RoomClient& client = Client();
    listener_.Add(client.onConnected, [this] {
        Log::Info("[RealtimeMenu] Connected to master.");
        nextTry_ = 0;
        WarnInChina();
    });
    listener_.Add(client.onDisconnected, [this](const QString& cause) {
        Log::Warning("[RealtimeMenu] Disconnected: " + cause);
        LoadingScreen::instance->Hide();
        ForgetRoom({});
    });
    listener_.Add(client.onLobbyChanged, [this] {
        CreateWantedRoom();
        Refresh();
    });
    listener_.Add(client.onJoined, [this] { EnterRoom(); });
    listener_.Add(client.onRefused, [this](const QString& why) { TellRefusal(why); });
    listener_.Add(client.onLeft, [this](const QString& why) {
        Log::Info("[RealtimeMenu] Left the room.");
        ForgetRoom(why);
    });
    listener_.Add(client.onRoomChanged, [this] { Refresh(); });
    // Of a host who goes back the battle tells (GameTransfer).
    listener_.Add(client.onScene, [](const QString&) {
        if (!Client().room()->properties[RoomProperties::GOES_BACK].toBool()) TellWhatIsUndone();
    });
    listener_.Add(client.onMemberChanged, [this](const RoomClient::Member&) {
        PassLead();
        Refresh();
    });
    listener_.Add(client.onMemberCame, [this](const RoomClient::Member& member) {
        Log::Info("[RealtimeMenu] Player entered the room: " + member.name);
        Client().room()->awaitsSomebody() ? Refresh() : AwaitRunningGame();
    });
    listener_.Add(client.onMemberWent, [this](const RoomClient::Member& member) {
        Log::Info("[RealtimeMenu] Player left the room: " + member.name);
        Refresh();
    });
    // A running game comes from the next one, if he has it.
    listener_.Add(client.onMasterChanged, [this](int before) {
        if (IsGameRunning() && !Client().isMaster()) return Refresh();
        const auto& members = Client().room()->members;
        const auto former = members.find(before);
        const bool isThere = former != members.end() && former->second.isHere;
        isThere ? TellNewLead() : ShowText("info-host left game");
        IsGameRunning() ? AwaitRunningGame() : FollowNewLead(former != members.end() && !isThere);
    });
    listener_.Add(GameTransfer::Instance->onLoading, [this](bool isLoading) {
        LoadingScreen::Cover(isLoading);
        PassLead();  // the start has failed, and somebody has come meanwhile
    });
}

void RealtimeMultiplayerMenu::OnDestroy() {
    listener_.End();
    if (!RoomClient::Instance || (Client().room() && IsGameRunning())) return;
    Client().room() ? Client().Disconnect() : Client().LeaveRoom(true);  // he plays something else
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
    Refresh();
}

void RealtimeMultiplayerMenu::OnHide() {
    OnlineScreen::OnHide();
    lookingForSeat_.Stop();
}

void RealtimeMultiplayerMenu::TellThatRoomIsGone(const QString& host) {
    roomIsGone_ = Translate("info-room is gone").replace("{0}", Markup::Escape(host));
    Dialogs::ShowMessage(roomIsGone_, Dialogs::kUntilRead);
}

void RealtimeMultiplayerMenu::LookForSeat(int war, std::function<void()> orElse) {
    lookingForSeat_.Stop();
    lookingForSeat_ = StartRoutine(CR_LookForSeat(war, std::move(orElse)));
}

Routine RealtimeMultiplayerMenu::CR_AwaitList() {
    const auto hasList = std::make_shared<bool>(false);
    while (!*hasList || !Client().isConnected()) {  // the line may break, or the list be asked for anew
        *hasList = false;
        while (!Client().isConnected()) co_await NextFrame();
        Client().AwaitRooms([hasList] { *hasList = true; });
        while (!*hasList && Client().isConnected()) co_await NextFrame();
    }
}

Routine RealtimeMultiplayerMenu::CR_LookForSeat(int war, std::function<void()> orElse) {
    co_await CR_AwaitList();
    if (Client().room() || Client().isEntering()) co_return;
    const auto& rooms = Client().rooms();
    const auto last = LastRoom::Find();
    if (war == 0 && last) war = last->war;          // he has no save
    const bool isOfWar = last && last->war == war;  // in another one his seat may wait, too
    const auto own = isOfWar ? rooms.find(last->name) : rooms.end();
    const bool hasSeat = own != rooms.end() && own->second.waits;
    const auto friends = SharedWar::FindRoom(war);  // perhaps in a newer one, since all have left his
    if (friends || hasSeat) {
        JoinRoom(friends ? *friends : last->name);
        co_return;
    }
    const auto mayBeIt = [war](const auto& room) {  // with other friends he may play another war
        return room.second.waits && (war == 0 || room.second.properties[RoomProperties::WAR].toInt() == war);
    };
    if (std::ranges::none_of(rooms, mayBeIt)) {
        if (isOfWar) LastRoom::Forget();
        orElse();
    }
    const std::function<std::optional<QString>()> find = [war] { return SharedWar::FindRoom(war); };
    co_await CR_AwaitRoom(find);
}

// Into the next room that he opens, if it is soon and for the same battle: he may have changed its rules. Or
// back into this one, if his line was lost.
Routine RealtimeMultiplayerMenu::CR_FollowHost(QString host, bool hasLostLine) {
    const QString left = hasLostLine ? QString() : Client().room()->name;
    const QJsonValue scenario = Client().room()->properties[RoomProperties::SCENARIO];
    const double end = Clock::RealTimeIn(kFollows);
    LeaveRoom();
    co_await Until([] { return !Client().room(); });
    co_await CR_AwaitList();
    const std::function<std::optional<QString>()> find = [&]() -> std::optional<QString> {
        for (const auto& [name, room] : Client().rooms()) {
            const bool isNext = room.host == host && name != left;
            const bool isOpen = room.waits || !room.isLocked;
            if (isNext && isOpen && room.properties[RoomProperties::SCENARIO] == scenario) return name;
        }
        return {};
    };
    co_await CR_AwaitRoom(find, end);
    lookingForSeat_ = {};
    Refresh();  // he no longer waits
}

Routine RealtimeMultiplayerMenu::CR_AwaitRoom(std::function<std::optional<QString>()> find, double end) {
    const auto isInRoom = [] { return Client().room() || Client().isEntering(); };
    co_await Until([&] { return isInRoom() || find() || Clock::RealTime() > end; });
    if (isInRoom() || !find()) co_return;
    Dialogs::Withdraw(Translate(kNoRoomYet));
    JoinRoom(*find());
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
    game_ = std::make_shared<GameData>(game);
    RoomGame::Prepare(*game_);
    wanted_ = HostedRoom::Describe(*game_, description, password);
    wanted_->inside[RoomProperties::GOES_BACK] = SharedWar::GoesBackTo(game);
    gamesRoom_ = wanted_->name;
    const RoomClient::Room* const room = Client().room();
    // He changes what he offers. His friends follow him, instead of going on there with their own saves.
    const bool isSameWar = room && wanted_->inside[RoomProperties::WAR] == SharedWar::NumberOf(*room);
    if (isSameWar && !IsGameRunning())
        Client().SetRoomProperties({{RoomProperties::WAR, {}}, {RoomProperties::PEOPLE, {}}});
    if (room) LeaveRoom();
    CreateWantedRoom();
}

void RealtimeMultiplayerMenu::CreateWantedRoom() {
    if (!wanted_ || !Client().isConnected() || Client().room()) return;
    isCreating_ = true;
    Client().CreateRoom(*std::exchange(wanted_, {}));
}

void RealtimeMultiplayerMenu::JoinRoom(const QString& name) {
    const auto found = Client().rooms().find(name);
    if (found == Client().rooms().end())
        return Log::Info("[RealtimeMenu] The room you want to join is null.");
    if (Client().isEntering()) return Log::Info("[RealtimeMenu] Already joining a room, please wait.");
    if (!MayPlay(found->second.properties)) return;
    if (!found->second.isLocked || found->second.waits) return Client().JoinRoom(name);
    Log::Info("[RealtimeMenu] The room you want to join is password protected.");
    _sessionPasswordMenu.OpenForRoom([this, name](const QString& password) {
        if (Client().rooms().contains(name)) return Client().JoinRoom(name, password);
        Log::Info("[RealtimeMenu] The room you want to join is null, closed, or invisible.");
        _sessionPasswordMenu.Close();
        ShowText("server.problems.game_not_found");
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
    if (!IsGameRunning()) {
        Client().SetOpen(false);
        Client().SetWaiting(0);
    }
    Client().LeaveRoom();
}

// Unless a friend leads it this evening, or the computer.
static QString ClaimOwnNation(const RoomClient::Room& room) {
    const auto nations = HostedRoom::NationsOf(room);
    const QString name = RoomGame::OwnNationOf(room.members.at(room.me), room);
    const auto own = std::ranges::find(nations, name, &HostedRoom::Nation::name);
    if (own == nations.end() || own->isComputer) return {};
    if (!own->player || own->player->number == room.me) return name;
    Dialogs::ShowMessage(
        Translate("info-room nation taken").replace("{0}", Markup::Escape(own->player->name)), 4);
    return {};
}

void RealtimeMultiplayerMenu::EnterRoom() {
    Log::Info("[RealtimeMenu] Joined the room.");
    isCreating_ = false;
    loadingIndicator.SetVisible(false);
    _sessionPasswordMenu.Close();
    Dialogs::Withdraw(roomIsGone_);
    const RoomClient::Room& room = *Client().room();
    if (!MayPlay(room.properties)) return LeaveRoom();  // the service has led him to friends
    if (room.name != gamesRoom_) game_.reset();
    if (room.members.contains(room.master)) host_ = room.members.at(room.master).name;
    if (!IsGameRunning()) {
        const QString reached = SharedWar::FindReached(SharedWar::NumberOf(room));
        Client().SetMyProperties({{RoomProperties::NAME, ClaimOwnNation(room)},
                                  {RoomProperties::IS_READY, false},
                                  // At another device of his there may be a save.
                                  {RoomProperties::REACHED, reached.isEmpty() ? QJsonValue() : reached}});
        Client().SetOpen(true);  // he may have lost the line while it was starting
        Client().SetWaiting(0);
    } else {
        TellWhatIsUndone();
    }
    AwaitRunningGame();
}

void RealtimeMultiplayerMenu::TellWhatIsUndone() {
    if (SharedWar::IsUndoneIn(*Client().room())) BattleCalls::Instance->onVoidOrder();
}

// Whoever has played on after the others had gone hosts the battle, else that would be undone.
void RealtimeMultiplayerMenu::PassLead() {
    const bool isStarting = GameTransfer::Instance->phase() != GameTransfer::Phase::None;
    if (!Client().isMaster() || IsGameRunning() || isStarting || !game_) return;
    const RoomClient::Room& room = *Client().room();
    // A friend who has waited for the room may be quicker than the service's word of what the host has.
    if (!room.members.at(room.me).properties.contains(RoomProperties::IS_READY)) return;
    const int latest = SharedWar::FindHost(room);
    if (latest == 0 || latest == room.me) return;
    Client().SetRoomProperties({{RoomProperties::GOES_BACK, QJsonValue()}});
    Client().PassLead(latest);
}

void RealtimeMultiplayerMenu::TellNewLead() {
    const RoomClient::Room& room = *Client().room();
    const QString name = Markup::Escape(room.members.at(room.master).name);
    Dialogs::ShowMessage(Translate("info-room newest save").replace("{0}", name), 4);
}

// The room goes on with the latest save that is there. Without any it ends with its host, who may open
// another; or if he has chosen an older one, or has lost the line while it was starting.
void RealtimeMultiplayerMenu::FollowNewLead(bool wasStarting) {
    const RoomClient::Room& room = *Client().room();
    const int latest = SharedWar::FindHost(room);
    const bool wentBack = room.properties[RoomProperties::GOES_BACK].toBool();
    if (latest == 0 || wentBack || wasStarting) {
        lookingForSeat_.Stop();
        lookingForSeat_ = StartRoutine(CR_FollowHost(host_, wasStarting));
        return;
    }
    if (latest != room.master) return Client().PassLead(latest);
    host_ = room.members.at(latest).name;
    if (Client().isMaster()) Log::Guard("HostOwnSave", [this] { HostOwnSave(); });
    Refresh();
}

void RealtimeMultiplayerMenu::HostOwnSave() {
    const RoomClient::Room& room = *Client().room();
    game_ = Utils::ReadGame(SharedWar::FindSave(SharedWar::NumberOf(room)).value().filePath());
    gamesRoom_ = room.name;
    RoomGame::Prepare(*game_);
    HostedRoom::KeepOffers(*game_);
    HostedRoom::DescribeAnew(*game_);
    Client().SetOpen(true);  // whoever has left may have closed it
}

// If he leads the room, nobody who is there has it. Somebody who has lost the line may bring it back.
void RealtimeMultiplayerMenu::AwaitRunningGame() {
    Refresh();
    CancelCall("GoOn");
    const auto isInVain = [] {
        return Client().isMaster() && GameTransfer::Instance->phase() == GameTransfer::Phase::Awaited;
    };
    if (!isInVain()) return;
    const bool awaits = Client().room()->awaitsSomebody();
    CallLater("GoOn", awaits ? kLineTakes : kNewsTakes, [isInVain, awaits] {
        if (isInVain()) GoOnWithSave(awaits);
    });
}

// They have taken a break: what he left there is the room's, unless somebody was awaited, who may have played
// on. Without it he may have an older save to host.
void RealtimeMultiplayerMenu::GoOnWithSave(bool hasAwaited) {
    const RoomClient::Room& room = *Client().room();
    const int war = SharedWar::NumberOf(room);
    const auto save = SharedWar::FindSave(war);
    const bool isLatest = SharedWar::HasSaveOf(room) && !hasAwaited;
    bool isHis = false;  // others play at this device, too
    const auto goOn = [&] {
        const auto game = Utils::ReadGame(save->filePath());
        isHis = std::ranges::any_of(game->listOfPlayers, &Player::IsLocalClientPlayer);
        if (isHis) GameTransfer::Instance->GoOnWith(*game);
    };
    if (isLatest && Log::Guard("GoOnWithSave", goOn) && isHis) return;
    Client().LeaveRoom(true);
    MultiplayerMenuManager::Instance->OfferToHostAgain(war, "server.problems.game_not_found");
}

bool RealtimeMultiplayerMenu::IsGameRunning() const {
    return RoomGame::IsRunning(*Client().room());
}

void RealtimeMultiplayerMenu::ForgetRoom(const QString& why) {
    isCreating_ = false;
    if (!why.isEmpty()) ShowText(why);
    if (!wanted_) loadingIndicator.SetVisible(false);
    CreateWantedRoom();
    Refresh();
}

void RealtimeMultiplayerMenu::TellRefusal(const QString& why) {
    loadingIndicator.SetVisible(false);
    if (!std::exchange(isCreating_, false)) return ShowText(why);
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
    const bool awaitsFriends = lookingForSeat_.IsRunning();
    const QString advice = Translate(awaitsFriends ? "info-room awaited" : "txt-no games hosted");
    empty = rooms.IsEmpty() && isThere ? advice : QString();
    if (awaitsFriends && isThere && !rooms.IsEmpty()) players_text = advice;  // among strangers' rooms
}

void RealtimeMultiplayerMenu::RefreshPlayersSlots() {
    const RoomClient::Room& room = *Client().room();
    empty = QString();
    scenario_text = Markup::Escape(LocalizedScenario(room.properties[RoomProperties::SCENARIO].toString()));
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

    QStringList absent;
    for (const HostedRoom::Nation& nation : nations) {
        if (!nation.absent.isEmpty()) absent << Markup::Escape(nation.absent);
    }
    const char* obstacle = HostedRoom::FindObstacle(room);
    const bool lacksGame = Client().isMaster() && !game_;
    const RoomClient::Member& me = room.members.at(room.me);
    const char* advice = IsGameRunning() && Client().isMaster() ? "txt-waiting for human player"
                         : IsGameRunning()                      ? "txt-receiving data"
                         : lacksGame                            ? "info-room lacks game"
                         : HostedRoom::NationOf(me).isEmpty()   ? "info-room choose nation"
                         : !HostedRoom::IsReady(me)             ? "info-room be ready"
                         : obstacle                             ? obstacle
                         : !absent.empty()                      ? "info-room lacks people"
                         : !Client().isMaster()                 ? "info-room wait for host"
                                                                : nullptr;
    hint = advice ? Translate(advice).replace("{0}", JoinNames(absent)) : QString();
    start_button.SetVisible(Client().isMaster() && !obstacle && !IsGameRunning());
    start_button.Refuse(lacksGame ? Translate("info-room lacks game") : QString());
}
