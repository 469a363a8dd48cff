// What a unit costs by the rules in force. Asking doesn't change the price at which it is offered.
#pragma once

#include <cstdint>

struct Unit;

int32_t ReadPrice(const Unit& unit);
bool IsPaidWithPoints(const Unit& unit);                  // of headquarters, else with money
int32_t GetDelivered(const Unit& unit, int32_t missing);  // by realistic supplies less gets through
int32_t ReadUpkeep(const Unit& unit, bool asReserve, int turnsAhead = 0);  // a turn
