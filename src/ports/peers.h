// The other players of a real-time room. What they are told are the calls of calls/calls.h.
#pragma once

#include "ports/port.h"

#include <vector>

class Boxed;
struct HowFar;

namespace Peers {

using Arguments = std::vector<Boxed>;

inline Port<bool()> IsRealtimeMultiplayer{"Peers::IsRealtimeMultiplayer"};
inline Port<bool()> IsMasterClient{"Peers::IsMasterClient"};  // of the room; false outside one
// A member who stays inactive can come back to the room later.
inline Port<void(bool staysInactive)> LeaveRoom{"Peers::LeaveRoom"};
// How far this device's game of the room has come
inline Port<HowFar()> Reached{"Peers::Reached"};
// Call it at the moment that a save holds, and what it gives once the file is written: after a crash the
// player finds back into the room from that save.
inline Port<std::function<void()>(const QString& path)> NoteSave{"Peers::NoteSave"};
// A named remote call to every other client of the room. Does nothing outside a room.
inline Port<void(const QString& name, const Arguments& arguments)> RPC{"Peers::RPC"};
// A numbered event with plain values.
inline Port<void(int code, const Arguments& arguments)> RaiseEvent{"Peers::RaiseEvent"};

}  // namespace Peers
