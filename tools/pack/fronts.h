// The order in which a nation's units are shown to the player, one after the other.
#pragma once

struct GameData;

// Front by front in the order of the scenario, each from one end to the other, so that the next unit stands
// beside the last one.
void OrderByFronts(GameData& game);
