// What cameras over the map have in common: how much they show of it at first, and how fingers zoom them.
#pragma once

#include "host/curve.h"

struct Map;

// By the longer side of the map; `wide` is for maps at least as wide as high, `tall` for the others.
float StartingZoom(const Map& map, const Curve& wide, const Curve& tall, float least, float most);

// By how many pixels the two fingers on the screen moved apart in this frame.
float PinchMovement();
