// What rules ask of the computer player.
#pragma once

#include "ports/port.h"

class TileGO;
struct Player;
struct Unit;

namespace ComputerPlayer {

// A person is about to take the nation over: a turn of it that the computer is playing ends where it stands.
inline Port<void(Player& player)> StopPlaying{"ComputerPlayer::StopPlaying"};

// What a unit of the computer player is about to do, for tools that follow it. Without a hex the unit stays,
// or holds its fire.
inline Port<void(const Unit& unit, const TileGO* hex)> TellMove{"ComputerPlayer::TellMove"};
inline Port<void(const Unit& unit, const TileGO* hex)> TellAttack{"ComputerPlayer::TellAttack"};

}  // namespace ComputerPlayer
