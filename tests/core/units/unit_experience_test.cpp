/*
 * Follows a unit's record in battle: XP and the levels it brings, morale, and the tally of
 * destroyed enemies. AddXP adjusts a gain to kind and owner before adding it, and a new level
 * raises the maximum health by 10.
 */
#include "battle/experience.h"
#include "battle/heroes/hero_award.h"
#include "core/players/seats.h"
#include "core/units/hero.h"
#include "ports/port.h"
#include "support/active_mods.h"
#include "support/battlefield.h"

#include <gtest/gtest.h>

TEST(Experience, LevelsComeAtTheirThresholds) {
    // The thresholds are 15, 40, 75 and 120 XP: at 15 another 25 lead to level 3. Level 5 is the
    // last, so nothing is left to gain there.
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
    EXPECT_EQ(ship.XP, 3);
    // A gain is halved for ships, 7 to 3, but this loss of 1 counts in full.
    ship.AddXP(-1);
    EXPECT_EQ(ship.XP, 2);
    Unit& infantry = field.put("Sweden", Kinds::Infantry(), 1, 1);
    field.player("Sweden").IsComputer = true;
    field.policy("Sweden", Policies::Type::Lessons_of_war);
    Rules::now().difficulty = 4;
    infantry.AddXP(7);
    EXPECT_EQ(infantry.XP, 10);
}

TEST(Experience, NewLevelHealsOnlyTheWhole) {
    Unit whole = Kinds::Infantry();
    Unit hurt = Kinds::Infantry();
    hurt.CurrHP = 40;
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
    // Health at 60 of 100 caps morale at 60, so a gain can even lower the 80 it had.
    unit.AddMorale(5);
    EXPECT_EQ(unit.Morale, 60);
    unit.IsPoliticalUnit = true;
    unit.AddMorale(5);
    EXPECT_EQ(unit.Morale, 70);
    unit.AddMorale(-5);
    EXPECT_EQ(unit.Morale, 68);
    unit.IsPoliticalUnit = false;
    // Without a maximum there is no share of health to work out, so morale ends at 0.
    unit.MaxHP = 0;
    unit.AddMorale(5);
    EXPECT_EQ(unit.Morale, 0);
}

TEST(Experience, DestroyedEnemiesAreCountedByKind) {
    Unit unit = Kinds::Infantry();
    Unit loaded = Kinds::Infantry();
    loaded.IsDropable = true;
    loaded.Type = "Plane";
    // Aboard a boat the tank counts as a boat, which is why TankKill stays at 1.
    Unit embarked = Kinds::Tank();
    embarked.IsOnBoat = true;
    for (const Unit& killed : {loaded, embarked, Kinds::Tank(), Kinds::Gun()}) unit.AddToKillCount(killed);
    EXPECT_EQ(unit.HeavyBomberKill, 1);
    EXPECT_EQ(unit.BoatKill, 1);
    EXPECT_EQ(unit.TankKill, 1);
    EXPECT_EQ(unit.ArtilleryKill, 1);
    EXPECT_EQ(unit.TotalKill, 4);
}
