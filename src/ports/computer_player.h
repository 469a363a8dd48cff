// What rules ask of the computer player.
#pragma once

#include "ports/port.h"

struct Player;

namespace ComputerPlayer {

// A person is about to take the nation over: a turn of it that the computer is playing ends where it stands.
inline Port<void(Player& player)> StopPlaying{"ComputerPlayer::StopPlaying"};

}  // namespace ComputerPlayer
