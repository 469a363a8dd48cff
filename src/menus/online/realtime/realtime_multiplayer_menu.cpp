/*
 * Turns what Meeting and RoomClient report into the lobby's two views. When the meeting changes,
 * Refresh asks whether the client is in a room and then fills either the list of rooms or the rows
 * of players. Presses go the other way, mostly to the meeting. Inside a room the list of rooms
 * still matters: it is searched for a friend who sits elsewhere, and Advise turns that and the
 * members' state into a single hint. RefreshPlayersSlots and Advise dereference the current room,
 * so they may run only while there is one.
 */
#include "menus/online/realtime/realtime_multiplayer_menu.h"

#include "core/settings/player_settings.h"
#include "host/controls/refill.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/loading_screen.h"
#include "menus/online/realtime/lobby_chat_menu.h"
#include "menus/online/sessions/multiplayer_games_menu.h"
#include "menus/online/sessions/session_password_menu.h"
#include "online/client/service_base.h"
#include "realtime/game_transfer.h"

static RoomClient& Client() {
    return *RoomClient::Instance;
}

void RealtimeMultiplayerMenu::OnCreate() {
    const std::vector<QString> regions = ServiceLine::Regions();
    serverRegion_dropdown.SetOptions({regions.begin(), regions.end()});
    LocalizeTooltip(serverRegion_dropdown, "tooltip-online region");
    serverRegion_dropdown.onValueChanged = [this](int) { ConnectToRegion(); };
    Localize(start_button, "btn-start game");
    start_button.onClick = WithClick([this] { meeting_.Start(); });
    Localize(joinFriend_button, "btn-join game");
    Localize(leaveRoom_button, "btn-leave game");
    leaveRoom_button.onClick = WithClick([this] { LeaveRoom(); });

    meeting_.onChanged += [this] { Refresh(); };
    meeting_.askPassword = [this](const QString& room) { AskPassword(room); };
    meeting_.askToHost = [](const QFileInfo& save) { MultiplayerGamesMenu::instance->ShowSaveToHost(save); };
    // Entering a password doesn't close its menu here; having joined the room does.
    listener_.Add(Client().onJoined, [this] { _sessionPasswordMenu.Close(); });
    listener_.Add(Client().onDisconnected, [](LineEnd) { LoadingScreen::Cover(false); });
    listener_.Add(GameTransfer::Instance->onLoading, [](bool isLoading) { LoadingScreen::Cover(isLoading); });
}

void RealtimeMultiplayerMenu::OnDestroy() {
    // Some of the handlers hold a pointer to this menu, so they must not outlast it.
    listener_.End();
}

QObject* RealtimeMultiplayerMenu::chat() const {
    return &chat_;
}

void RealtimeMultiplayerMenu::OpenChatBeside() {
    chat_.Open();
}

void RealtimeMultiplayerMenu::OnShow() {
    OnlineScreen::OnShow();
    // A preferred region that isn't among the options gives index -1, which becomes 0, the first
    // one. Setting it without notice matters: otherwise merely showing the screen would run
    // ConnectToRegion, which overwrites the stored region and changes the line.
    serverRegion_dropdown.SetValueWithoutNotify(
        std::max(0, int(serverRegion_dropdown.options().indexOf(ServiceLine::PreferredRegion()))));
}

void RealtimeMultiplayerMenu::ConnectToRegion() {
    const QString region = serverRegion_dropdown.text();
    PlayerSettings::Instance().DefaultServerRegion = region;
    Log::Info("[RealtimeMenu] Changing server region to: " + region);
    meeting_.ChangeRegion();
}

void RealtimeMultiplayerMenu::AskPassword(const QString& room) {
    _sessionPasswordMenu.OpenForRoom([this, room](const QString& password) {
        // The room can vanish from the list while the player is typing, so it is looked up again
        // by name before entering.
        if (Client().rooms().contains(room)) return meeting_.Enter(room, password);
        Log::Info("[RealtimeMenu] The room you want to join is null, closed, or invisible.");
        _sessionPasswordMenu.Close();
        ShowText("server.problems.game_not_found");
    });
}

