// Why a rule is off: the player can switch it on in the settings, or this game leaves it out whatever they
// say.
#pragma once

#include "core/refusal.h"
#include "core/settings/rule.h"

inline Refusal WhyOff(Rule<bool> rule, const char* offInSettings) {
    if (rule) return {};
    rule = true;  // as if the player had switched it on
    return {rule ? offInSettings : "info-left out"};
}
