// A person takes over a nation from the computer or leaves it to the computer, even in the middle of its
// turn.
#pragma once

struct Player;

// Also ends iron-man mode. True when the game was in that mode until now.
bool SwitchPlayerControl(Player& player);
