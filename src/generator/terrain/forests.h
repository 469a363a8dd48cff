// Small maps get a finer pattern of woods: what the scales of their noise are multiplied by.
#pragma once

struct Map;

float GetForestPatternScaleMultiplier(const Map& map);
