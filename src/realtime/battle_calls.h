// The calls of the room's battle, both ways. Every device hears them in one order, and applies the calls
// of the other devices to its open game.
//
// What happens at this device is told at once, and kept until the service has sent it back: what a lost line
// has swallowed is told again. A call that is still kept becomes void if the player has gone on at another
// device meanwhile. So does one that only the room's master may make, if another member has become the
// master. All later calls of this device are void then, too.
//
// There is one BattleCalls, which lives as long as the program.
#pragma once

#include "core/persistence/how_far.h"
#include "realtime/room_client.h"

#include <deque>

class BattleCalls : public Component {
    Q_OBJECT

  public:
    static inline Handle<BattleCalls> Instance;

    // How the game that is open here compares with that of the other devices.
    enum class State {
        Behind,  // it lacks calls of the others: what happens here is kept until it has heard them
        InStep,  // it lacks none: what happens here is told at once
        Void     // something has happened in it that the others never hear, and nothing more is told
    };
    State state() const { return state_; }

    // The member who has sent the open game. His next `ahead` calls have happened in it already: when they
    // come, they aren't applied again.
    struct Origin {
        int member = 0, ahead = 0;
    };
    // A call that has been made here, and hasn't come back
    struct Own {
        uint16_t to;
        QByteArray kind, content;
        bool isTold;  // sent, perhaps by a line that has swallowed it

        bool isOrder() const { return to == SentTo::kAll; }          // by this device's player
        bool isDecision() const { return to == SentTo::kDecision; }  // by the master: nobody else's counts
    };
    // How far the open game has come. Without `heard` it isn't the room's game.
    const RoomClient::Progress& game() const { return game_; }
    void Begin(const RoomClient::Progress& game, const Origin& from);
    void Abandon();  // the room plays on with another game
    int ahead() const { return int(unheard_.size()); }
    // Whether the open game contains calls that the other devices may not have heard yet
    bool isAhead() const { return ahead() > 0 || from_.ahead > 0; }

    // What is kept beside the save of a player who leaves: with both he goes on as after a lost line.
    struct Kept {
        RoomClient::Progress game = {};
        uint32_t ordered = 0;  // the number of the player's last order
        std::deque<Own> unheard = {};
        QJsonObject events = {};  // the master's events that are still to come (MastersEvents)
    };
    void NoteSave(const QString& path) const;  // the save with which the player leaves the open game
    // The same for a save that the game makes by itself: call the result once its file is written.
    std::function<void()> NoteSaveByTheWay(const QString& path) const;
    void GoOn(const Kept& game);  // the player comes back to the battle with his save
    void Open();                  // the battle's scene has opened

    HowFar reached() const;

    void Send(uint16_t to, const QByteArray& kind, const QByteArray& content);  // as SentTo says
    void HoldBack();                               // keeps what happens here until the service has answered
    Listeners<const RoomClient::Message&> onCall;  // the open game has yet to carry it out
    Listeners<> onVoidOrder;                       // an order of the player has become void
    Listeners<> onVoid;  // the open game is void, and its last valid call has come back

  protected:
    void OnCreate() override;

  private:
    void End();
    void TellKept();      // once the game has heard all that it had missed
    void FollowMaster();  // if another member is the master now: voids what this device decided as master
    void VoidDecisions();
    void VoidFrom(std::deque<Own>::iterator first);
    void TellWhenVoid();

    void Hear(const RoomClient::Message& call);
    static bool IsByPlayer(const RoomClient::Message& call);
    bool IsNextOfUnheard(const RoomClient::Message& call) const;
    bool StrikeOff(const RoomClient::Message& call);
    void VoidWhatMissed(const RoomClient::Message& call);

    State state_ = State::Behind;
    RoomClient::Progress game_;
    QString since_;         // when the room of that game was made
    HowFar reached_;        // how far the game had come when it was the room's for the last time
    uint32_t ordered_ = 0;  // the number of the player's last order that all know
    Origin from_;
    std::deque<Own> unheard_;
    QJsonObject events_;  // Kept::events of the game that will open
};
