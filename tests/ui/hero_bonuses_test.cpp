/*
 * Checks that the panel shows a bonus with its sign, hides one the hero lacks, and clears the
 * display when given no hero.
 */
#include "ui/battle/units/hero_bonuses.h"

#include "core/units/hero.h"

#include <gtest/gtest.h>

TEST(HeroBonuses, NameWhatTheHeroBringsAndNothingElse) {
    HeroBonusesGO panel;
    Hero hero;
    hero.VisibilityBonus = 1;
    panel.Show(&hero);
    EXPECT_TRUE(panel.visibilityHero_Text.visible());
    EXPECT_EQ(panel.visibilityHero_Text.text(), "+1");
    EXPECT_FALSE(panel.softDamageHero_Text.visible());
    panel.Show(nullptr);
    EXPECT_FALSE(panel.visibilityHero_Text.visible());
}
