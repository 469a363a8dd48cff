// How fast and how smoothly a counter glides from hex to hex.
#pragma once

#include "host/tween.h"

struct Unit;
class UnitGO;

struct WalkStep {
    int index = 0;  // from 0
    int total = 0;  // of the whole walk
};

float GetMovementSpeed(const Unit& unit);           // in map units a second
float GetMoveSpeedMultiplier(WalkStep step);        // for the setting with which units start and stop slowly
float ApplyMovementEasing(float t, WalkStep step);  // share of the way done after share `t` of the time

// Lets the counter glide to `to`, and ends a glide that is still under way.
void DoMoveAnimation(UnitGO& unitGO, QVector2D to, float seconds, WalkStep step);
