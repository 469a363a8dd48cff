// What a whole game lacks that comes from a peer: the calls heard last, and the own ones that are still on
// their way back from the service when its scene opens.
#pragma once

#include "realtime/room_client.h"

#include <deque>
#include <vector>

class MissedCalls {
  public:
    using Call = RoomClient::Message;

    void NoteOwn(const Call& call) { underway_.push_back(call); }  // it will be heard here too
    bool isUnderway() const { return !underway_.empty(); }
    // While a game is coming (`isHolding`) all are kept.
    void Hear(const Call& call, bool isOwn, bool isHolding);

    // The master's game contains what he had heard, the calls up to `applied`, and his own up to its first
    // slice, `begun`.
    struct Game {
        int sender = 0;
        uint32_t begun = 0, applied = 0;
    };
    std::vector<Call> TakeMissing(const Game& game);  // its scene stands
    // The old scene stays: the game that was begun won't come.
    std::vector<Call> TakeHeldBack(uint32_t begun, int self);
    void Forget() { *this = {}; }

  private:
    template <typename Test>
    std::vector<Call> Take(Test isMissing);

    std::deque<Call> recent_;
    qsizetype recentBytes_ = 0;
    std::deque<Call> underway_;  // own calls that haven't come back yet
};
