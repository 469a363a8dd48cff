/*
 * Adds experience to a unit, shows the gain over its figure and lets a unit of high enough level
 * try for a hero.
 */
#include "battle/experience.h"

#include "battle/combat/battle_motion.h"
#include "battle/heroes/hero_award.h"
#include "board/unit_go.h"
#include "core/players/seats.h"
#include "core/units/unit_owner.h"
#include "ports/readouts.h"

namespace {

bool MayFindHero(const Unit& unit) {
    if (unit.Hero || unit.IsCommander) return false;
    return unit.Lvl == Unit::MAX_LEVEL ||
           (unit.Lvl == Unit::MAX_LEVEL - 1 && OwnerHas(unit, Policies::Type::War_experience));
}

}  // namespace

void GainExperience(Unit& unit, int amount) {
    // Kept from before AddXP, so that a rise in level can be told afterwards.
    const uint8_t level = unit.Lvl;
    const int32_t gain = unit.AddXP(amount);
    if (unit.unitGO) {
        DisplayXPGain(*unit.unitGO, (gain > 0 ? "+" : "") + QString::number(gain));
        if (unit.Lvl > level) DisplayLevelUp(*unit.unitGO);
    }
    if (!MayFindHero(unit)) return;
    AwardHero(unit);
    // AwardHero leaves Hero empty when no name is free.
    if (!unit.Hero || !unit.unitGO) return;
    if (unit.OwnerPlayer == Seats::now().here()) Readouts::ReceivedNewHero(unit);
    unit.unitGO->SetSprite();
}
