// Leaders of units.
#pragma once

#include "base/symbol.h"

#include <cstdint>

class RecordType;

// A named leader attached to a unit, with the bonuses that the unit gets.
struct Hero {
    static const RecordType& record();

    Symbol Name;
    Symbol Country;                     // the country whose units may get the hero
    Symbol Type;                        // "Air", "Naval" or "Ground"
    int16_t YearStartAvailability = 0;  // first year of availability
    int16_t YearStopAvailability = 0;   // last year of availability
    int16_t SoftDamageBonus = 0;
    int16_t HardDamageBonus = 0;
    int16_t AirDamageBonus = 0;
    uint8_t MPBonus = 0;
    uint8_t VisibilityBonus = 0;
};
