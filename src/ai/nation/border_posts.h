// Where a nation outside the factions wants guards, and how many.
#pragma once

#include <memory>
#include <vector>

struct Player;
struct Tile;
struct Unit;

std::vector<std::shared_ptr<Unit>> GatherUnitsForBorderDefense(const Player& player);
std::vector<Tile*> ChooseBorderPosts(Player& player, const std::vector<std::shared_ptr<Unit>>& guards);
