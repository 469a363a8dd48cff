/*
 * Sets members of a unit by their names, through the record of its class, and reads them back.
 * Numbers are fitted into the member's range, whereas text that doesn't fit is refused and the
 * setter returns false. Both tests take a new unit for each row, so no value carries over to the
 * next.
 */
#include "core/persistence/record.h"

#include "units/unit.h"

#include <gtest/gtest.h>

TEST(Record, NumbersStopAtTheEndOfTheirRange) {
    struct Case {
        const char* member;
        double number;
        double stored;
    };
    // MaxMP holds 0 to 255, so 300 is kept as 255 and -1 as 0. Halves go to the even neighbour:
    // 2.5 gives 2 and 3.5 gives 4. A text member has no number and reads as 0.
    const Case cases[] = {
        {"MaxMP", 300, 255},
        {"MaxMP", -1, 0},
        {"SoftDamage", 40000, 32767},
        {"SoftDamage", 2.5, 2},
        {"SoftDamage", 3.5, 4},
        {"Cost", -3e9, -2147483648.0},
        {"HasBombs", 2, 1},
        {"CustomUpkeepValue", 0.25, 0.25},
        {"BaseMaxAutonomy", 12, 12},
        {"AsleepState", 2, 2},
        {"Name", 5, 0},
    };
    for (const auto& [name, number, stored] : cases) {
        Unit unit;
        const Member* member = Unit::record().find(name);
        ASSERT_TRUE(member) << name;
        member->setNumber(&unit, number);
        EXPECT_EQ(member->number(&unit), stored) << name;
    }
    // Names have to match in case.
    EXPECT_FALSE(Unit::record().find("maxmp"));
}

TEST(Record, MembersReadAndWriteText) {
    struct Case {
        const char* member;
        const char* text;
        const char* stored;  // none when the text is refused
    };
    // Blanks around a value are dropped. 300 is refused here, though as a number it is cut to 255.
    // An enumerator may be given by name in either case or by its value, if it has one.
    const Case cases[] = {
        {"MaxMP", " 12 ", "12"},
        {"MaxMP", "300", nullptr},
        {"MaxMP", "1.0", nullptr},
        {"SoftDamage", "-1", "-1"},
        {"SoftDamage", "", nullptr},
        {"Name", " Tiger ", "Tiger"},
        {"CustomUpkeepValue", "1,5", nullptr},
        {"CustomUpkeepValue", "0.00001", "1E-05"},
        {"CustomUpkeepValue", "1e7", "1E+07"},
        {"CustomUpkeepValue", "inf", nullptr},
        {"HasBombs", "TRUE", "True"},
        {"HasBombs", "yes", nullptr},
        {"AvailabilityOption", "ai", "AI"},
        {"AvailabilityOption", "3", "HUMANS"},
        {"AvailabilityOption", "7", nullptr},
        {"HPmodifierOnScenarioStart", "80", "80"},
    };
    for (const auto& [name, text, stored] : cases) {
        Unit unit;
        const Member* member = Unit::record().find(name);
        ASSERT_TRUE(member) << name;
        EXPECT_EQ(member->setText(&unit, text), stored != nullptr) << name << " " << text;
        if (stored) {
            EXPECT_EQ(member->text(&unit), stored) << name;
        }
    }
    Unit unit;
    const Member* upkeep = Unit::record().find("CustomUpkeepValue");
    // The same "1,5" is refused above; the comma is accepted when the caller asks for it.
    EXPECT_TRUE(upkeep->setText(&unit, "1,5", ValueType::PointOrComma));
    EXPECT_EQ(unit.CustomUpkeepValue, 1.5F);
}
