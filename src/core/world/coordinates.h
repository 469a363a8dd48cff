// A hex by column and row, as scenario events hold it.
#pragma once

#include <cstdint>

class RecordType;

struct Coordinates {
    static const RecordType& record();
    friend bool operator==(const Coordinates&, const Coordinates&) = default;

    int16_t posX = 0;
    int16_t posY = 0;
};
