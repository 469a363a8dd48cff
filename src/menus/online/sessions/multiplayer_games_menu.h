// Online games in tabs: those that the service keeps (the player's own, new ones, those that wait for
// players, finished ones), and the rooms of people who play at the same time. The chat lies beside them.
#pragma once

#include "menus/online/online_screen.h"
#include "online/records/session_records.h"
#include "realtime/room_client.h"

#include <QFileInfo>
#include <QUuid>

#include <optional>
#include <set>
#include <utility>

struct GameData;

class MultiplayerGamesMenu : public OnlineScreen {
    Q_OBJECT
    CONTROL(Toggle, continueGameTab_toggle)
    CONTROL(Toggle, joinGameTab_toggle)
    CONTROL(Toggle, hostGameTab_toggle)
    CONTROL(Toggle, archivedGamesTab_toggle)
    CONTROL(Toggle, realtimeMultiplayerTab_toggle)
    CONTROL(Button, refresh_button)
    CONTROL(Control, ownTurn)  // in sight while a game waits for the player

  public:
    static inline Handle<MultiplayerGamesMenu> instance;  // there once the online menu has been opened

    void ShowContinueGameMenu();
    void ShowHostGameMenu();
    void ShowJoinGameMenu();
    void ShowArchivedGamesMenu();
    void ShowRealtimeMultiplayerMenu();
    void GoOnWithFriends(int war, RoomClient::Return how = RoomClient::Return::Asked);
    void ShowSaveToHost(const QFileInfo& save);
    // Each opens the tab of a game that has just been hosted.
    void OpenRoom(const GameData& game, const QString& description, const QString& password);
    void ShowSession(QUuid id);
    void RefreshGamesListing();  // of the open tab
    void OnClick_LobbyChat();    // opens or closes it
    // What the service has just told of the player's wars. Whoever isn't at their list reads of new ones.
    void HearOf(const std::vector<ServerDTOs::GameSessionDetails>& ownWars);
    // The player's war that has begun while this menu was open. A null one if there is none, or the second
    // time.
    QUuid TakeNewWar() { return std::exchange(newWar_, {}); }

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;

  private:
    void ShowMenu(Toggle& tab, OnlineScreen& panel);
    void LookForNews();  // every 15 seconds

    Component* panels_ = nullptr;  // holds all tabs
    std::vector<OnlineScreen*> tabs_;
    std::optional<std::set<QUuid>> knownWars_;  // those of the player, once the service has told them
    QUuid newWar_;
};
