/*
 * Checks that symbols of equal text compare equal, that a null text stays null, and that word
 * tests search within a name, with or without regard to case.
 */
#include "base/symbol.h"

#include <gtest/gtest.h>

TEST(Symbol, EqualTextsAreOneWordAndAbsentDiffersFromEmpty) {
    EXPECT_EQ(Symbol("City"), Symbol(QString("City")));
    EXPECT_TRUE(Symbol("City") == "City");
    EXPECT_FALSE(Symbol(QString()) == Symbol(""));
    EXPECT_TRUE(Symbol(QString()).text().isNull());
}

TEST(Symbol, WordTestsLookInTheNameAsWrittenOrInAnyCase) {
    static const WordTest town{"town"}, asWritten{"town", WordTest::AsWritten};
    EXPECT_TRUE(town(Symbol("Old Town")));
    EXPECT_FALSE(asWritten(Symbol("Old Town")));
    EXPECT_FALSE(town(Symbol()));
}
