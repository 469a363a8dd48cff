/*
 * Guards the lists of hero names against lost, doubled and blank entries by asking each arm for
 * the names of every country in the table and comparing the sums with fixed totals.
 */
#include "battle/heroes/hero_names.h"

#include <QSet>

#include <gtest/gtest.h>

namespace {

// One list of names: the function that gives the names of a country, and how many it holds over
// all countries together.
struct Arm {
    QStringList (*names)(const QString&);
    int total;
};

// A country that has names but is missing here makes the counts fall short of the totals.
const QStringList kCountries = {"Turkey",      "Great Britain", "Spanish Republic",
                                "New Zealand", "Nazi Germany",  "Portugal",
                                "Italy",       "Poland",        "Denmark",
                                "Finland",     "Canada",        "Netherlands",
                                "Australia",   "France",        "China",
                                "USA",         "Romania",       "Japan",
                                "Bulgaria",    "Sweden",        "Soviet Union",
                                "Belgium",     "Greece",        "Croatia",
                                "Slovakia",    "Hungary",       "Norway",
                                "Spain",       "Yugoslavia"};

}  // namespace

TEST(HeroNames, EveryNameStandsOnceInItsArm) {
    for (const Arm& arm : {Arm{&AirHeroes::GetHeroes, 342}, Arm{&NavalHeroes::GetHeroes, 311},
                           Arm{&GroundHeroes::GetHeroes, 319}}) {
        // The set starts empty for each arm, so the same name may appear in two arms but not for
        // two countries within one.
        QSet<QString> names;
        qsizetype count = 0;
        for (const QString& country : kCountries) {
            for (const QString& name : arm.names(country)) {
                EXPECT_FALSE(name.trimmed().isEmpty()) << country.toStdString();
                names.insert(name);
                ++count;
            }
        }
        // The count finds names that were added or lost, the set finds doubles: one repeated air
        // name would leave the count at 342 and the set at 341.
        EXPECT_EQ(count, arm.total);
        EXPECT_EQ(names.size(), arm.total);
    }
    EXPECT_EQ(NavalHeroes::GetHeroes("Nazi Germany").size(), 6);
    EXPECT_EQ(GroundHeroes::GetHeroes("Nazi Germany").size(), 21);
    // Countries are matched by their exact spelling, capitals included, and an unknown one gives
    // an empty list.
    EXPECT_TRUE(AirHeroes::GetHeroes("nazi germany").isEmpty());
    EXPECT_TRUE(AirHeroes::GetHeroes("Vichy France").isEmpty());
}
