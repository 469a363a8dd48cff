// Decimal numbers of 96 bits with up to 28 decimal places, as stored data may hold them.
#pragma once

#include <QString>

#include <cstdint>
#include <optional>

struct Decimal {
    uint32_t low = 0;
    uint32_t middle = 0;
    uint32_t high = 0;
    uint32_t flags = 0;  // decimal places in bits 16 to 23, the sign in bit 31

    int places() const { return int(flags >> 16 & 0xFF); }
    bool isNegative() const { return flags >> 31; }

    QString toText() const;  // "-12.50"
    static std::optional<Decimal> fromText(const QString& text);

    friend bool operator==(const Decimal&, const Decimal&) = default;
};
