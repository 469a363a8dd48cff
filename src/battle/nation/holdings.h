// What a nation has: money, men, units, drawings. The other players of a room hear of every change and repeat
// it, unless a Peers::Scope keeps it here.
#pragma once

#include <cstdint>
#include <memory>

struct LineData;
struct Player;
struct Unit;

void AddMoney(Player& player, int32_t amount);
void RemoveMoney(Player& player, int32_t amount);
void SetFixedIncome(Player& player, int32_t amount);

void AddManpower(Player& player, int32_t amount);   // men who return from a unit
void GrowManpower(Player& player, int32_t amount);  // only up to the nation's maximum
void RemoveManpower(Player& player, int32_t amount);

void AddUnit(Player& player, const std::shared_ptr<Unit>& unit);
void RemoveUnit(Player& player, const Unit& unit);  // the unit itself, or for a copy the one with its ID

void AddLineData(Player& player, const std::shared_ptr<LineData>& lineData);
void RemoveLineData(Player& player, std::shared_ptr<LineData> lineData);
