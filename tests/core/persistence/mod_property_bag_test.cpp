/*
 * Checks a bag in which mods keep values under text keys: setting and getting, the stored form and
 * its limits. Each key becomes a number, and only this number is stored. Entries that can't be
 * decoded stay in the bag as raw bytes beside the known ones and are written back. The tests go
 * through stored() and read() and compare the logged lines; a stream whose structure is broken
 * throws StoredDataError instead.
 */
#include "core/persistence/mod_property_bag.h"

#include "base/log.h"
#include "core/persistence/damage.h"
#include "core/persistence/object_blob.h"
#include "core/units/hero.h"
#include "core/world/coordinates.h"

#include <gtest/gtest.h>

namespace {

class ModPropertyBags : public testing::Test {
  protected:
    static QByteArray stored(const ModPropertyBag& bag) { return ModPropertyBag::storedBlock().write(&bag); }
    static ModPropertyBag read(const char* hex) { return read(QByteArray::fromHex(hex)); }
    static ModPropertyBag read(const QByteArray& blob) {
        ModPropertyBag bag;
        ModPropertyBag::storedBlock().read(&bag, blob);
        return bag;
    }

    // Must stay above the listener, which appends to it: members are built in this order and
    // destroyed in reverse.
    QStringList said;
    Log::Listener listener{[this](Log::Level, const QString& text) { said << text; }};
    ModPropertyBag bag;
};

}  // namespace

TEST_F(ModPropertyBags, KeysHaveOneNumberHoweverTheyAreSpelled) {
    // The numbers are spelled out because stored bags hold no texts of keys: with another hash,
    // values saved earlier would not be found again. Keys are trimmed, so one made of blanks
    // equals the empty key.
    EXPECT_EQ(Utils::ComputeKeyID32({}), 2166136261U);
    EXPECT_EQ(Utils::ComputeKeyID32("  "), 2166136261U);
    EXPECT_EQ(Utils::ComputeKeyID32("a"), 0xE40C292CU);
    EXPECT_EQ(Utils::ComputeKeyID64("a"), 0xAF63DC4C8601EC8CU);
    EXPECT_EQ(Utils::ComputeKeyID32(" Key "), Utils::ComputeKeyID32("key"));

    bag.TrySet("Score", 1);
    // Both spellings have one number, so the second value replaces the first, with a warning.
    bag.TrySet("score", 2);
    ASSERT_EQ(said.size(), 1);
    EXPECT_TRUE(said[0].startsWith("Key hash collision detected: 'Score' vs 'score' (ID="));
    int32_t score = 0;
    EXPECT_TRUE(bag.TryGet("SCORE", score));
    EXPECT_EQ(score, 2);
    float other = 1;
    // Asking for another type fails and also resets the output, from 1 to 0.
    EXPECT_FALSE(bag.TryGet("SCORE", other));
    EXPECT_EQ(other, 0);
}

TEST_F(ModPropertyBags, ValuesOfEveryTypeComeBack) {
    auto hero = std::make_shared<Hero>();
    hero->Name = "Simo";
    // The values are stored under their index, so key "12" below is the decimal and "16" the hero.
    // Some only fit their own type: 4000000000 is too large for int32_t, and 1 << 63 for int64_t.
    const Boxed values[] = {true, int8_t(-5), uint8_t(200), u'é', int16_t(-300), uint16_t(60000),
                            int32_t(-70000), uint32_t(4000000000), int64_t(-5000000000), uint64_t(1) << 63,
                            0.25F, -1e300, *Decimal::fromText("-12.50"), QString("Łódź"), QUuid::createUuid(),
                            // stored as objects
                            Date(1939, 9, 1), hero, Coordinates{3, 4}, std::vector<QString>{"a", "b"}};
    for (size_t i = 0; i < std::size(values); ++i) bag.TrySet(QString::number(i), values[i]);
    bag.TrySet("null", QString());
    const ModPropertyBag copy = read(stored(bag));
    EXPECT_EQ(copy.CountKnowns(), int32_t(std::size(values)) + 1);
    EXPECT_EQ(stored(copy), stored(bag));
    QString text = "x";
    EXPECT_TRUE(copy.TryGet("null", text));
    EXPECT_TRUE(text.isNull());
    std::shared_ptr<Hero> readHero;
    EXPECT_TRUE(copy.TryGet("16", readHero));
    EXPECT_EQ(readHero->Name, "Simo");
    Decimal decimal;
    EXPECT_TRUE(copy.TryGet("12", decimal));
    // The zero at the end has to survive, not just the value.
    EXPECT_EQ(decimal.toText(), "-12.50");
    EXPECT_TRUE(said.isEmpty()) << said.join('\n').toStdString();
}