void RealtimeMultiplayerMenu::Refresh() {
    const bool isInRoom = Client().room();
    loadingIndicator.SetVisible(meeting_.isHosting());
    header_rooms.SetVisible(!isInRoom);
    header_players.SetVisible(isInRoom);
    isInRoom ? RefreshPlayersSlots() : RefreshRoomsUI();
}

void RealtimeMultiplayerMenu::RefreshRoomsUI() {
    const bool isThere = Client().isConnected();
    // The player is among the people counted: 5 connected show as 4 others. The lower bound keeps
    // a count of 0 from showing as -1.
    players_text =
        isThere ? Translate("txt-players in lobby") + QString::number(std::max(0, Client().people() - 1))
        : Client().isConnecting() ? Translate("txt-loading")
                                  : Translate("error-cannot reach server");
    Refill(rooms, Client().rooms(), [this](RealtimeRoomSlot& row, const auto& entry) {
        row.Setup(entry.second);
        // The row keeps a copy of the name, not of the entry, so a later press doesn't depend on
        // this state of the list.
        row.slotButton.onClick = WithClick([this, name = entry.first] { JoinRoom(name); });
    });
    const bool awaitsFriends = meeting_.isSearching();
    const QString advice = Translate(awaitsFriends ? "info-room awaited" : "txt-no games hosted");
    // An empty list without a connection stays without advice, since players_text already tells
    // about the connection.
    empty = rooms.IsEmpty() && isThere ? advice : QString();
    if (awaitsFriends && isThere && !rooms.IsEmpty())
        players_text = advice;  // the list shows strangers' rooms
}

static bool IsAlone(const RoomClient::Room& room) {
    return room.members.size() < HostedRoom::MIN_PLAYERS;
}

// The room where a friend is meanwhile: that of another war of the player's, or else one of strangers whose
// host this lobby awaits. Or null.
static const RoomClient::ListedRoom* FindFriendElsewhere(const RoomClient::Room& own,
                                                         const std::vector<HostedRoom::Nation>& nations) {
    // Throws if the player isn't among the members of the room.
    const QString& player = own.members.at(own.me).name;
    const auto rank = [&nations](const RoomClient::ListedRoom& room) {
        const auto isHis = [&room](const HostedRoom::Nation& nation) {
            return !nation.absent.isEmpty() && nation.absent == room.host;
        };
        // A room that waits for the player counts 2, one whose host is awaited here counts 1. So a
        // waiting room of an awaited friend gets 3, any other waiting room 2, a stranger's room
        // with that friend 1, and the rest 0.
        return 2 * room.waits + std::ranges::any_of(nations, isHis);
    };
    const RoomClient::ListedRoom* best = nullptr;
    for (const auto& [name, room] : Client().rooms()) {
        const bool isElsewhere = room.people > 0 && name != own.name && room.host != player;
        // The first candidate has to beat 0, so unrelated rooms are never chosen. Among equals the
        // one listed first stays.
        if (isElsewhere && rank(room) > (best ? rank(*best) : 0)) best = &room;
    }
    return best;
}

static QString TellWhereFriendIs(const RoomClient::ListedRoom& room) {
    const QString battle = LocalizedScenario(room.properties[RoomProperties::SCENARIO].toString());
    // The host's name goes in last, so that a name containing "{1}" isn't filled in itself.
    return Translate(room.waits ? "info-room friend elsewhere" : "info-room friend among others")
        .replace("{1}", Markup::Escape(battle))
        .replace("{0}", Markup::Escape(room.host));
}

