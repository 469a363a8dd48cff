/*
 * Checks helpers for cutting numbers, throwing dice and counting months, mainly at the borders
 * between two results.
 */
#include "core/core_helpers.h"

#include <gtest/gtest.h>
#include <set>

TEST(CoreHelpers, NumbersAreCutOffAsAPersonReadsThem) {
    const std::tuple<float, int, float> cases[] = {{2.99f, 0, 2},          {-2.99f, 0, -2},
                                                   {1.15f, 2, 1.15f},      {0.123456f, 3, 0.123f},
                                                   {2.9999999f, 0, 3},     {123456.7f, 1, 123456.7f},
                                                   {-0.0019f, 3, -0.001f}, {0.0004f, 3, 0},
                                                   {3.4e38f, 2, 3.4e38f},  {0, 2, 0},
                                                   {99.995f, 2, 99.99f}};
    // The float next to 1.15 lies slightly below it, so cutting its exact value would give 1.14.
    for (const auto& [value, digits, cut] : cases) EXPECT_EQ(Utils::Truncate(value, digits), cut) << value;
}

TEST(CoreHelpers, TheDieIsFair) {
    // Rolls 0 to 199 give each remainder by 100 exactly twice; 200 would start another round.
    EXPECT_TRUE(Utils::IsFairRoll(199, 100));
    EXPECT_FALSE(Utils::IsFairRoll(200, 100));
    EXPECT_FALSE(Utils::IsFairRoll(5, 0));
    EXPECT_EQ(Utils::GetRandomNumber(1), 0);
    std::set<int> seen;
    // With 500 throws, the chance of missing a side is practically nil.
    for (int i = 0; i < 500; ++i) seen.insert(Utils::GetRandomNumber(6));
    EXPECT_EQ(seen, (std::set<int>{0, 1, 2, 3, 4, 5}));
}

TEST(CoreHelpers, MonthsDoNotCountDays) {
    EXPECT_EQ(Utils::GetMonthDifference(Date(1943, 1, 31), Date(1943, 2, 1), false), -1);
    // The last argument drops the sign: January minus February is -1, or 1 with it.
    EXPECT_EQ(Utils::GetMonthDifference(Date(1943, 1, 31), Date(1943, 2, 1), true), 1);
    EXPECT_EQ(Utils::GetMonthDifference(Date(1944, 3, 1), Date(1943, 11, 30), false), 4);
}
