// Where people meet who play at the same time: the rooms of a region, and the one in which the player sits.
// When everybody there is ready, its host starts the game.
#pragma once

#include "menus/online/realtime/room_rows.h"
#include "realtime/meeting.h"

class LobbyChatMenu;
class SessionPasswordMenu;

class RealtimeMultiplayerMenu : public OnlineScreen {
    Q_OBJECT
    CONTROL(Label, players_text)  // how many others are connected to the region
    CONTROL(Dropdown, serverRegion_dropdown)
    CONTROL(Control, header_rooms)
    CONTROL_ROWS(RealtimeRoomSlot, rooms)
    CONTROL(Label, empty)  // in place of rooms

    // The room in which the player sits
    CONTROL(Control, header_players)
    CONTROL(Label, scenario_text)
    CONTROL(Label, description_text)
    CONTROL(Label, rules_text)
    CONTROL_ROWS(RealtimePlayerSlot, players)
    CONTROL(Label, hint)  // what has to happen before the game starts
    CONTROL(Button, joinFriend_button)
    CONTROL(Button, start_button)
    CONTROL(Button, leaveRoom_button)
    Q_PROPERTY(QObject* chat READ chat CONSTANT)

  public:
    RealtimeMultiplayerMenu(SessionPasswordMenu& password, LobbyChatMenu& chat)
        : _sessionPasswordMenu(password), chat_(chat) {}

    void CreateRoom(const GameData& game, const QString& description, const QString& password) {
        meeting_.Host(game, description, password);
    }
    void JoinRoom(const QString& name) { meeting_.Join(name); }
    void LeaveRoom() { meeting_.Leave(); }
    void ConnectToRegion();
    Meeting& meeting() { return meeting_; }
    QObject* chat() const;
    Q_INVOKABLE void OpenChatBeside();  // the screen has room for both

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnDestroy() override;

  private:
    void AskPassword(const QString& room);
    void Refresh();  // both views
    void RefreshRoomsUI();
    void RefreshPlayersSlots();
    QString Advise(const std::vector<HostedRoom::Nation>& nations, const RoomClient::ListedRoom* elsewhere);

    SessionPasswordMenu& _sessionPasswordMenu;
    LobbyChatMenu& chat_;
    Meeting& meeting_ = Add<Meeting>();
    RoomListener listener_;
};
