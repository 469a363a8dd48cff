// By how much the scales of the woods' noise are multiplied: small maps get a finer pattern.
#pragma once

struct Map;

float GetForestPatternScaleMultiplier(const Map& map);
