// Finds units by their number.
#pragma once

#include <cstdint>
#include <memory>

struct Player;
struct Unit;

std::shared_ptr<Unit> FindUnit(const Player& owner, int32_t id);  // none that belongs to somebody else
std::shared_ptr<Unit> FindUnit(int32_t id);                       // in the running game
