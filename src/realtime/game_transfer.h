// The game that the room plays, and how this device comes to show it: sent by the master when a game starts,
// and to whoever lacks it later. Lives as long as the program.
//
// The service keeps the calls of the room's battle. Whatever game is here says how many it has heard
// (RoomClient::Play), and hears the rest in their order. Therefore all calls go through here, both ways: the
// own ones stay until they have come back, since a lost line swallows them.
#pragma once

#include "realtime/game_sender.h"

#include <deque>
#include <optional>
#include <vector>

class GameTransfer : public Component {
    Q_OBJECT

  public:
    static inline Handle<GameTransfer> Instance;
    static constexpr float SYNC_EXPIRE_TIME = 60;  // seconds that a game may take for its next slice

    // Where the game stands that the room plays, or will play, and this device doesn't yet.
    enum class Phase {
        None,      // there is none
        Starting,  // the master sends it to all
        Awaited,   // the master will send it: what is done here until then is void
        Coming,    // its slices are
        Here       // it is whole, and the next scene opens with it
    };
    Phase phase() const { return phase_; }

    // From the lobby, by the master: the game goes to all (GameSender), and the battle opens on every device.
    void StartGame(std::shared_ptr<GameData> game);
    Listeners<bool> onLoading;  // the menu waits for its battle, or no longer, since that won't come

    void SendRunningGame() { isWanted_ = true; }  // of the master, to all who lack it
    // The next scene, or the one that opens, shows another war than the battle before.
    bool bringsAnotherWar() const { return phase_ == Phase::Here && isAnother_; }
    void Open();        // the battle stands
    void OpenForAll();  // by the master: the game that is here begins the room's next battle

    // What the battle tells its peers, and what they tell it: neither is of a game that it doesn't show.
    void SendCall(int to, const QByteArray& kind, const QByteArray& content, bool isOrder);
    Listeners<const RoomClient::Message&> onCall;

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    struct Incoming {
        GameSlice first;
        int from = 0;
        SlicedGame slices{first};
    };
    // Who has sent the game. It contains so many of his next calls, which it hasn't heard.
    struct Peer {
        int member = 0, ahead = 0;
    };
    struct Own {
        QByteArray kind, content;
        bool isOrder;  // he may tell it whoever leads the room
        bool isTold;   // perhaps by a line that has swallowed it
    };

    void GoTo(Phase phase);
    bool isAwaiting() const { return phase_ == Phase::Awaited || phase_ == Phase::Coming; }
    bool isWaitingInMenu() const;
    bool isLeftBehind() const;  // the open battle isn't the room's
    void Lack();                // it is void, until the master's comes
    void Ask();                 // him for that
    void Miss();                // it won't come
    static void TellThatNoneCame();
    void Forget();  // the room
    void TellThatItIsVoid();
    Routine CR_LeaveBattle();
    void OpenScene(const QString& scene);  // of the battle that begins
    void BeginWith(const RoomClient::Progress& game, const Peer& from);
    void HearOfGame(bool isCurrent);
    void FollowMaster();
    void DropFrom(std::deque<Own>::iterator first);
    void AskWhenHeard();

    void Hear(const RoomClient::Message& message);
    void HearCall(const RoomClient::Message& call);
    void HearSlice(const RoomClient::Message& message);
    void Finish();  // all of it has come
    void Install(const QByteArray& blob, bool isStart);

    GameSender& sender_ = Add<GameSender>();

    Phase phase_ = Phase::None;
    double lastNews_ = 0;  // when the phase began, or the last slice came
    double asked_ = 0;
    std::optional<Incoming> incoming_;  // while it is coming
    bool hasToldFailure_ = false;       // of a transfer

    RoomClient::Progress game_;  // here
    Peer from_;
    bool isAnother_ = false;   // than the battle before
    bool isVoid_ = false;      // something was done here that the others don't know, and won't
    bool isUpToDate_ = false;  // it has heard what it had missed: what happens here is told at once
    std::deque<Own> unheard_;  // told, or still to be, and not yet come back
    bool isWanted_ = false;    // by somebody who lacks it
    bool tellsAgain_ = false;  // that orders were void
};
