// How the player comes to his friends, from what he has pressed until their battle begins. He looks for them,
// hosts a game, or sits in its lobby: one of these at a time. The screen of the rooms shows it.
#pragma once

#include "realtime/reunion.h"
#include "realtime/room_listener.h"

#include <QFileInfo>

#include <variant>

struct GameData;

class Meeting : public Component {
    Q_OBJECT

  public:
    Listeners<> onChanged;                                 // what the screen shows
    std::function<void(const QString& room)> askPassword;  // which Enter wants then
    std::function<void(const QFileInfo& save)> askToHost;  // with other mods than his friends had

    // As soon as the lobby is reached. A room in which one sits is left for it.
    void Host(const GameData& game, const QString& description, const QString& password);
    // To the friends who are there, or as the first of them
    void GoOnWith(int war, RoomClient::Return how = RoomClient::Return::Asked);
    void Join(const QString& room, RoomClient::Return how = RoomClient::Return::Asked);
    void Enter(const QString& room, const QString& password);
    void Leave();
    void Start();                        // the battle, for all who are there
    void ForgetPlans() { state_ = {}; }  // the next player has his own
    void ChangeRegion();                 // to the preferred one

    bool isHosting() const { return std::holds_alternative<Hosting>(state_); }  // he waits for his room
    bool isSearching() const { return std::holds_alternative<Search>(state_); }
    bool mayStart();

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnFrame() override;
    void OnHide() override;
    void OnDestroy() override;

  private:
    using Search = Reunion::Wish;
    struct Hosting {
        RoomClient::Wishes room;
        bool isAsked = false;  // the service, which hasn't answered yet
    };
    struct Seat {
        bool isOffering = false;   // the game below, to all who are there
        Reunion::Wish place = {};  // to come back to after a lost line
        QJsonObject offer = {};    // what is played there, as he has heard it last
        HowFar judged = {};        // the last save that he has compared with his own
    };

    Seat* FindSeat();      // none once he has left the room
    bool hasGame() const;  // that is played there
    bool comesBackByItself() const;
    void Connect();
    void HearOfLostLine(LineEnd why);
    void HearRefusal(const RoomClient::Refusal& refusal);
    void HearOffer(Seat& seat);
    void SitDown();
    void StandUp(const QString& why);
    void CreateRoom();
    void GoOn();
    Reunion::Next FindNext();
    void HostAgain(int war);
    void OfferGame(Seat& seat);
    void GiveUp();

    std::variant<std::monostate, Search, Hosting, Seat> state_;
    std::shared_ptr<GameData> game_;  // that he has hosted last
    QString gamesRoom_;
    double nextTry_ = 0;  // to connect
    RoomListener listener_;
};
