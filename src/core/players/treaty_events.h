#pragma once

#include <cstdint>

struct Player;
enum class CheckTypes : int32_t;

// What a scenario has in store for the day when one of them declares war on the other, or joins it. In a room
// only the master's device does something.
void RunTreatyEvents(CheckTypes check, const Player& one, const Player& other);
