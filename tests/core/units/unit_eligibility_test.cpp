/*
 * Checks the yes-or-no rules of a unit: which transport it can take, who can buy it and whom it
 * can hold in its zone of control, plus the text for its manpower cost. The transport rules read
 * the date from the battlefield's map, so inYear has to run before a question about another year.
 */
#include "support/battlefield.h"

#include <gtest/gtest.h>

TEST(TransportOptions, DependOnYearCountryAndGait) {
    Battlefield field(3, 3);
    Unit& infantry = field.put("Great Britain", Kinds::Infantry(), 1, 1);
    infantry.MovementSound = "Marching";
    const auto inYear = [&](int year) -> Battlefield& {
        field.map().Date = Date(year, 1, 1);
        return field;
    };
    inYear(1940);
    EXPECT_TRUE(infantry.CanBeMotorized());
    EXPECT_FALSE(infantry.CanBeMechanized());
    EXPECT_FALSE(infantry.CanBeHorseTowed());
    inYear(1941);
    EXPECT_TRUE(infantry.CanBeMechanized());
    infantry.MovementSound = "Motorbike";
    EXPECT_FALSE(infantry.CanBeMotorized());

    // A gun of range 3 may be drawn by horses in 1935 but not in 1941, while one of range 1 still
    // may in 1941.
    Unit gun = Kinds::Gun();
    gun.MaxMP = 1;
    gun.SoftDamage = 25;
    gun.Range = 3;
    EXPECT_FALSE(gun.CanBeHorseTowed());
    EXPECT_TRUE(gun.CanBeMotorized());
    inYear(1935);
    EXPECT_TRUE(gun.CanBeHorseTowed());
    inYear(1941);
    gun.Range = 1;
    EXPECT_TRUE(gun.CanBeHorseTowed()) << "a light one";
}

TEST(Store, ClassesAreForSomePlayers) {
    Player human;
    Player computer;
    computer.IsComputer = true;
    Unit unit;
    unit.AvailabilityOption = AvailabilityOptions::AI;
    EXPECT_TRUE(unit.IsAvailable(&computer));
    EXPECT_FALSE(unit.IsAvailable(&human));
    // Without a player the option does not matter, but a removed class is refused even then.
    EXPECT_TRUE(unit.IsAvailable(nullptr));
    unit.IsRemoved = true;
    EXPECT_FALSE(unit.IsAvailable(nullptr));
}

TEST(Store, ManpowerReadsInThousands) {
    const std::pair<int, const char*> cases[] = {
        {0, "0"}, {15000, "15 K"}, {2500, "2.5 K"}, {1234, "1.23 K"}};
    for (const auto& [men, text] : cases) {
        Unit unit;
        unit.manpowerCost = men;
        EXPECT_EQ(unit.GetFormattedManpowerCost(), text);
    }
}

TEST(ZoneOfControl, HoldsEnemiesOfTheSameElement) {
    Battlefield field(5, 5);
    field.war("Finland", "Soviet Union");
    Unit& guard = field.put("Finland", Kinds::Infantry(), 2, 2);
    Unit& enemy = field.put("Soviet Union", Kinds::Infantry(), 2, 3);
    EXPECT_TRUE(guard.CanApplyZoneOfControl(enemy));
    EXPECT_FALSE(guard.CanApplyZoneOfControl(field.put("Finland", Kinds::Infantry(), 1, 1)));
    EXPECT_FALSE(guard.CanApplyZoneOfControl(field.put("Soviet Union", Kinds::Ship(), 0, 0)));
    // The limit lies between 35 and 36 health; at 35 the guard does not hold the enemy. The name
    // Garrison switches the zone off even above the limit.
    guard.CurrHP = 35;
    EXPECT_FALSE(guard.CanApplyZoneOfControl(enemy));
    guard.CurrHP = 36;
    EXPECT_TRUE(guard.CanApplyZoneOfControl(enemy));
    guard.Name = "Garrison";
    EXPECT_FALSE(guard.CanApplyZoneOfControl(enemy));
}
