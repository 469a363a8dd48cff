// Talk between the players of a room.
#pragma once

#include "ports/port.h"

namespace Chat {

inline Port<void()> RefreshConnectedUsers{"Chat::RefreshConnectedUsers"};
inline Port<void(const QString& text)> Send{"Chat::Send"};

}  // namespace Chat
