/*
 * Checks when a unit earns a hero, what the hero adds to it and where the names come from. Units
 * on a small field gain experience through GainExperience, which decides about the award, while
 * the last test calls AwardHero directly to leave experience out of it. Names depend on country,
 * arm and year, and a country without a fitting name gets no hero.
 */
#include "battle/heroes/hero_award.h"

#include "battle/experience.h"
#include "core/players/seats.h"
#include "core/units/hero.h"
#include "ports/port.h"
#include "support/active_mods.h"
#include "support/battlefield.h"

#include <gtest/gtest.h>

TEST(HeroAward, GivesAFreeNameAndItsBonuses) {
    Battlefield field(9, 9);
    QStringList names;
    // Eight tanks of one country take their heroes from the same list, so a name handed out twice
    // would show up here.
    for (int i = 0; i < 8; ++i) {
        Unit& tank = field.put("Nazi Germany", Kinds::Tank(), i, 1);
        GainExperience(tank, 120);
        ASSERT_TRUE(tank.Hero);
        const Hero& hero = *tank.Hero;
        EXPECT_FALSE(names.contains(hero.Name.text()));
        names << hero.Name;
        EXPECT_GE(hero.HardDamageBonus, 3);
        EXPECT_LE(hero.HardDamageBonus, 10);
        // The bonus goes on top of the current value only. With a bonus of 5 the tank has a
        // HardDamage of 25 and a BaseHardDamage of 20.
        EXPECT_EQ(tank.HardDamage, 20 + hero.HardDamageBonus);
        EXPECT_EQ(tank.BaseHardDamage, 20) << "what the class says stays";
        EXPECT_EQ(tank.MaxMP, 4 + hero.MPBonus);
        EXPECT_EQ(tank.BaseMaxMP, 4);
        EXPECT_TRUE(tank.StuffThatHappened->back().contains(hero.Name.text()));
    }
}

TEST(HeroAward, OnlyTheBestGetOne) {
    Battlefield field(3, 3);
    Unit& unit = field.put("Nazi Germany", Kinds::Infantry(), 0, 0);
    Seats::now().SitDown(unit.OwnerPlayer);
    const PortRecorder told;
    GainExperience(unit, 80);
    EXPECT_FALSE(unit.Hero);
    field.policy("Nazi Germany", Policies::Type::War_experience);
    // Neither the policy nor AddXP awards anything by itself. The hero comes with the next call of
    // GainExperience, even for a single point, though 80 points were too few before the policy.
    unit.AddXP(1);
    EXPECT_FALSE(unit.Hero);
    GainExperience(unit, 1);
    EXPECT_TRUE(unit.Hero);
    EXPECT_EQ(told.calls().filter("ReceivedNewHero").size(), 1);
    // Nobody has names for this country, so even 120 points bring no hero.
    Unit& stranger = field.put("Atlantis", Kinds::Infantry(), 1, 0);
    GainExperience(stranger, 120);
    EXPECT_FALSE(stranger.Hero);
    Unit& general = field.put("Nazi Germany", Kinds::Infantry(), 2, 0);
    general.IsCommander = true;
    GainExperience(general, 120);
    EXPECT_FALSE(general.Hero);
    Unit& russian = field.put("Soviet Union", Kinds::Infantry(), 0, 1);
    GainExperience(russian, 120);
    EXPECT_TRUE(russian.Hero);
    EXPECT_EQ(told.calls().filter("ReceivedNewHero").size(), 1) << "of the player's own";
}

TEST(HeroAward, ModsAddNamesForTheirYearsAndArm) {
    Battlefield field(3, 3);
    ActiveMods mods;
    Hero& hero = *mods.add().ModdedHeroes.heroes.emplace_back(std::make_shared<Hero>());
    hero.Name = "Captain Nemo";
    hero.Country = "Atlantis";
    hero.Type = "Naval";
    hero.YearStartAvailability = 1941;
    hero.YearStopAvailability = 1942;
    // Works on a copy of the kind, so each call starts without a hero. The date is the last day of
    // the year, which makes the 1942 case show that the final year still counts in full.
    const auto award = [&](const Unit& kind, int year) {
        field.map().Date = Date(year, 12, 31);
        Unit unit = kind;
        unit.OwnerPlayer = &field.nation("Atlantis").player("Atlantis");
        AwardHero(unit);
        return unit.Hero ? unit.Hero->Name : Symbol();
    };
    EXPECT_EQ(award(Kinds::Ship(), 1942), "Captain Nemo");
    // Each refusal differs from the successful award in one point: here the year is too early,
    // below the arm is wrong.
    EXPECT_TRUE(award(Kinds::Ship(), 1940).isNull());
    EXPECT_TRUE(award(Kinds::Plane(), 1942).isNull());
}
