/*
 * Exercises the Utils functions that list, look up, rename and instantiate unit classes, and the
 * one that brings a unit's numbers up to date when a scenario opens. A test puts classes into the
 * catalogue with add(), which files them under Finland, and then checks what Utils makes of them.
 * A unit is tied to its class by name and country, so one built by hand must carry both to be
 * matched.
 */
#include "core/units/unit_catalogue.h"

#include "base/log.h"
#include "core/units/hero.h"
#include "support/active_mods.h"
#include "support/battlefield.h"
#include "support/own_catalogue.h"

#include <gtest/gtest.h>

namespace {

class UnitCatalogue : public testing::Test, public OwnCatalogue {
  protected:
    Battlefield field{3, 3};
};

}  // namespace

TEST_F(UnitCatalogue, ListsWhatCanBeBoughtAndBringsItIntoOrder) {
    Unit& jaegers = add(Kinds::Infantry(), "Jaegers");
    // Both values are out of order for a class. Listing has a side effect that repairs them: the
    // level goes back to 1 and the base health is filled in as 100.
    jaegers.Lvl = 4;
    jaegers.BaseMaxHP = 0;
    add(Kinds::Infantry(), "Dragoons").IsRemoved = true;
    EXPECT_EQ(Utils::GetAllUnits(false).size(), 1u);
    EXPECT_EQ(Utils::GetAllUnits(true).size(), 2u);
    EXPECT_EQ(jaegers.Lvl, 1);
    EXPECT_EQ(jaegers.BaseMaxHP, 100);
    // The last entry is Dragoons. A removed class still counts as registered, although the lookup
    // by name does not return it.
    EXPECT_TRUE(Utils::IsUnitRegistered(*units->back(), false));
    EXPECT_EQ(Utils::FindUnitClass("Dragoons", "Finland"), nullptr);
}

TEST_F(UnitCatalogue, IndexFollowsChangesOfTheCatalogues) {
    add(Kinds::Infantry(), "Jaegers");
    EXPECT_NE(Utils::FindUnitClass("Jaegers", "Finland"), nullptr);
    // The class is renamed in place with no call that announces it, so the lookup has to notice
    // the change by itself.
    units->back()->Name = "Ski troops";
    EXPECT_EQ(Utils::FindUnitClass("Jaegers", "Finland"), nullptr);
    EXPECT_NE(Utils::FindUnitClass("Ski troops", "Finland"), nullptr);

    {
        // The mod's classes count while mods is alive. After the closing brace the lookup must
        // give null rather than an old pointer.
        ActiveMods mods;
        auto& ofMod = mods.add().CustomUnits.ListOfCustomUnits;
        ofMod = {std::make_shared<Unit>(Kinds::Tank())};
        EXPECT_EQ(Utils::FindUnitClass("Alpha", Symbol()), ofMod.front().get());
        EXPECT_EQ(Utils::GetModdedUnits(), ofMod);
    }
    EXPECT_EQ(Utils::FindUnitClass("Alpha", Symbol()), nullptr);
}

TEST_F(UnitCatalogue, MakesFreshUnits) {
    Unit& kind = add(Kinds::Infantry(), "Paratroopers");
    kind.IsParatrooper = true;
    // The new unit starts aboard its plane with 8 movement points, while BaseMaxMP keeps the 4 it
    // has on foot. The class stays infantry, so boarding must not reach the catalogue entry.
    const auto unit = Utils::GenerateNewUnit("Paratroopers", "Finland");
    EXPECT_NE(unit->ID, kind.ID);
    EXPECT_EQ(unit->Type, "Plane");
    EXPECT_EQ(unit->CurrMP, 8);
    EXPECT_EQ(unit->BaseMaxMP, 4);
    EXPECT_GT(unit->Cost, 0);
    EXPECT_EQ(kind.Type, "Infantry");
    unit->EmbarkDisembarkPlane();
    EXPECT_EQ(unit->CurrMP, 4);

    QString said;
    Log::Listener listener([&](Log::Level, const QString& line) { said = line; });
    EXPECT_EQ(Utils::GenerateNewUnit("Elves", "Finland")->MaxHP, 0);
    EXPECT_EQ(said, "Could not find the unit to generate: Elves Finland");
}

TEST_F(UnitCatalogue, ReceivedParatroopersKeepTheirOwnLegs) {
    add(Kinds::Infantry(), "Paratroopers").IsParatrooper = true;
    const auto unit = Utils::GenerateNewUnit("Paratroopers", "Finland");
    // The unit is flying at this point, so the missing base value must come from the class on
    // foot, 4, and not from the plane's 8.
    unit->BaseMaxMP = 0;
    unit->PatchOnNetworkReceived();
    EXPECT_EQ(unit->BaseMaxMP, 4);
    EXPECT_EQ(unit->BaseMaxAutonomy, 40);
    EXPECT_EQ(unit->BaseType, "Infantry");
}

