/*
 * Holds the base helpers to fixed answers: rounding, insertion-ordered containers, dates, seeded
 * chance, work in steps, hashes and compression. The tests share no state, so each can run alone.
 * Two small coroutines serve the test of stepwise work: the outer one passes on the progress of
 * the inner one, scaled to its own share of the whole.
 */
#include "base/date.h"
#include "base/deflate.h"
#include "base/hash.h"
#include "base/numbers.h"
#include "base/ordered.h"
#include "base/random.h"
#include "base/steps.h"
#include "base/symbol.h"

#include <gtest/gtest.h>

TEST(Numbers, RoundingAndSaturation) {
    // A half goes to the even neighbour: 2.5 to 2, -3.5 to -4. RoundHalfAway takes 2.5 to 3.
    EXPECT_EQ(RoundHalfEven<int32_t>(2.5f), 2);
    EXPECT_EQ(RoundHalfEven<int32_t>(-3.5f), -4);
    EXPECT_EQ(RoundHalfAway<int32_t>(2.5f), 3);
    EXPECT_EQ(RoundHalfAway<int32_t>(-2.5f), -3);
    EXPECT_EQ(Truncate<int32_t>(-2.99f), -2);
    EXPECT_EQ(Saturate<uint8_t>(300), 255);
    EXPECT_EQ(Saturate<uint8_t>(-1), 0);
    EXPECT_EQ(Saturate<int32_t>(3e9f), 2147483647);
    EXPECT_EQ(Saturate<int16_t>(std::nanf("")), 0);
    uint8_t morale = 250;
    // 250 + 10 is 260, which would wrap to 4 in eight bits.
    AddTo(morale, 10);
    EXPECT_EQ(morale, 255);
}

TEST(Ordered, KeepsTheOrderOfInsertionThroughGrowthAndRemoval) {
    OrderedMap<int, int> map;
    for (int i = 20; i > 0; --i) map[i] = i * i;
    EXPECT_FALSE(map.insert(7, 0));
    EXPECT_TRUE(map.remove(20));
    EXPECT_EQ(map.begin()->first, 19);
    EXPECT_EQ(*map.find(3), 9);
    // Keys 19 down to 1 are left, so 19 to 3 go, which makes 17.
    EXPECT_EQ(map.removeIf([](const auto& entry) { return entry.first > 2; }), 17u);
    EXPECT_EQ(map, (OrderedMap<int, int>{{2, 4}, {1, 1}}));
    const OrderedSet<Symbol> set{"b", "a", "b"};
    EXPECT_EQ(std::vector<Symbol>(set.begin(), set.end()), (std::vector<Symbol>{"b", "a"}));
}

TEST(Dates, CalendarAndStoredBits) {
    const Date war(1939, 9, 1);
    // That is 708,082 days of 864,000,000,000 ticks, so a tick lasts 100 nanoseconds.
    EXPECT_EQ(war.ticks(), 611'782'848'000'000'000);
    EXPECT_EQ(war.addDays(-1).toIsoText(), "1939-08-31");
    EXPECT_EQ(Date(1944, 1, 31).addMonths(1).toIsoText(), "1944-02-29");
    EXPECT_EQ(Date(2000, 12, 31).addDays(1).toIsoText(), "2001-01-01");
    EXPECT_EQ(Date(1943, 2, 30), Date());
    EXPECT_EQ(Date(9999, 12, 31).addMonths(60).year(), 9999);
    const Date local(1942, 8, 23, 16, 18, 5);
    EXPECT_EQ(Date::fromBinary(Date(local.ticks(), Date::Local).toBinary()).kind(), Date::Local);
    EXPECT_EQ(local.toIsoText(), "1942-08-23T16:18:05");
    // Weekly steps through some 410 years meet the century years without a leap day as well as
    // 2000, which has one.
    for (int day = 0; day < 150'000; day += 7) {
        const Date date = Date(1800, 1, 1).addDays(day);
        ASSERT_EQ(Date(date.year(), date.month(), date.day()), date);
    }
}

TEST(Chance, SeedsRepeatOnEveryPlatform) {
    Random random(42);
    EXPECT_EQ(random.next(), 360'188'718u);
    for (int i = 0; i < 1000; ++i) {
        const int n = random.range(-2, 3);
        ASSERT_TRUE(n >= -2 && n < 3);
    }
    EXPECT_EQ(random.range(5, 5), 5);
}

namespace {

// Yields the share done after each digit. With no numbers it throws, but only once it is driven,
// not when it is called.
Steps Count(std::string& heard, int numbers) {
    for (int i = 1; i <= numbers; ++i) {
        heard += char('0' + i);
        co_yield double(i) / numbers;
    }
    if (numbers == 0) throw std::runtime_error("nothing to count");
}

Steps CountTwice(std::string& heard, int numbers) {
    // The inner shares are stretched from where the work stands up to the given end: two steps
    // give 0.25 and 0.5, then four give 0.625 to 1.
    co_yield Steps::Until(0.5, Count(heard, 2), "two");
    heard += ' ';
    co_yield Steps::Until(1, Count(heard, numbers));
    heard += '.';
}

}  // namespace

TEST(Work, GoesOnStepByStep) {
    std::string heard;
    Steps work = CountTwice(heard, 4);
    std::string shares;
    while (work.GoOn()) shares += QString("%1%2 ").arg(work.done()).arg(work.name()).toStdString();
    EXPECT_EQ(heard, "12 1234.");
    EXPECT_EQ(shares, "0two 0.25two 0.5two 0.5 0.625 0.75 0.875 1 ");
    // The inner exception must pass through the outer coroutine to whoever drives it.
    EXPECT_THROW(CountTwice(heard, 0).Finish(), std::runtime_error);
}

TEST(Hashes, KnownAnswers) {
    EXPECT_EQ(Sha256("abc").toHex(), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(Pbkdf2Sha256("password", "salt", 2, 32).toHex(),
              "ae4d0c95af6b46d32d0adff928f06dd02a303f8ef3c251dfd6e2d85a95474c43");
    EXPECT_TRUE(SameBytes("abc", "abc"));
    EXPECT_FALSE(SameBytes("abc", "abd"));
}

TEST(Deflating, RoundTripsAndRefusesWhatIsBrokenOrTooLarge) {
    const QByteArray bytes = QByteArray("hex ").repeated(50'000);
    const QByteArray packed = Deflate(bytes);
    EXPECT_LT(packed.size(), 2'000);
    EXPECT_EQ(Inflate(packed, 1 << 20), bytes);
    // The unpacked text has 200,000 bytes, twice this limit.
    EXPECT_EQ(Inflate(packed, 100'000), std::nullopt);
    EXPECT_EQ(Inflate(packed.left(packed.size() / 2), 1 << 20), std::nullopt);
    EXPECT_EQ(Inflate("", 1 << 20), std::nullopt);
    EXPECT_EQ(Inflate(Deflate(""), 1 << 20), QByteArray(""));
}
