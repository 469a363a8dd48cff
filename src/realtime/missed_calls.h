// What a whole game lacks that comes from a peer: the calls heard last, and the own ones that are still on
// their way back from the service when its scene opens.
#pragma once

#include "realtime/room_client.h"

#include <deque>

class MissedCalls {
  public:
    void NoteOwn(const RoomClient::Message& call) { underway_.push_back(call); }  // it will be heard here too
    bool isUnderway() const { return !underway_.empty(); }
    // While a game is coming (`isHolding`) all are kept.
    void Hear(const RoomClient::Message& call, bool isOwn, bool isHolding);

    // The master's game contains what he had heard, the calls up to `applied`, and his own up to its first
    // slice, `begun`.
    struct Game {
        int sender = 0;
        uint32_t begun = 0, applied = 0;
    };
    void CatchUp(const Game& game);              // the game's scene stands
    void GoOnWithout(uint32_t begun, int self);  // the old scene stays: the one that was begun won't come
    void Forget() { *this = {}; }

  private:
    template <typename Test>
    void Apply(Test isMissing);

    std::deque<RoomClient::Message> recent_;
    qsizetype recentBytes_ = 0;
    std::deque<RoomClient::Message> underway_;  // own calls that haven't come back yet
};
