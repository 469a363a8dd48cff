/*
 * Sets the pace of a counter's glide from the unit's kind, the settings and the place of the step
 * in the walk. Without movement inertia the multiplier is 1 and the easing returns the time share
 * unchanged, so DoMoveAnimation moves the counter evenly.
 */
#include "battle/moves/step_animation.h"

#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"

float GetMovementSpeed(const Unit& unit) {
    constexpr float kUsual = 25;
    const bool isComputer = unit.OwnerPlayer && unit.OwnerPlayer->IsComputer;
    if (isComputer && PlayerSettings::Instance().IsAISlowMode) return kUsual;
    if (unit.Type == UnitTypes::Plane) return 35;
    if (unit.Type == UnitTypes::Boat) return 30;
    if (unit.IsTrain || unit.IsArmouredTrain) return 50;
    return unit.Type == UnitTypes::Tank && unit.MaxMP >= 2 ? 30 : kUsual;
}

float GetMoveSpeedMultiplier(WalkStep step) {
    if (!PlayerSettings::Instance().IsMovementInertia) return 1;
    if (step.total < 2) return 0.55f;
    return step.index == 0 || step.index >= step.total - 1 ? 0.75f : 1;
}

float ApplyMovementEasing(float t, WalkStep step) {
    if (!PlayerSettings::Instance().IsMovementInertia) return t;
    t = std::clamp(t, 0.0f, 1.0f);
    // A walk of a single step must both start and stop slowly: the curve is flat at its two ends
    // and gives 0.5 at half the time.
    if (step.total < 2) return t * t * t * (t * (6 * t - 15) + 10);
    if (step.index == 0) return t * t;
    return step.index >= step.total - 1 ? t * (2 - t) : t;
}

void DoMoveAnimation(UnitGO& unitGO, QVector2D to, float seconds, WalkStep step) {
    CancelTween(unitGO.glide);
    unitGO.glide = Tween(unitGO, seconds, [&unitGO, from = unitGO.position, to, step](float t) {
        unitGO.position = Mix(from, to, ApplyMovementEasing(t, step));
    });
}
