/*
 * Checks how experience turns into levels, health, morale, kill counts and heroes. Points decide
 * the level, and a new level raises the maximum health. AddXP only changes the unit's own figures,
 * while GainExperience can also award a hero, which adds to the unit's attack and movement, goes
 * into its history and is reported to the seated player. AwardHero is the last step of that path
 * and is also tested alone, with a hero from a mod.
 */
#include "battle/combat/experience.h"
#include "battle/heroes/hero_award.h"
#include "battle/turn/seats.h"
#include "core/units/hero.h"
#include "ports/port.h"
#include "support/active_mods.h"
#include "support/battlefield.h"

#include <gtest/gtest.h>

TEST(Experience, LevelsComeAtTheirThresholds) {
    const struct {
        int16_t xp;
        int level;
        int toNext;
    } cases[] = {{0, 1, 15}, {14, 1, 1}, {15, 2, 25}, {75, 4, 45}, {120, 5, 0}, {500, 5, 0}};
    for (const auto& row : cases) {
        Unit unit;
        unit.XP = row.xp;
        int32_t level = 0, toNext = 0;
        unit.GetLevelAndXPToNext(level, toNext);
        EXPECT_EQ(level, row.level) << row.xp;
        EXPECT_EQ(toNext, row.toNext) << row.xp;
    }
}

TEST(Experience, GainDependsOnKindAndOwner) {
    Battlefield field(3, 3);
    Unit& ship = field.put("Finland", Kinds::Ship(), 0, 0);
    ship.AddXP(7);
    // A ship gets half of what it earns, rounded down: 7 / 2 = 3.
    EXPECT_EQ(ship.XP, 3);
    ship.AddXP(-1);
    // A loss isn't halved: 3 - 1 = 2.
    EXPECT_EQ(ship.XP, 2);
    Unit& infantry = field.put("Sweden", Kinds::Infantry(), 1, 1);
    // The computer's difficulty and the policy work together here and lift 7 points to 10.
    field.player("Sweden").IsComputer = true;
    field.policy("Sweden", Policies::Type::Lessons_of_war);
    PlayerSettings::Instance().DifficultyLevel = 4;
    infantry.AddXP(7);
    EXPECT_EQ(infantry.XP, 10);
}

TEST(Experience, NewLevelHealsOnlyTheWhole) {
    Unit whole = Kinds::Infantry();
    Unit hurt = Kinds::Infantry();
    hurt.CurrHP = 40;
    // 15 points are just enough for level 2, which adds 10 to the maximum health. The damaged unit
    // gets the new maximum but no healing.
    for (Unit* unit : {&whole, &hurt}) unit->AddXP(15);
    EXPECT_EQ(whole.MaxHP, 110);
    EXPECT_EQ(whole.CurrHP, 110);
    EXPECT_EQ(hurt.MaxHP, 110);
    EXPECT_EQ(hurt.CurrHP, 40);
}

TEST(Experience, MoraleStopsAtHealth) {
    Unit unit = Kinds::Infantry();
    unit.CurrHP = 60;
    unit.Morale = 80;
    unit.AddMorale(5);
    // A gain can lower morale: 80 + 5 is cut to the health of 60.
    EXPECT_EQ(unit.Morale, 60);
    unit.IsPoliticalUnit = true;
    unit.AddMorale(5);
    // For a political unit gains count double and health is no limit: 60 + 2 * 5 = 70.
    EXPECT_EQ(unit.Morale, 70);
    unit.AddMorale(-5);
    // Its losses are halved and the fraction is dropped: 5 / 2 = 2, so 70 - 2 = 68.
    EXPECT_EQ(unit.Morale, 68);
    unit.IsPoliticalUnit = false;
    // Without a maximum health there is nothing to measure morale against, and it has to end at 0.
    unit.MaxHP = 0;
    unit.AddMorale(5);
    EXPECT_EQ(unit.Morale, 0);
}

TEST(Experience, DestroyedEnemiesAreCountedByKind) {
    Unit unit = Kinds::Infantry();
    Unit loaded = Kinds::Infantry();
    loaded.IsDropable = true;
    loaded.Type = "Plane";
    Unit embarked = Kinds::Tank();
    embarked.IsOnBoat = true;
    // What the victim travels in decides before what it is: the infantry in a plane counts as a
    // bomber, the tank on a boat as a boat. Each victim raises one kind, so the total is 4.
    for (const Unit& killed : {loaded, embarked, Kinds::Tank(), Kinds::Gun()}) unit.AddToKillCount(killed);
    EXPECT_EQ(unit.HeavyBomberKill, 1);
    EXPECT_EQ(unit.BoatKill, 1);
    EXPECT_EQ(unit.TankKill, 1);
    EXPECT_EQ(unit.ArtilleryKill, 1);
    EXPECT_EQ(unit.TotalKill, 4);
}

TEST(HeroAward, GivesAFreeNameAndItsBonuses) {
    Battlefield field(9, 9);
    QStringList names;
    for (int i = 0; i < 8; ++i) {
        Unit& tank = field.put("Nazi Germany", Kinds::Tank(), i, 1);
        // 120 points lead straight to level 5, the level that earns a hero without any policy.
        GainExperience(tank, 120);
        ASSERT_TRUE(tank.Hero);
        const Hero& hero = *tank.Hero;
        EXPECT_FALSE(names.contains(hero.Name.text()));
        names << hero.Name;
        EXPECT_GE(hero.HardDamageBonus, 3);
        EXPECT_LE(hero.HardDamageBonus, 10);
        // The bonus is written into the unit's own values, so whoever computes an attack mustn't
        // add it again. The base values stay as they were.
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
    // Seats the German player, because only his own heroes are reported.
    Seats::now().SitDown(unit.OwnerPlayer);
    const PortRecorder told;
    GainExperience(unit, 80);
    EXPECT_FALSE(unit.Hero);
    field.policy("Nazi Germany", Policies::Type::War_experience);
    // AddXP alone awards nothing, even though the policy now makes level 4 sufficient. The next
    // line gains a point through GainExperience and gets the hero.
    unit.AddXP(1);
    EXPECT_FALSE(unit.Hero);
    GainExperience(unit, 1);
    EXPECT_TRUE(unit.Hero);
    EXPECT_EQ(told.calls().filter("ReceivedNewHero").size(), 1);
    // No hero is known for this country, so the best level changes nothing.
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
    // Awards directly, without experience, to a fresh copy of the kind. The last day of the year
    // shows that the final year counts in full.
    const auto award = [&](const Unit& kind, int year) {
        field.map().Date = Date(year, 12, 31);
        Unit unit = kind;
        unit.OwnerPlayer = &field.nation("Atlantis").player("Atlantis");
        AwardHero(unit);
        return unit.Hero ? unit.Hero->Name : Symbol();
    };
    EXPECT_EQ(award(Kinds::Ship(), 1942), "Captain Nemo");
    EXPECT_TRUE(award(Kinds::Ship(), 1940).isNull());
    EXPECT_TRUE(award(Kinds::Plane(), 1942).isNull());
}
