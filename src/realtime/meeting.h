// How the player comes to his friends, from what he has pressed until their battle begins. He looks for them,
// hosts a game, or sits in a lobby: one of these at a time. The screen of the rooms shows it.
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
    std::function<void(const QString& room)> askPassword;  // then calls Enter with it
    std::function<void(const QFileInfo& save)> askToHost;  // a war that was played with other mods

    // Hosts the game as soon as the service is reached. If the player leads a lobby, he offers the game
    // there; any other room he leaves first.
    void Host(const GameData& game, const QString& description, const QString& password);
    // Takes the player to the room of that war. He hosts the war if none of his friends does.
    void GoOnWith(int war, RoomClient::Return how = RoomClient::Return::Asked);
    void Join(const QString& room, RoomClient::Return how = RoomClient::Return::Asked);
    void Enter(const QString& room, const QString& password);
    void Leave();
    void Start();                        // the battle, for all who are there
    void ForgetPlans() { state_ = {}; }  // as another player logs in
    void ChangeRegion();                 // to the preferred one

    bool isHosting() const { return std::holds_alternative<Hosting>(state_); }  // the room isn't there yet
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
        bool isAsked = false;  // the service has been asked for it, and hasn't answered yet
    };
    struct Seat {
        bool isOffering = false;   // the player offers `game_` to the lobby
        Reunion::Wish place = {};  // to come back to after a lost line
        QJsonObject offer = {};    // what is played there, as it was heard last
        HowFar judged = {};        // the last offered save that was compared with the player's own
    };

    Seat* FindSeat();      // null once the player has left the room
    bool hasGame() const;  // `game_` is what the player's room plays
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
    std::shared_ptr<GameData> game_;  // the game that the player has hosted last
    QString gamesRoom_;               // the name of the room in which he has hosted it
    double nextTry_ = 0;              // to connect
    RoomListener listener_;
};