TEST_F(UnitCatalogue, OldNamesBecomeNewOnes) {
    const std::tuple<const char*, const char*, const char*> names[] = {
        {"Kavallerie", "Finland", "Cavalry"},
        {"kavallerie", "Finland", "kavallerie"},
        {"M4A4 Firefly", "Australia", "Churchill Mk. IV"},
        {"M4A4 Firefly", "Canada", "Sherman VC Firefly"},
        {"M4A3E2(76)W Jumbo", "USA", "Sherman M4A3E2 75mm Jumbo"}};
    for (const auto& [old, country, current] : names)
        EXPECT_EQ(Utils::GetUpdatedUnitName(old, country), current);
    EXPECT_TRUE(Utils::GetUpdatedUnitName(Symbol(), "USA").isNull());
}

TEST_F(UnitCatalogue, FreshScenarioMakesUnitsReady) {
    Unit& kind = add(Kinds::Infantry(), "Jaegers");
    kind.MaxHP = 75;
    Unit placed = Kinds::Infantry();
    placed.Name = "Jaegers";
    placed.Country = "Finland";
    // Level 3 starts at 40 XP and adds 10 health for each of the two levels gained, so a class
    // with 75 gives 75 + 20 = 95.
    placed.Lvl = 3;
    placed.CurrHP = placed.CurrAmmo = placed.CurrMP = 1;
    placed.IsPoliticalUnit = true;
    Unit& unit = field.put("Finland", placed, 1, 1);
    field.map().turnCount = 5;
    Utils::UpdateUnitStatsOnTurnOne(unit, Opening::New);
    EXPECT_EQ(unit.Morale, 100);
    EXPECT_EQ(unit.XP, 40);
    EXPECT_EQ(unit.MaxHP, 95);
    EXPECT_EQ(unit.CurrHP, 95);
    EXPECT_EQ(unit.CurrAmmo, 10);
    EXPECT_EQ(unit.EntrenchmentLevel, 3);

    unit.EntrenchmentLevelOnStart = 5;
    unit.HPmodifierOnScenarioStart = 50;
    unit.NoAmmoTurn1 = true;
    field.map().turnCount = 1;
    Utils::UpdateUnitStatsOnTurnOne(unit, Opening::New);
    EXPECT_EQ(unit.EntrenchmentLevel, 5);
    EXPECT_EQ(unit.CurrHP, 48);  // half of 95 is 47.5
    EXPECT_EQ(unit.CurrAmmo, 0);
}

TEST_F(UnitCatalogue, LoadedUnitsKeepTheirShareOfHealth) {
    add(Kinds::Infantry(), "Jaegers").MaxHP = 75;
    // Health keeps its ratio when the maximum goes from 60 to 75: 30 * 75 / 60 = 37.5, rounded to
    // 38.
    const std::pair<int, int> cases[] = {{30, 38}, {20, 25}, {60, 75}};
    for (const auto& [before, after] : cases) {
        Unit unit = Kinds::Infantry();
        unit.Name = "Jaegers";
        unit.Country = "Finland";
        unit.MaxHP = 60;
        unit.CurrHP = before;
        unit.Morale = 33;
        Utils::UpdateUnitStatsOnTurnOne(unit, Opening::Resumed);
        EXPECT_EQ(unit.CurrHP, after);
        EXPECT_EQ(unit.Morale, 33);
    }
}

TEST_F(UnitCatalogue, OptionsHeroAndTransportComeBackAfterTheClass) {
    add(Kinds::Infantry(), "Jaegers");
    Unit unit = Kinds::Infantry();
    unit.Name = "Jaegers";
    unit.Country = "Finland";
    unit.IsMotorized = unit.IsTrain = true;
    unit.Hero = std::make_shared<Hero>();
    unit.Hero->SoftDamageBonus = 7;
    Utils::UpdateUnitStatsOnTurnOne(unit, Opening::New);
    // The class brings 20 soft damage and the hero's 7 come on top. The train sets MaxMP to 60,
    // while TampMaxMP holds the motorized 6 to return to.
    EXPECT_EQ(unit.SoftDamage, 27);
    EXPECT_EQ(unit.MaxMP, 60);
    EXPECT_EQ(unit.TampMaxMP, 6);
}

TEST_F(UnitCatalogue, UnitOfALostClassSurvivesItsNextExperience) {
    Unit unit = Kinds::Infantry();
    unit.Name = "Of a mod that is gone";
    unit.Lvl = 3;
    // 41 + 1 XP stays within level 3, so no health is gained. Worked out afresh from a base of 0
    // it would drop to 20.
    unit.XP = 41;
    unit.MaxHP = unit.CurrHP = 120;
    unit.BaseMaxHP = 0;  // never stored
    Utils::UpdateUnitStatsOnTurnOne(unit, Opening::New);
    unit.AddXP(1);
    EXPECT_EQ(unit.MaxHP, 120);
    EXPECT_EQ(unit.CurrHP, 120);
}
