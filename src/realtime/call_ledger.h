// What the game that is open here knows of the calls of its room: how many it has heard, and which of its own
// haven't come back yet. A lost line may have swallowed those, or another may lead the room who never heard
// them: then they are void, and with them all that has followed here.
//
// It only keeps the account. GameTransfer sends, asks and tells the player.
#pragma once

#include "realtime/room_client.h"

#include <deque>

class CallLedger {
  public:
    struct Own {
        int to;  // RoomClient::kAll, or kAside
        QByteArray kind, content;
        bool isOrder;  // he may tell it whoever leads the room
        bool isTold;   // perhaps by a line that has swallowed it
    };
    // Who has sent the game. It contains so many of his next calls, which it hasn't heard.
    struct Origin {
        int member = 0, ahead = 0;
    };

    Listeners<> onVoidOrder;  // of the player

    const RoomClient::Progress& game() const { return game_; }
    bool isUpToDate() const { return isUpToDate_; }  // what happens here is told at once
    bool isVoid() const { return isVoid_; }          // what was done here the others don't know, and won't
    const std::deque<Own>& unheard() const { return unheard_; }

    void Begin(const RoomClient::Progress& game, const Origin& from);
    void HoldBack() { isUpToDate_ = false; }  // what happens here, until it has heard the rest
    void LoseTrack() { game_.heard.reset(); }
    void Abandon();  // the game: the room plays on with another

    // Until it has come back
    void Keep(int to, const QByteArray& kind, const QByteArray& content, bool isOrder);
    const std::deque<Own>& TellAll();  // now, since it has heard the rest
    void VoidDecisions();              // that this device has made as the master: another leads
    void ForgetOwn() { unheard_.clear(); }

    // Whether it happens here too. `me` is this device's member in the room.
    bool Hear(const RoomClient::Message& call, int me);

  private:
    void VoidFrom(std::deque<Own>::iterator first);

    RoomClient::Progress game_;
    Origin from_;
    std::deque<Own> unheard_;
    bool isVoid_ = false, isUpToDate_ = false;
};
