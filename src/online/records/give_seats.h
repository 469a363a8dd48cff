// The nations of a game by turns belong to the people who hold their seats, and all others to the computer.
#pragma once

#include <QString>

#include <vector>

struct GameData;

// `people` are the names of the nations that people hold: in their turns these people read who has given up.
// False when nothing has changed.
bool GiveSeats(GameData& game, const std::vector<QString>& people);
