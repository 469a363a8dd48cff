// The other players of a real-time room. What they are told are the calls of calls/calls.h.
#pragma once

#include "ports/port.h"

#include <utility>
#include <vector>

class Boxed;

namespace Peers {

using Arguments = std::vector<Boxed>;

inline Port<bool()> IsRealtimeMultiplayer{"Peers::IsRealtimeMultiplayer"};
inline Port<bool()> IsMasterClient{"Peers::IsMasterClient"};  // of the room; false outside one
// The player can come back to it later as an inactive member.
inline Port<void(bool staysInactive)> LeaveRoom{"Peers::LeaveRoom"};
// A named remote call to every other client of the room. Does nothing outside a room.
inline Port<void(const QString& name, const Arguments& arguments)> RPC{"Peers::RPC"};
// A numbered event with plain values.
inline Port<void(int code, const Arguments& arguments)> RaiseEvent{"Peers::RaiseEvent"};

// Peers are told nothing while it lives: of what they do by themselves, and of what their own calls set off
// here. It doesn't outlast a wait.
class Silence {
  public:
    Silence() : Silence(true) {}
    ~Silence() { isOn_ = outer_; }
    Silence(const Silence&) = delete;
    Silence& operator=(const Silence&) = delete;

    static bool isOn() { return isOn_; }

  protected:
    explicit Silence(bool isOn) : outer_(std::exchange(isOn_, isOn)) {}

  private:
    static inline bool isOn_ = false;
    bool outer_;
};

// Ends a silence for as long as it lives. For what the room's master alone decides, whoever set it off.
class MasterSpeaks : Silence {
  public:
    MasterSpeaks() : Silence(false) {}
};

}  // namespace Peers
