/*
 * Checks that a unit has the same figures after any chain of changes in play as after a load. Each
 * row adds a class to the catalogue, builds a unit from it, applies the changes and compares the
 * result with fixed numbers. The unit then goes through reopened() and is compared member by
 * member, and once more with an empty catalogue. Figures that depend on the order of changes, or
 * that add a bonus twice, would show up here.
 */
#include "core/units/figures.h"

#include "core/persistence/record.h"
#include "core/units/hero.h"
#include "core/units/unit_catalogue.h"
#include "support/battlefield.h"
#include "support/own_catalogue.h"

#include <gtest/gtest.h>

namespace {

class Figures : public testing::Test, public OwnCatalogue {
  protected:
    Unit make(const Unit& kind) {
        add(kind, "Alpha");
        return *Utils::GenerateNewUnit("Alpha", "Finland");
    }
    // Static, so that it can stand among the plain function pointers of the table.
    static void decorate(Unit& unit) {
        unit.Hero = std::make_shared<Hero>();
        unit.Hero->SoftDamageBonus = 7;
        unit.Hero->MPBonus = unit.Hero->VisibilityBonus = 1;
        WorkOutFigures(unit);
    }
    // The unit as the next load finds it.
    static Unit reopened(Unit unit) {
        // A wrong value on purpose: if loading did not work it out again, the armour would differ.
        unit.BaseArmour = 77;  // never stored
        Utils::UpdateUnitStatsOnTurnOne(unit, Opening::Resumed);
        return unit;
    }

    Battlefield field{3, 3};
};

}  // namespace

TEST_F(Figures, AreTheSameInPlayAndAfterALoad) {
    Unit paratrooper = Kinds::Infantry();
    paratrooper.IsParatrooper = true;
    Unit bomber = Kinds::Plane();
    bomber.MaxAutonomy = 33;
    Unit depot = Kinds::Any("Infantry", "FilterBuilding");
    using Change = void (*)(Unit&);
    const struct {
        const char* what;
        Unit kind;
        std::vector<Change> changes;
        const char* type;
        int movement, soft, armour;
    } cases[] = {
        {"motorised paratroopers land",
         paratrooper,
         {[](Unit& unit) { unit.IsMotorized = true; }, [](Unit& unit) { unit.EmbarkDisembarkPlane(); }},
         "Infantry",
         6,
         20,
         0},
        {"a hero won at sea lands",
         Kinds::Infantry(),
         {[](Unit& unit) { unit.EmbarkDisembarkBoat(); }, decorate,
          [](Unit& unit) {
              // The hero's point of movement does not count at sea. Ashore the same 5 comes about
              // differently, as 4 and the hero's 1.
              EXPECT_EQ(unit.MaxMP, 5) << "a ship's speed is its own";
              unit.EmbarkDisembarkBoat();
          }},
         "Infantry",
         5,
         27,
         0},
        {"a mechanised gun at sea shoots as ashore",
         Kinds::Gun(),
         {[](Unit& unit) { unit.IsMechanized = true; }, [](Unit& unit) { unit.EmbarkDisembarkBoat(); }},
         "Boat",
         5,
         20,
         10},
        {"a captured tank loses its hero",
         Kinds::Tank(),
         {decorate, [](Unit& unit) { unit.ResetForCapture(); }},
         "Tank",
         4,
         20,
         0},
        {"a depot lands",
         depot,
         {[](Unit& unit) { unit.EmbarkDisembarkBoat(); }, [](Unit& unit) { unit.EmbarkDisembarkBoat(); }},
         "Infantry",
         4,
         20,
         0},
        {"a decorated bomber",
         bomber,
         {[](Unit& unit) { unit.HasBombs = unit.HasTorpedo = true; }, decorate},
         "Plane",
         3,
         37,
         0},
        {"a balloon is bound to its place",
         [] {
             Unit balloon = Kinds::Plane();
             balloon.MaxMP = 0;
             return balloon;
         }(),
         {decorate},
         "Plane",
         0,
         27,
         0}};
    for (const auto& row : cases) {
        SCOPED_TRACE(row.what);
        // All rows use the name "Alpha", so the class of the row before has to go.
        units->clear();
        Unit unit = make(row.kind);
        for (const Change change : row.changes) change(unit);
        EXPECT_EQ(unit.Type, row.type);
        EXPECT_EQ(unit.MaxMP, row.movement);
        EXPECT_EQ(unit.SoftDamage, row.soft);
        EXPECT_EQ(unit.Armour, row.armour);
        const Unit after = reopened(unit);
        // Goes through the record instead of a list of names, so a stored member added later is
        // compared as well.
        for (const Member& member : Unit::record().storedMembers()) {
            EXPECT_TRUE(member.type->equal(member.in(&unit), member.in(&after)))
                << member.name << ' ' << member.text(&unit).toStdString() << " => "
                << member.text(&after).toStdString();
        }
        units->clear();  // as when the mod that brought the class is gone
        Unit lost = reopened(unit);
        // Worked out once more without the class: the unit must carry enough to rebuild its
        // figures, and a second run must not add the bonuses again.
        WorkOutFigures(lost);
        EXPECT_EQ(lost.SoftDamage, unit.SoftDamage);
        EXPECT_EQ(lost.AirDamage, unit.AirDamage);
        EXPECT_EQ(lost.MaxMP, unit.MaxMP);
        EXPECT_EQ(lost.MaxAutonomy, unit.MaxAutonomy);
        EXPECT_EQ(lost.MaxHP, unit.MaxHP);
    }
}
