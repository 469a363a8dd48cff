// Why a rule is off: the player can switch it on in the settings, or this game leaves it out whatever the
// settings say.
#pragma once

#include "core/refusal.h"
#include "core/settings/rules.h"

Refusal WhyOff(bool Rules::*rule, const char* offInSettings);
