// A person takes over a nation from the computer or leaves it to the computer, even in the middle of its
// turn.
#pragma once

struct Player;

// Ends iron-man mode. Says whether the game was in it until now.
bool SwitchPlayerControl(Player& player);
