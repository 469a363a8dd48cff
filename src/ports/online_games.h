// Games that the web service keeps: it is told how they end.
#pragma once

#include "ports/port.h"

namespace OnlineGames {

inline Port<void()> EndGame{"OnlineGames::EndGame"};  // the running game, whose players have their outcomes
inline Port<void()> Forfeit{"OnlineGames::Forfeit"};

}  // namespace OnlineGames
