#pragma once

struct GameData;

// Gives a number to units that have none of their own. Nothing is left to chance: everyone in a room comes to
// the same ones.
void NumberUnits(const GameData& game);
