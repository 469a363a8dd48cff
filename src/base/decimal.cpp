/*
 * Converts decimals to text and back by treating the three words as one 96-bit whole number and
 * the places as the position of the point, so trailing zeros survive: "-12.50" is 1250 with 2
 * places.
 */
#include "base/decimal.h"

namespace {

constexpr int kMostPlaces = 28;

}  // namespace

QString Decimal::toText() const {
    auto number = (unsigned __int128)(high) << 64 | (uint64_t(middle) << 32 | low);
    QString text;
    // Running on to place == places() pads with zeros up to one digit before the point: 5 with 2
    // places gives "0.05".
    for (int place = 0; number || place <= places(); ++place) {
        if (place && place == places()) text.prepend('.');
        text.prepend(QChar('0' + int(number % 10)));
        number /= 10;
    }
    return isNegative() ? '-' + text : text;
}

std::optional<Decimal> Decimal::fromText(const QString& text) {
    const bool isNegative = text.startsWith('-');
    unsigned __int128 number = 0;
    int places = -1;  // before the point
    int digits = 0;
    for (const QChar c : QStringView(text).mid(isNegative ? 1 : 0)) {
        if (c == '.' && places < 0) {
            places = 0;
        } else if (c >= '0' && c <= '9' && places < kMostPlaces) {
            number = number * 10 + unsigned(c.unicode() - '0');
            // Checked after each digit, while ten times a 96-bit number still fits into 128 bits.
            if (number >> 96) return std::nullopt;
            if (places >= 0) ++places;
            ++digits;
        } else {
            return std::nullopt;
        }
    }
    // Refuses "", "-" and ".", but "5." and ".5" pass.
    if (!digits) return std::nullopt;
    return Decimal{uint32_t(number), uint32_t(number >> 32), uint32_t(number >> 64),
                   uint32_t(std::max(places, 0)) << 16 | uint32_t(isNegative) << 31};
}
