// Small things that rules everywhere share.
#pragma once

#include "base/date.h"

#include <cstdint>

namespace Utils {

bool IsMasterClient();  // this player's device decides for the computer players of a real-time room

// A fair die for what players might want to foretell: 0 to sides - 1.
int32_t GetRandomNumber(uint8_t numberOfSides);
// Whether a random byte may be kept for a die of so many sides: bytes left over would favour low numbers.
bool IsFairRoll(uint8_t roll, uint8_t numSides);

// Cut off after so many decimals, as a person reads the number: 1.15 stays 1.15, though the nearest single
// precision lies below.
float Truncate(float value, int32_t decimals);

constexpr double KB = 1024.0, MB = 1048576.0;  // bytes

int32_t GetMonthDifference(Date unitDate, Date currentDate, bool absoluteValue);  // days don't count

}  // namespace Utils
