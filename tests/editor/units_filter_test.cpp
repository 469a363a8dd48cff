/*
 * Runs filter texts over four fixed units and compares the names that come out, in list order. A
 * text is either a part of a name or comparisons of members with values, joined by AND and OR. The
 * second test counts log lines instead of names.
 */
#include "base/log.h"
#include "core/units/hero.h"
#include "core/units/unit.h"
#include "editor/content/units_filter_helper.h"

#include <gtest/gtest.h>

namespace {

std::shared_ptr<Unit> NewUnit(const char* name, const char* country, int armour, bool isCommander = false) {
    auto unit = std::make_shared<Unit>();
    unit->Name = name;
    unit->Country = country;
    unit->Armour = int16_t(armour);
    unit->IsCommander = isCommander;
    return unit;
}

// Both tests read this list and leave it unchanged. One half has an exact binary form, so an
// upkeep of 0.5 can be found by equality, unlike 0.1.
const UnitsFilterHelper::Units kUnits = [] {
    UnitsFilterHelper::Units units{NewUnit("Panzer IV", "Nazi Germany", 5),
                                   NewUnit("Tiger", "Nazi Germany", 9), NewUnit("Sissi", "Finland", 0),
                                   NewUnit("Mannerheim", "Finland", 1, true)};
    units[0]->CustomUpkeepValue = 0.5f;
    units[1]->CustomUpkeepValue = 0.1f;
    units[3]->Hero = std::make_shared<Hero>();
    return units;
}();

QString Found(const QString& filter) {
    QStringList names;
    for (const auto& unit : UnitsFilterHelper::Filter(kUnits, filter)) names << unit->Name.text();
    return names.join(", ");
}

}  // namespace

TEST(UnitsFilter, FindsByNameAndByAnyMember) {
    // Left to right, the OR row first finds Tiger and Sissi, then keeps the Finn. Were AND to bind
    // first, Tiger would be found too.
    const std::pair<const char*, const char*> cases[] = {
        {"  ", "Panzer IV, Tiger, Sissi, Mannerheim"},
        {"panzer iv", "Panzer IV"},
        {"panzer or tiger", "Panzer IV, Tiger"},
        {"panzer and tiger", ""},
        {"tiger AND", ""},
        {"armour>=5", "Panzer IV, Tiger"},
        {"Country = nazi germany", "Panzer IV, Tiger"},
        {"Country contains FIN", "Sissi, Mannerheim"},
        {"IsCommander = TRUE", "Mannerheim"},
        {"IsCommander", ""},
        {"Armour > 5 OR Armour < 1 AND Country = Finland", "Sissi"},  // from left to right
        {"IsModded = true AND Armour = 9", "Tiger"},
        {"CustomUpkeepValue = 0.5", "Panzer IV"},
        {"CustomUpkeepValue = 0.1", ""},  // single precision holds no tenth
        {"Name = a<b", ""},
        {"BaseArmour >= 0", ""},
        {"Armour > heavy", ""},
        {"Armour contains 9", ""},
    };
    for (const auto& [filter, expected] : cases) EXPECT_EQ(Found(filter), expected) << filter;
}

TEST(UnitsFilter, SaysOnceWhatItCannotCompare) {
    int lines = 0;
    const Log::Listener listener([&](Log::Level, const QString& line) {
        lines += line.startsWith("FilterHelper: unsupported compare for ");
    });
    // An unknown member finds nothing and logs nothing.
    EXPECT_EQ(Found("Foo = 1"), "");
    EXPECT_EQ(lines, 0);
    for (const char* filter : {"Name > a", "IsCommander = yes", "Hero = x"}) {
        // Counted afresh per filter: one line is expected, though the list holds four units.
        lines = 0;
        EXPECT_EQ(Found(filter), "");
        EXPECT_EQ(lines, 1) << filter;
    }
}
