#pragma once

struct GameData;

// Gives a number to units that have none of their own. Nothing is left to chance: all devices of a room come
// to the same numbers.
void NumberUnits(const GameData& game);
