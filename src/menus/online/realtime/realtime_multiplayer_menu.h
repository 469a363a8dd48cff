// Where people meet who play at the same time: the rooms of a region, and the one in which the player sits.
// When everybody there is ready, its host starts the game.
#pragma once

#include "menus/online/realtime/room_rows.h"
#include "realtime/room_listener.h"

#include <limits>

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
    void JoinRoom(const QString& name);
    void LeaveRoom();
    static void TellThatRoomIsGone(const QString& host);  // until he is in another
    // Into his last room, or the one in which friends host or play that war by now. If there is none, he may
    // do something else, or wait: he enters it as soon as it is there.
    void LookForSeat(int war, std::function<void()> orElse);
    static constexpr char kNoRoomYet[] = "info-room not open yet";  // a question that settles itself then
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
    bool MayPlay(const QJsonObject& room) const;  // else he reads why not
    void CreateWantedRoom();
    bool IsGameRunning() const;  // in the own room: its master sends it
    void EnterRoom();
    static void TellWhatIsUndone();
    void PassLead();
    static void TellNewLead();
    void FollowNewLead(bool wasStarting);
    void HostOwnSave();
    void AwaitRunningGame();
    static void GoOnWithSave(bool hasAwaited);
    void ForgetRoom(const QString& why);
    void TellRefusal(const QString& why);
    void WarnInChina();
    Routine CR_LookForSeat(int war, std::function<void()> orElse);
    static Routine CR_AwaitList();
    Routine CR_FollowHost(QString host, bool hasLostLine);
    // And enters it.
    Routine CR_AwaitRoom(std::function<std::optional<QString>()> find,
                         double end = std::numeric_limits<double>::infinity());

    SessionPasswordMenu& _sessionPasswordMenu;
    LobbyChatMenu& chat_;
    std::optional<RoomClient::Wishes> wanted_;  // a room that can't be created yet
    std::shared_ptr<GameData> game_;            // of the room that he has hosted last
    QString gamesRoom_;                         // its name
    bool isCreating_ = false;
    double nextTry_ = 0;
    QString host_;                      // of the room in which he is, or has been last
    static inline QString roomIsGone_;  // a message
    RoomListener listener_;
    RunningRoutine lookingForSeat_;
};
