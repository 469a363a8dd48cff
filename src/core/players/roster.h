// Finds units by their ID, and gives them the numbers in their names.
#pragma once

#include <cstdint>
#include <memory>

struct Player;
struct Unit;

std::shared_ptr<Unit> FindUnit(const Player& owner, int32_t id);  // null for a unit of another owner
std::shared_ptr<Unit> FindUnit(int32_t id);                       // in the running game

void NumberUnits(Player& owner);  // veterans keep the numbers by which their player knows them
bool TakeNumber(Player& owner, Unit& unit, int16_t number);  // if it is free in the unit's category
