// Where people meet who play at the same time: the rooms of a region, and the one in which the player sits.
// When everybody there is ready, its host starts the game.
#pragma once

#include "menus/online/realtime/room_rows.h"
#include "realtime/reunion.h"
#include "realtime/room_listener.h"

class LobbyChatMenu;
class SessionPasswordMenu;
struct GameData;

class RealtimeMultiplayerMenu : public OnlineScreen {
    Q_OBJECT
    CONTROL(Label, players_text)  // how many are in the lobby
    CONTROL(Dropdown, serverRegion_dropdown)
    CONTROL(Control, header_rooms)
    CONTROL_ROWS(RealtimeRoomSlot, rooms)
    CONTROL(Label, empty)  // in place of rooms

    // The room in which one sits
    CONTROL(Control, header_players)
    CONTROL(Label, scenario_text)
    CONTROL(Label, description_text)
    CONTROL(Label, rules_text)
    CONTROL_ROWS(RealtimePlayerSlot, players)
    CONTROL(Label, hint)  // what has to happen before the game starts
    CONTROL(Button, start_button)
    CONTROL(Button, leaveRoom_button)
    Q_PROPERTY(QObject* chat READ chat CONSTANT)

  public:
    RealtimeMultiplayerMenu(SessionPasswordMenu& password, LobbyChatMenu& chat)
        : _sessionPasswordMenu(password), chat_(chat) {}

    // As soon as the lobby is reached. A room in which one sits is left for it.
    void CreateRoom(const GameData& game, const QString& description, const QString& password);
    void ForgetPlans();  // the next player has his own
    void JoinRoom(const QString& name, RoomClient::Return how = RoomClient::Return::Asked);
    void LeaveRoom();
    // To the friends who are there, or as the first of them
    void GoOnWith(int war, RoomClient::Return how = RoomClient::Return::Asked);
    void ConnectToRegion();
    QObject* chat() const;
    Q_INVOKABLE void OpenChatBeside();  // the screen has room for both

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnFrame() override;
    void OnHide() override;
    void OnDestroy() override;

  private:
    void Listen();
    void ConnectToRealtimeServices();
    void Refresh();  // both views
    void RefreshRoomsUI();
    void RefreshPlayersSlots();
    QString Advise(const std::vector<HostedRoom::Nation>& nations) const;
    bool MayPlay(const QJsonObject& room) const;  // else he reads why not
    void CreateWantedRoom();
    bool IsHost() const;         // of a lobby
    bool IsGameRunning() const;  // in the own room: its master sends it
    void GoOn();
    Reunion::Next FindNext() const;
    void HostAgain();
    void OfferGame();
    void GiveUp();
    void EnterRoom();
    void NoteOffer();
    void Introduce();  // to the others in the lobby
    void TellWhatIsLost();
    void TellNewHost(int before) const;
    void ForgetRoom(const QString& why);
    void TellRefusal(const QString& why);
    void WarnInChina();

    SessionPasswordMenu& _sessionPasswordMenu;
    LobbyChatMenu& chat_;
    std::optional<Reunion::Wish> wish_;  // to go on with his friends, until he is with them
    Reunion::Wish lobby_;                // in which he sits, if he loses the line
    std::optional<QJsonObject> offer_;   // what is played there, as he has heard it last
    QJsonValue judged_;                  // the last save that he has compared with his own

    std::optional<RoomClient::Wishes> wanted_;  // a room that can't be created yet
    std::shared_ptr<GameData> game_;            // that he has hosted last
    QString gamesRoom_;                         // its name
    bool isOffering_ = false;                   // this one, in the room in which he is
    double nextTry_ = 0;
    RoomListener listener_;
};