TEST_F(ModPropertyBags, EntriesThatCantBeDecodedAreKept) {
    EXPECT_EQ(stored(bag).toHex(), "00000000");
    // Type 42 with three bytes; a number of four bytes that has only two.
    const char* blob = "02000000 05000000 2A 03000000 AABBCC 06000000 07 02000000 0102";
    // The blob starts with the count of entries. Each entry has four bytes for its number, one for
    // its type, four for the length and then the payload, with the lowest byte first.
    ModPropertyBag kept = read(blob);
    EXPECT_EQ(kept.CountUnknowns(), 2);
    EXPECT_EQ(said, QStringList({"Could not deserialize ModProperty ID=5",
                                 "Could not deserialize ModProperty with ID=6"}));
    // Nothing is lost by loading and saving: the raw bytes come out as they went in.
    EXPECT_EQ(stored(kept), QByteArray::fromHex(blob));
    EXPECT_TRUE(kept.RemoveUnknownByID(5));
    EXPECT_FALSE(kept.RemoveUnknownByID(5));

    // The first count is 0x0401, or 1025, one more than a bag may hold; the second is -1. The
    // lengths are -1 and 4, where only three bytes follow. The last stream ends within the number
    // of an entry.
    const std::pair<const char*, const char*> broken[] = {
        {"01040000", "invalid count"},
        {"FFFFFFFF", "invalid count"},
        {"01000000 05000000 2A FFFFFFFF", "invalid payload length"},
        {"01000000 05000000 2A 04000000 AABBCC", "invalid payload length"},
        {"01000000 0500", "too early"},
    };
    for (const auto& [hex, message] : broken) {
        try {
            read(hex);
            ADD_FAILURE() << hex;
        } catch (const StoredDataError& error) {
            EXPECT_TRUE(error.text().contains(message)) << hex;
        }
    }
}

TEST_F(ModPropertyBags, AFullBagTakesNoNewKeys) {
    ModPropertyBag full = read("02000000 05000000 2A 00000000 06000000 2A 00000000");
    // Two unknown entries and 1022 known ones make 1024, so unknown entries take up room as well.
    for (int i = 0; i < ModPropertyBag::MaxEntries - 2; ++i) full.TrySet(QString::number(i), i);
    said.clear();
    EXPECT_FALSE(full.TrySet("new", 1));
    EXPECT_EQ(said, QStringList("ModProperty 'new' cannot be added because the bag is full (1024/1024)."));
    EXPECT_TRUE(full.TrySet("7", 1));
    // The last argument makes room at the cost of an unknown entry: 5 goes and 6 stays. Without it
    // only existing keys can be set.
    EXPECT_TRUE(full.TrySet("new", 1, true));
    EXPECT_EQ(full.CountUnknowns(), 1);
    EXPECT_FALSE(full.RemoveUnknownByID(5));  // the oldest unknown entry was dropped
}

TEST_F(ModPropertyBags, WhatIsTooLargeOrUnstorableIsLeftOut) {
    // Two halves and what is stored along with them pass the limit. Writing then stops altogether,
    // so the small "c" isn't stored either.
    const QByteArray half(ModPropertyBag::MaxTotalSize / 2, 'x');
    bag.TrySet("a", QString::fromLatin1(half));
    bag.TrySet("b", QString::fromLatin1(half));
    bag.TrySet("c", 1);
    EXPECT_EQ(read(stored(bag)).CountKnowns(), 1);
    EXPECT_EQ(said, QStringList("Stopping ModPropertyBag write: total payload exceeds 4194304 bytes."));

    said.clear();
    bag.Clear();
    // The bag accepts the pointer in memory and warns at once. Saving skips it with a second
    // message but goes on to "c".
    bag.TrySet("pointer", &bag);
    EXPECT_TRUE(said.value(0).endsWith(
        "value type ModPropertyBag* is not serializable and will be skipped on save."));
    bag.TrySet("c", 1);
    EXPECT_EQ(read(stored(bag)).CountKnowns(), 1);
    EXPECT_TRUE(said.value(1).startsWith("Could not serialize ModProperty ID="));
}

TEST_F(ModPropertyBags, SurviveDamage) {
    auto hero = std::make_shared<Hero>();
    hero->Name = "Simo";
    const Boxed values[] = {"Łódź",          1, u'é', *Decimal::fromText("-12.50"), QUuid::createUuid(), hero,
                            Date(1939, 9, 1)};
    for (size_t i = 0; i < std::size(values); ++i) bag.TrySet(QString::number(i), values[i]);
    Damage damage;
    for (int round = 0; round < 300; ++round) {
        try {
            const ModPropertyBag damaged = read(damage.to(stored(bag)));
            // Whatever is accepted from damaged bytes must itself be storable without losing an
            // entry.
            EXPECT_EQ(read(stored(damaged)).CountTotal(), damaged.CountTotal());
        } catch (const StoredDataError&) {
            // the only failure that callers expect
        }
    }
}
