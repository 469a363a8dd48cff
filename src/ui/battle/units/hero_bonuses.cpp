/*
 * Writes a hero's bonuses into their labels and hides those that are zero, reading a default Hero
 * in place of a null one.
 */
#include "ui/battle/units/hero_bonuses.h"

#include "core/units/hero.h"

void HeroBonusesGO::Show(const Hero* hero) {
    const Hero none;
    if (!hero) hero = &none;
    const std::pair<Label*, int> lines[] = {{&softDamageHero_Text, hero->SoftDamageBonus},
                                            {&hardDamageHero_Text, hero->HardDamageBonus},
                                            {&airDamageHero_Text, hero->AirDamageBonus},
                                            {&MPHero_Text, hero->MPBonus},
                                            {&visibilityHero_Text, hero->VisibilityBonus}};
    // A bonus of 3 reads "+3"; a negative one brings its own minus.
    for (const auto& [line, bonus] : lines) {
        *line = (bonus > 0 ? "+" : "") + QString::number(bonus);
        line->SetVisible(bonus != 0);
    }
}
