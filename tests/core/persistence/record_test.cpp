/*
 * Checks how a Member describes, converts and parses the stored fields of a type. One test walks
 * the types listed in a text file and compares their stored members, in order, with the words of
 * that file. The other two find members of Unit by name, write numbers or text through them and
 * read them back. Each table case starts from a fresh Unit, so no value carries over to the next.
 */
#include "core/persistence/record.h"

#include "core/persistence/stored_class.h"
#include "core/units/unit.h"
#include "folders.h"

#include <QFile>
#include <QRegularExpression>

#include <gtest/gtest.h>

// A member that is renamed, moved or of another type would still be read back by this program, but not from
// the files, mods and programs that are out there. New members go to the end.
TEST(Record, StoredMembersStayAsTheyAre) {
    // Builds name=type and cuts it down to the form in members.txt. A type such as
    // System.Collections.Generic.List`1[[System.Int32, mscorlib]] becomes List`1[[Int32]]: the
    // prefixes go, and so does everything from a comma and blank up to the next bracket.
    const auto describe = [](const Member& member) {
        QString text = member.storedName() + '=' + StoredClass::of(*member.type).name;
        text.remove(QRegularExpression("k__BackingField|, [^]]+|System\\.|Collections\\.Generic\\."));
        return text.toStdString();
    };
    QFile file(SOURCE_FOLDER "/tests/core/persistence/data/members.txt");
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    const RecordType* record = nullptr;
    size_t number = 0;
    // simplified() turns line breaks and runs of blanks into single spaces, so the layout of the
    // file is free. It has to begin with a type name and colon, since record is null until then.
    for (const QString& word : QString::fromUtf8(file.readAll()).simplified().split(' ')) {
        if (word.endsWith(':')) {
            const StoredClass* storedClass = StoredClass::find(word.chopped(1).toUtf8());
            ASSERT_TRUE(storedClass) << word.toStdString();
            record = &storedClass->type->record();
            number = 0;
        } else {
            // Stops before the index runs past the end. Members beyond the listed ones are not
            // compared, so appending passes, while inserting or removing one among those listed
            // shifts the rest and fails.
            ASSERT_LT(number, record->storedMembers().size()) << record->storedName();
            ASSERT_EQ(describe(record->storedMembers()[number++]), word.toStdString())
                << record->storedName() << ": new members go to the end of its record()";
        }
    }
}

TEST(Record, NumbersStopAtTheEndOfTheirRange) {
    struct Case {
        const char* member;
        double number;
        double stored;
    };
    // Numbers out of range are clamped and halves go to the even neighbour, so 2.5 gives 2 and 3.5
    // gives 4. A bool reads 2 back as 1, and a text member reads back as 0.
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
    EXPECT_FALSE(Unit::record().find("maxmp"));
}

TEST(Record, MembersReadAndWriteText) {
    struct Case {
        const char* member;
        const char* text;
        const char* stored;  // null when the text is refused
    };
    // Text is stricter than numbers: 300 is refused for MaxMP instead of becoming 255. Blanks
    // around a value are dropped, and an enum takes a name in any case or the number of one of its
    // values.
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
        {"AvailabilityOption", "99999999999999999999", nullptr},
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
    // The same text was refused above without the third argument, so a comma counts as a decimal
    // point only for callers who ask for it.
    EXPECT_TRUE(upkeep->setText(&unit, "1,5", ValueType::PointOrComma));
    EXPECT_EQ(unit.CustomUpkeepValue, 1.5F);
}