void RealtimeMultiplayerMenu::RefreshPlayersSlots() {
    const RoomClient::Room& room = *Client().room();
    empty = QString();
    scenario_text = Markup::Escape(HostedRoom::BattleIn(room));
    description_text = Markup::Escape(room.properties[RoomProperties::DESCRIPTION].toString());
    rules_text = HostedRoom::RulesOf(room.properties);

    const std::vector<HostedRoom::Nation> nations = HostedRoom::NationsOf(room);
    std::vector<std::function<void(RealtimePlayerSlot&)>> rows;
    // Each closure refers to an element of nations, which must therefore stay unchanged until
    // Refill has run the rows.
    for (const HostedRoom::Nation& nation : nations)
        rows.push_back([&nation](RealtimePlayerSlot& row) { row.Setup(nation); });
    // Below them, so that no nation moves when somebody takes one.
    for (const auto& [number, member] : room.members) {
        // Compares addresses: a nation's player points into room.members. With a copy of the room
        // here no member would match, and everybody would be listed a second time as idle.
        const bool plays = std::any_of(nations.begin(), nations.end(),
                                       [&](const auto& nation) { return nation.player == &member; });
        if (!plays) rows.push_back([&member](RealtimePlayerSlot& row) { row.Setup(member); });
    }
    Refill(players, rows, [](RealtimePlayerSlot& row, const auto& setup) { setup(row); });

    // Once the game is running nobody is sent to another room, so the search is skipped.
    const auto* const elsewhere = room.isRunning ? nullptr : FindFriendElsewhere(room, nations);
    hint = Advise(nations, elsewhere);
    const bool canGoThere = elsewhere && elsewhere->waits;
    joinFriend_button.SetVisible(canGoThere && IsAlone(room));  // nobody is called away from friends
    // The name is copied because elsewhere points into the client's list, which may have changed
    // by the time of the press.
    if (canGoThere) joinFriend_button.onClick = WithClick([this, name = elsewhere->name] { JoinRoom(name); });
    start_button.SetVisible(meeting_.mayStart());
}

// What has to happen before the player can play
QString RealtimeMultiplayerMenu::Advise(const std::vector<HostedRoom::Nation>& nations,
                                        const RoomClient::ListedRoom* elsewhere) {
    const RoomClient::Room& room = *Client().room();
    const RoomClient::Member& me = room.members.at(room.me);
    QStringList away, unready, absent;
    for (const auto& [number, member] : room.members) {
        if (!member.isHere) away << Markup::Escape(member.name);
        // Being ready without a nation doesn't count. The player's own state is left out of the
        // list below, since the hint addresses him directly.
        const bool isReady = member.isReady && !member.nation.isEmpty();
        if (member.isHere && !isReady && number != room.me) unready << Markup::Escape(member.name);
    }
    for (const HostedRoom::Nation& nation : nations) {
        if (!nation.absent.isEmpty()) absent << Markup::Escape(nation.absent);
    }
    const auto await = [](const QStringList& names) {
        return Translate("txt-waiting for").replace("{0}", JoinNames(names));
    };
    // The order of these checks is the order of urgency, and the first that applies gives the
    // whole hint. While the game runs, the host reads who is away and the others read that data is
    // on its way.
    if (room.isRunning) return Client().isMaster() ? await(away) : Translate("txt-receiving data");
    if (IsAlone(room) && elsewhere && elsewhere->waits) return TellWhereFriendIs(*elsewhere);
    if (me.nation.isEmpty()) return Translate("info-room choose nation");
    if (!me.isReady) return Translate("info-room be ready");
    if (!unready.isEmpty()) return await(unready);
    // Members who are away hold things up only as long as the meeting doesn't allow a start
    // without them.
    if (!away.isEmpty() && !meeting_.mayStart()) return await(away);
    // A friend's waiting room was dealt with above, so what is left here is a room of strangers
    // whose host is awaited.
    if (IsAlone(room)) return elsewhere ? TellWhereFriendIs(*elsewhere) : Translate("info-room needs people");
    if (!HostedRoom::CanStart(room)) return Translate("info-room needs nations");
    // The names in absent are already escaped, so the host's has to be escaped too, or names with
    // special characters wouldn't match. If others are absent but not this host, the hint names
    // the absent instead.
    if (elsewhere && (absent.isEmpty() || absent.contains(Markup::Escape(elsewhere->host))))
        return TellWhereFriendIs(*elsewhere);
    if (!absent.isEmpty()) return Translate("info-room lacks people").replace("{0}", JoinNames(absent));
    // For the host an empty hint means that nothing is left to wait for.
    return Client().isMaster() ? QString() : Translate("info-room wait for host");
}
