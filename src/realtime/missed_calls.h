// What a whole game lacks that comes from a peer: the calls heard last, and the own ones that are still on
// their way back from the service when its scene opens. Those that a lost line has swallowed are told again.
#pragma once

#include "realtime/room_client.h"

#include <deque>
#include <vector>

class MissedCalls {
  public:
    using Call = RoomClient::Message;

    struct Own {
        Call call;
        bool isOrder;  // of the player in his turn: he may tell it whoever leads
    };
    void NoteOwn(const Own& own) { underway_.push_back(own); }  // it will be heard here too
    const std::deque<Own>& underway() const { return underway_; }
    // The line is back, and so many of them had come through. What this device did as the master is void when
    // another leads, and so is what came after it; gives false then.
    bool KeepUnheard(size_t cameThrough, int self, bool isMaster);
    // While a game is coming (`isHolding`) all are kept.
    void Hear(const Call& call, bool isOwn, bool isHolding);

    // The master's game contains what he had heard, the calls up to `applied`, and his own up to its first
    // slice, `begun`.
    struct Game {
        int sender = 0;
        uint32_t begun = 0, applied = 0;
    };
    // They stay known: another game may follow at once, and lack them too.
    std::vector<Call> FindMissing(const Game& game) const;  // its scene stands
    // The old scene stays: the game that was begun won't come.
    std::vector<Call> FindHeldBack(uint32_t begun, int self) const;
    void Forget() { *this = {}; }
    void ForgetHeard() {
        recent_.clear();
        recentBytes_ = 0;
    }

  private:
    std::deque<Call> recent_;
    qsizetype recentBytes_ = 0;
    std::deque<Own> underway_;  // own calls that haven't come back yet
};
