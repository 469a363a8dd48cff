// The calls of the room's battle, both ways. Every device hears them in one order, and applies those of the
// others to the game that is open there. What happens at this device is told at once, and kept until the
// service has sent it back: a lost line may have swallowed it, or another member may have become the master
// without hearing it. Then it is void, and so is all that has followed here. Lives as long as the program.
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

    // Who has sent the game. It contains the next `ahead` calls of this member without having heard them.
    struct Origin {
        int member = 0, ahead = 0;
    };
    // A call that has been made here, and hasn't come back
    struct Own {
        uint16_t to;
        QByteArray kind, content;
        bool isTold;  // sent, perhaps by a line that has swallowed it

        bool isOrder() const { return to == SentTo::kAll; }          // of the player
        bool isDecision() const { return to == SentTo::kDecision; }  // which counts only from the master
    };
    // The open game. Without `heard` it isn't the room's.
    const RoomClient::Progress& game() const { return game_; }
    void Begin(const RoomClient::Progress& game, const Origin& from);
    void Abandon();  // the room plays on with another game
    int ahead() const { return int(unheard_.size()); }
    bool isAhead() const { return ahead() > 0 || from_.ahead > 0; }  // of what the others have heard

    // What is kept beside the save of a player who leaves: with both he goes on as after a lost line.
    struct Kept {
        RoomClient::Progress game = {};
        uint32_t ordered = 0;  // the number of the player's last order
        std::deque<Own> unheard = {};
        QJsonObject events = {};  // those that the master hasn't told yet (MastersEvents)
    };
    void NoteSave(const QString& path) const;  // of the open game, as the player leaves it
    std::function<void()> NoteSaveByTheWay(const QString& path) const;  // as Peers::NoteSave says
    void GoOn(const Kept& game);
    void Open();  // the battle of the game with which he goes on

    HowFar reached() const;

    void Send(uint16_t to, const QByteArray& kind, const QByteArray& content);  // as SentTo says
    void HoldBack();                               // keeps what happens here until the service has answered
    Listeners<const RoomClient::Message&> onCall;  // to be applied here, too
    Listeners<> onVoidOrder;                       // an order of the player has become void
    Listeners<> onVoid;                            // the game is void, and what still counts has come back

  protected:
    void OnCreate() override;

  private:
    void End();
    void TellKept();      // once the game has heard all that it had missed
    void FollowMaster();  // another member is the master: what this device has decided as such is void
    void VoidDecisions();
    void VoidFrom(std::deque<Own>::iterator first);
    void TellWhenVoid();

    void Hear(const RoomClient::Message& call);
    static bool IsByPlayer(const RoomClient::Message& call);
    bool IsNextOfUnheard(const RoomClient::Message& call) const;
    bool HasHappened(const RoomClient::Message& call);
    void VoidWhatMissed(const RoomClient::Message& call);

    State state_ = State::Behind;
    RoomClient::Progress game_;
    QString since_;         // when its room was made
    HowFar reached_;        // when the game was the room's for the last time
    uint32_t ordered_ = 0;  // the number of the player's last order that all know
    Origin from_;
    std::deque<Own> unheard_;
    QJsonObject events_;  // Kept::events of the game that will open
};
