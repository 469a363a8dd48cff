/*
 * Gives rules a die without bias, decimal cutting that follows the printed number, and a distance
 * in calendar months. Nothing here keeps state between calls.
 */
#include "core/core_helpers.h"

#include "base/random.h"
#include "ports/peers.h"

#include <cmath>
#include <cstdio>
#include <cstdlib>

namespace Utils {

bool IsMasterClient() {
    return Peers::IsMasterClient();
}

bool IsFairRoll(uint8_t roll, uint8_t numSides) {
    // For 6 sides 255 / 6 * 6 is 252, so bytes 0 to 251 pass, 42 for each face, and 252 to 255 are
    // rolled again.
    return numSides > 0 && roll < 255 / numSides * numSides;
}

int32_t GetRandomNumber(uint8_t numberOfSides) {
    if (numberOfSides == 0) return 0;
    uint8_t roll = 0;
    do roll = SecureByte();
    while (!IsFairRoll(roll, numberOfSides));
    return roll % numberOfSides;
}

float Truncate(float value, int32_t decimals) {
    if (!std::isfinite(value)) return value;
    // A person is shown seven digits of a float: -1.150000e+00.
    char text[24];
    std::snprintf(text, sizeof text, "%.6e", double(value));
    const long exponent = std::strtol(std::strchr(text, 'e') + 1, nullptr, 10);
    const auto digits = std::llround(std::strtod(text, nullptr) / std::pow(10.0, exponent) * 1e6);
    // For 1.15 and one decimal, digits is 1150000 and 6 - 0 - 1 = 5 of them go: 11 is kept, which
    // gives 1.1.
    const long digitsToCut = 6 - exponent - decimals;
    if (digitsToCut <= 0) return float(std::strtod(text, nullptr));
    if (digitsToCut > 7) return 0;
    const auto kept = digits / std::llround(std::pow(10.0, digitsToCut));
    return float(double(kept) / std::pow(10.0, decimals));
}

int32_t GetMonthDifference(Date unitDate, Date currentDate, bool absoluteValue) {
    // January 1942 against November 1941 gives 12 + 1 - 11 = 2; an earlier unitDate gives a
    // negative number.
    const int32_t months =
        (unitDate.year() - currentDate.year()) * 12 + unitDate.month() - currentDate.month();
    return absoluteValue ? std::abs(months) : months;
}

}  // namespace Utils
