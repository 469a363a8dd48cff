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
// The player can come back to it later as an inactive member.
inline Port<void(bool staysInactive)> LeaveRoom{"Peers::LeaveRoom"};
// How far this device's game of the room has come
inline Port<HowFar()> Reached{"Peers::Reached"};
// Of a save of this moment: notes it, once it is written, so that the player finds back from it after a
// crash.
inline Port<std::function<void()>(const QString& path)> NoteSave{"Peers::NoteSave"};
// A named remote call to every other client of the room. Does nothing outside a room.
inline Port<void(const QString& name, const Arguments& arguments)> RPC{"Peers::RPC"};
// A numbered event with plain values.
inline Port<void(int code, const Arguments& arguments)> RaiseEvent{"Peers::RaiseEvent"};

}  // namespace Peers
