// The calls of the room's battle, both ways. Every device hears them in one order, and applies those of the
// others to the game that is open there. What happens here is told at once, and kept until it has come back:
// a lost line may have swallowed it, or another may lead the room who never heard it. Then it is void, and
// with it all that has followed here.
#pragma once

#include "realtime/room_client.h"

#include <deque>

class BattleCalls {
  public:
    // Who has sent the game. It contains so many of his next calls, which it hasn't heard.
    struct Origin {
        int member = 0, ahead = 0;
    };

    Listeners<const RoomClient::Message&> onCall;  // it happens here too
    Listeners<> onVoidOrder;                       // of the player
    Listeners<> onVoid;                            // all that still counts has come back

    // The game that is open here, and how far it has heard them. Without that it isn't the room's.
    const RoomClient::Progress& game() const { return game_; }
    void Begin(const RoomClient::Progress& game, const Origin& from);  // it hears what it has missed
    void End();
    void Abandon();  // the game: the room plays on with another
    // All others know it as it is here, but for the own calls that haven't come back.
    bool isInStep() const { return isUpToDate_ && !isVoid_; }
    int ahead() const { return int(unheard_.size()); }

    void Send(uint16_t to, const QByteArray& kind, const QByteArray& content, bool isOrder);
    void HoldBack() { isUpToDate_ = false; }  // what happens here
    void SendKept();                          // since it has heard all that it had missed
    void FollowMaster();                      // what this device has decided in his place is void
    void Hear(const RoomClient::Message& call);

  private:
    struct Own {
        uint16_t to;  // SentTo::kAll, or kAside
        QByteArray kind, content;
        bool isOrder;  // he may tell it whoever leads the room
        bool isTold;   // perhaps by a line that has swallowed it
    };
    bool isNews(const RoomClient::Message& call);
    void VoidFrom(std::deque<Own>::iterator first);
    void VoidDecisions();
    void TellWhenVoid();

    RoomClient::Progress game_;
    Origin from_;
    std::deque<Own> unheard_;
    bool isVoid_ = false;      // what is done here the others don't know, and won't
    bool isUpToDate_ = false;  // what happens here is told at once
};
