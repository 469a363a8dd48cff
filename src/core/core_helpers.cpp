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

bool IsFairRoll(uint8_t p_roll, uint8_t p_numSides) {
    return p_numSides > 0 && p_roll < 255 / p_numSides * p_numSides;
}

int32_t GetRandomNumber(uint8_t p_numberOfSides) {
    if (p_numberOfSides == 0) return 0;
    uint8_t roll = 0;
    do roll = SecureByte();
    while (!IsFairRoll(roll, p_numberOfSides));
    return roll % p_numberOfSides;
}

float Truncate(float p_value, int32_t p_digits) {
    if (!std::isfinite(p_value)) return p_value;
    // Seven digits are what a person is shown of a float: -1.150000e+00.
    char text[24];
    std::snprintf(text, sizeof text, "%.6e", double(p_value));
    const long exponent = std::strtol(std::strchr(text, 'e') + 1, nullptr, 10);
    const auto digits = std::llround(std::strtod(text, nullptr) / std::pow(10.0, exponent) * 1e6);
    const long places = 6 - exponent - p_digits;  // to cut off
    if (places <= 0) return float(std::strtod(text, nullptr));
    if (places > 7) return 0;
    const auto kept = digits / std::llround(std::pow(10.0, places));
    return float(double(kept) / std::pow(10.0, p_digits));
}

int32_t GetMonthDifference(Date p_unitDate, Date p_currentDate, bool p_absoluteValue) {
    const int32_t months =
        (p_unitDate.year() - p_currentDate.year()) * 12 + p_unitDate.month() - p_currentDate.month();
    return p_absoluteValue ? std::abs(months) : months;
}

}  // namespace Utils
