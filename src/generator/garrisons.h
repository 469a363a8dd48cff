// Units that hold the towns of a new scenario.
#pragma once

#include "base/date.h"

#include <memory>
#include <vector>

class Random;
struct GameData;
struct Player;
struct Tile;
struct Unit;

// One unit for each town of a generated scenario
void SpawnGarrisons(GameData& game, Random& dice);

// Also for the map editor, which chooses garrisons by itself
bool IsInService(const Unit& unit, Date date);
// A unit of one of these classes, ready to serve in that town: an anti-air gun where bombers are drawn to, if
// there is one among them, and infantry elsewhere. It has no number yet.
std::shared_ptr<Unit> DrawGarrison(const std::vector<std::shared_ptr<Unit>>& classes, const Tile& town,
                                   Player& nation, Random& dice);
