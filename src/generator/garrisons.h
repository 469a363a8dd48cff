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

// One for each town of a generated scenario
void SpawnGarrisons(GameData& game, Random& dice);

// What the map editor needs for its own choice
bool IsInService(const Unit& unit, Date date);
// One of these classes, ready to serve in that town: a gun against planes where bombers are drawn to, if
// there are any, and infantry elsewhere. It has no number yet.
std::shared_ptr<Unit> DrawGarrison(const std::vector<std::shared_ptr<Unit>>& classes, const Tile& town,
                                   Player& nation, Random& dice);
