/*
 * Builds lists of changes to a unit's members, named by strings, and runs them with Apply and
 * Revert. Steps take effect in the order they were added, and names are checked as a step is
 * added, before a unit is involved. Revert works from the steps alone and does not remember what
 * Apply found.
 */
#include "core/units/unit_modification.h"

#include "support/battlefield.h"

#include <gtest/gtest.h>
#include <stdexcept>

TEST(UnitModification, NumbersStopAtTheEndOfTheirMember) {
    Unit unit;
    const UnitModification slower = UnitModification().Add("MaxMP", -1);
    slower.Apply(unit);
    EXPECT_EQ(unit.MaxMP, 0);
    // The subtraction was cut off at 0, yet Revert adds the full 1, so the two do not cancel out
    // at the limits.
    slower.Revert(unit);
    EXPECT_EQ(unit.MaxMP, 1);
    UnitModification().Set("MaxMP", 300).Apply(unit);
    EXPECT_EQ(unit.MaxMP, 255);
}

TEST(UnitModification, MultipliesAnotherMember) {
    Unit unit;
    unit.MaxAutonomy = unit.BaseMaxAutonomy = 50;
    const UnitModification tank = UnitModification().MultiplyAdd("MaxAutonomy", "BaseMaxAutonomy", 0.25);
    tank.Apply(unit);
    EXPECT_EQ(unit.MaxAutonomy, 62);  // 62.5 goes to the even neighbour
    // 62 - 12.5 = 49.5, and the even neighbour of that is 50 again.
    tank.Revert(unit);
    EXPECT_EQ(unit.MaxAutonomy, 50);
}

TEST(UnitModification, RevertingAValueGivesTheDefault) {
    Unit unit = Kinds::Infantry();
    const UnitModification flight =
        UnitModification().Set("Type", "Plane").Set("MaxMP", 8).Set("IsDropable", true);
    flight.Apply(unit);
    EXPECT_EQ(unit.Type, "Plane");
    EXPECT_TRUE(unit.IsDropable);
    // The infantry's own type and movement are lost: Set keeps no former value to go back to.
    flight.Revert(unit);
    EXPECT_TRUE(unit.Type.isNull());
    EXPECT_EQ(unit.MaxMP, 0);
    EXPECT_FALSE(unit.IsDropable);
}

TEST(UnitModification, AsksEachConditionWhenItsStepComes) {
    Unit unit;
    // IsTrain is already set when the conditions are asked, so the 5 is added and the 100 is not.
    UnitModification()
        .Set("IsTrain", true)
        .Add("Cost", 5, [](const Unit& u) { return u.IsTrain; })
        .Add("Cost", 100, [](const Unit& u) { return !u.IsTrain; })
        .Apply(unit);
    EXPECT_EQ(unit.Cost, 5);
}

TEST(UnitModification, FindsAndRemovesSteps) {
    UnitModification option = UnitModification().Set("Armour", 1).Add("Armour", 10).Add("Cost", 5);
    EXPECT_EQ(option.TryGetOperation("Armour")->type, UnitModification::SetOp);
    EXPECT_EQ(option.TryGetOperation("Armour", UnitModification::AddOp)->number, 10);
    EXPECT_EQ(
        option.Remove("Armour", UnitModification::AddOp).TryGetOperation("Armour", UnitModification::AddOp),
        nullptr);
    EXPECT_EQ(option.Remove("Armour").TryGetOperation("Armour"), nullptr);
    EXPECT_NE(option.TryGetOperation("Cost"), nullptr);
}

TEST(UnitModification, RefusesWhatAUnitLacks) {
    EXPECT_THROW(UnitModification().Add("maxMP", 1), std::invalid_argument);
    EXPECT_THROW(UnitModification().MultiplyAdd("MaxMP", "Nothing", 1), std::invalid_argument);
    EXPECT_THROW(UnitModification().Set("IsTrain", "perhaps"), std::invalid_argument);
}
