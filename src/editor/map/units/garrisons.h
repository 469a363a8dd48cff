// Fills the towns of all nations with units at once.
#pragma once

enum class Garrisons { OnlyGarrisons, AnyInfantry };

// Each victory point on land without a ground unit gets one of its owner's country and time: anti-aircraft
// guns where bombers are likely to come, infantry elsewhere.
void FillTowns(Garrisons kind);
