// Puts a unit of its nation into each town of a new scenario.
#pragma once

struct GameData;

void SpawnGarrisons(GameData& game);
