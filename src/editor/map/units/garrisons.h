// Fills the towns of all nations with men at a stroke.
#pragma once

enum class Garrisons { OnlyGarrisons, AnyInfantry };

// Each victory point on land that has no ground unit gets one of its owner's country and time: anti-aircraft
// guns where bombers are drawn to, infantry elsewhere.
void FillTowns(Garrisons kind);
