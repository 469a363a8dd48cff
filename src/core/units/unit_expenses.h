// What a unit costs by the rules in force. Asking doesn't change the price at which the unit is offered.
#pragma once

#include <cstdint>

struct Unit;

int32_t ReadPrice(const Unit& unit);
bool IsPaidWithPoints(const Unit& unit);  // with headquarters points, not with money
// How much of `missing` arrives: less with realistic supplies.
int32_t GetDelivered(const Unit& unit, int32_t missing);
int32_t ReadUpkeep(const Unit& unit, bool asReserve, int turnsAhead = 0);  // a turn
