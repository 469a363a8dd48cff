/*
 * Checks the binary streams that hold saves, settings, mod content and the arguments of calls.
 * Values travel as Boxed through ObjectToBlob and BlobToObject; the two Convert functions do the
 * same with compression on top. Some tests send filled samples there and back, others build
 * streams by hand from hexadecimal records, to pin down the format or to play another program.
 * Streams that must be refused have to end in StoredDataError and nothing else.
 */
#include "core/persistence/object_blob.h"

#include "core/content/mod_stores.h"
#include "core/content/official_catalogues.h"
#include "core/persistence/damage.h"
#include "core/persistence/game_data.h"
#include "core/persistence/mod_property_bag.h"
#include "core/persistence/sent_object.h"
#include "core/players/player.h"
#include "core/players/statistic.h"
#include "core/settings/player_settings.h"
#include "core/units/hero.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "core/world/tile.h"
#include "support/sample_values.h"

#include <gtest/gtest.h>

namespace {

template <typename R>
std::shared_ptr<R> Sample() {
    // A member lost on the way shows only if its value differs from that of a new record, hence
    // the filling.
    auto record = std::make_shared<R>();
    SampleValues().fill(*record);
    return record;
}

QByteArray Hex(const char* text) {
    return QByteArray::fromHex(text);
}
// A text as streams hold it.
QByteArray Text(const QByteArray& text) {
    // The length counts bytes, not letters, and is stored in groups of seven bits, the lowest
    // first; the high bit says that another byte follows. 200 becomes C8 01, as 72 + 1 × 128 =
    // 200. Two bytes reach up to 16383, enough for the longest text here.
    const auto size = unsigned(text.size());
    return (size > 127 ? QByteArray{1, char(size | 128)} + char(size >> 7) : QByteArray{1, char(size)}) +
           text;
}

// Names object 1 as the root, so in the streams below number 1 has to be the object that the
// reader returns.
const QByteArray kHeader = Hex("00 01000000 FFFFFFFF 01000000 00000000");
// Reads a stream of another program, given without its header. The names of its members may be any.
Boxed ReadForeign(const QByteArray& records) {
    // The library gets number 9. A class record with 09000000 behind its kinds of members means
    // this library, while a byte 09 among the values starts a reference to an object. The closing
    // 0B ends the stream.
    return Utils::BlobToObject(kHeader + Hex("0C 09000000") + Text("Another game, Version=3.0.0.0") +
                               records + Hex("0B"));
}
// A record of an object. `rest` holds the kinds of the members with their details, the library, the values.
QByteArray Object(char number, const QByteArray& name, const QList<QByteArray>& members, const char* rest) {
    // The number and the count of members are one byte each with three zero bytes behind it, so
    // both must stay below 256.
    QByteArray record =
        Hex("05") + number + Hex("000000") + Text(name) + char(members.size()) + Hex("000000");
    for (const QByteArray& member : members) record += Text(member);
    return record + Hex(rest);
}

const QByteArray kGameLibrary = Text("Vardenhold, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null");

template <typename R>
class StoredRecords : public testing::Test {};
using Roots = testing::Types<GameData, PlayerSettings, OfficialUnits, OfficialTiles, CustomUnits, CustomTiles,
                             CustomCountries, ModifiedBaseUnits, ModifiedBaseTiles, ModdedHeroes>;
// Repeats the test below for each type in the list; another kind of root is covered once it is
// added there.
TYPED_TEST_SUITE(StoredRecords, Roots);

}  // namespace

TYPED_TEST(StoredRecords, ComeBackWithEveryMember) {
    const auto record = Sample<TypeParam>();
    const QByteArray bytes = Utils::ObjectToBlob(record);
    const auto read = Utils::BlobToObject(bytes).template to<std::shared_ptr<TypeParam>>();
    EXPECT_TRUE(SameStored(*record, *read));
    // Equal bytes also prove that the order of entries and the sharing of objects have survived.
    EXPECT_EQ(Utils::ObjectToBlob(read), bytes);

    const auto empty = std::make_shared<TypeParam>();
    // Checks the test itself: if the sample were empty or SameStored blind, the comparison above
    // would pass for nothing.
    EXPECT_FALSE(SameStored(*record, *empty));
    EXPECT_TRUE(SameStored(
        *empty, *Utils::BlobToObject(Utils::ObjectToBlob(empty)).template to<std::shared_ptr<TypeParam>>()));
    CopyStored(*record, *empty);
    EXPECT_TRUE(SameStored(*record, *empty));
}

TEST(ObjectBlob, KeepsWhatIsOneObject) {
    GameData game;
    game.map = std::make_shared<Map>();
    game.map->TilesTable = Grid<std::shared_ptr<Tile>>(2, 3);  // five of the six hexes are missing
    game.listOfPlayers.push_back(std::make_shared<Player>());
    const auto tile = std::make_shared<Tile>();
    const auto unit = std::make_shared<Unit>();
    tile->GroundUnit = unit;
    game.map->TilesTable.at(1, 2) = tile;
    game.map->listOfVPThatNeedsToBeHeld[tile] = "Finland";
    game.map->listOfUnitsThatNeedToBeKilled[unit] = true;
    // The unit is now reachable from its tile, from a key of the map and twice from the player,
    // and must be stored once.
    game.listOfPlayers[0]->ListOfUnits = {unit, unit};

    const QByteArray bytes = Utils::ConvertObjectToByteArray(Boxed::borrow(game));
    const auto read = Utils::ConvertByteArrayToObject(bytes).to<std::shared_ptr<GameData>>();
    const auto readTile = read->map->TilesTable.at(1, 2);
    EXPECT_EQ(read->map->TilesTable.at(0, 2), nullptr);
    EXPECT_TRUE(read->map->listOfVPThatNeedsToBeHeld.contains(readTile));
    EXPECT_TRUE(read->map->listOfUnitsThatNeedToBeKilled.contains(readTile->GroundUnit));
    // Shared pointers are compared by address, so these checks fail if reading makes copies that
    // merely look alike.
    EXPECT_EQ(read->listOfPlayers[0]->ListOfUnits, std::vector(2, readTile->GroundUnit));
    EXPECT_EQ(Utils::ConvertObjectToByteArray(read), bytes);
}

TEST(ObjectBlob, WritesThePublishedFormat) {
    const auto countries = std::make_shared<CustomCountries>();
    // The repeated text and the two nulls in a row show how the stream saves room: the nulls
    // become the one record 0D 02, and the second "A" a reference to text 5.
    countries->ListOfCustomCountries = {"A", Symbol(), Symbol(), "A"};
    const QByteArray list =
        "System.Collections.Generic.List`1[[System.String, mscorlib, Version=4.0.0.0, Culture=neutral, "
        "PublicKeyToken=b77a5c561934e089]]";
    EXPECT_EQ(Utils::ObjectToBlob(countries),
              kHeader + Hex("0C 02000000") + kGameLibrary +                         // library 2
                  Hex("05 01000000") + Text("CustomCountries") + Hex("01000000") +  // object 1
                  Text("<ListOfCustomCountries>k__BackingField") + Hex("03") + Text(list) + Hex("02000000") +
                  Hex("09 03000000") +  // refers to 3
                  Hex("04 03000000") + Text(list) + Hex("03000000") + Text("_items") + Text("_size") +
                  Text("_version") + Hex("06 00 00 08 08") +
                  Hex("09 04000000 04000000 00000000") +  // four elements in 4
                  Hex("11 04000000 04000000") + Hex("06 05000000") + Text("A") + Hex("0D 02 09 05000000") +
                  Hex("0B"));

    // Nulls by count, and values of any type.
    const auto nullsOf = [](size_t count) {
        // Skips the head of the array: one byte for the kind of record, four for its number and
        // four for its length.
        return Utils::ObjectToBlob(std::vector<Boxed>(count)).mid(kHeader.size() + 9).toHex();
    };
    EXPECT_EQ(nullsOf(1), "0a0b");
    EXPECT_EQ(nullsOf(255), "0dff0b");
    // 300 is 0x012C and doesn't fit into the single byte behind 0d, so 0e with four bytes takes
    // over.
    EXPECT_EQ(nullsOf(300), "0e2c0100000b");
    // Plain values among others carry their type: 08 07 0300 is an int16_t of 3. The text is an
    // object with a number of its own.
    EXPECT_EQ(Utils::ObjectToBlob(ArgumentList{true, int16_t(3), "x"}),
              kHeader + Hex("10 01000000 03000000 08 01 01 08 07 0300 06 02000000") + Text("x") + Hex("0B"));
}

TEST(ObjectBlob, CarriesTheArgumentsOfCalls) {
    const auto unit = Sample<Unit>();
    const std::vector<Tile::Coordinates> path{{1, 2}, {3, 4}};
    // The unit is passed twice, to see that the receiver gets one object and not two.
    const ArgumentList sent{unit,
                            path,
                            Tile::Coordinates{5, 6},
                            ActionTypes::ADD_VP,
                            unit,
                            2.5F,
                            Symbol("Finland"),
                            Boxed(),
                            std::vector<std::shared_ptr<Event>>{Sample<Event>()}};
    const auto read =
        Utils::ConvertByteArrayToObject(Utils::ConvertObjectToByteArray(sent)).to<ArgumentList>();
    ASSERT_EQ(read.size(), sent.size());
    EXPECT_TRUE(SameStored(*read[0].to<std::shared_ptr<Unit>>(), *unit));
    EXPECT_EQ(read[1].to<std::vector<Tile::Coordinates>>(), path);
    EXPECT_EQ(read[2].to<Tile::Coordinates>(), (Tile::Coordinates{5, 6}));
    EXPECT_EQ(read[3].to<ActionTypes>(), ActionTypes::ADD_VP);
    EXPECT_EQ(read[4].to<std::shared_ptr<Unit>>(), read[0].to<std::shared_ptr<Unit>>());
    EXPECT_EQ(read[5].to<float>(), 2.5F);
    EXPECT_EQ(read[6].to<Symbol>(), "Finland");
    // An empty argument can be taken as a null pointer, but not as a number, as the last check of
    // this group shows.
    EXPECT_EQ(read[7].to<std::shared_ptr<Unit>>(), nullptr);
    EXPECT_EQ(read[8].to<std::vector<std::shared_ptr<Event>>>().size(), 1U);
    // Asking for the wrong class throws; a null pointer would look like an empty argument.
    EXPECT_THROW(read[0].to<std::shared_ptr<Tile>>(), StoredDataError);
    EXPECT_THROW(read[7].to<int32_t>(), StoredDataError);

    // This stream names the game's library only between the entries.
    OrderedMap<UnitCategories, OrderedSet<int16_t>> numbers;
    numbers[UnitCategories::TANK].insert(3);
    EXPECT_TRUE(Utils::BlobToObject(Utils::ObjectToBlob(numbers)).to<decltype(numbers)>() == numbers);
}

TEST(ObjectBlob, ReadsMembersByName) {
    const auto hero =
        ReadForeign(Object(1, "Hero",
                           {"Gone", "<MPBonus>k__BackingField", "GoneToo", "<Name>k__BackingField"},
                           "01 00 02 01 02 09000000") +
                    Hex("06 07000000") + Text("x") + Hex("05  08 08 2A000000  09 07000000"))
            .to<std::shared_ptr<Hero>>();
    // The text of Name is stored inside "Gone", a member that Hero doesn't have, and Name only
    // refers to it as number 7. The reader therefore has to read what unknown members hold before
    // dropping them.
    EXPECT_EQ(hero->Name, "x");
    EXPECT_EQ(hero->MPBonus, 5);
    // A member that the stream doesn't mention keeps its initial value.
    EXPECT_TRUE(hero->Country.isNull());
    // A number of another size can't be taken.
    EXPECT_THROW(ReadForeign(Object(1, "Hero", {"<MPBonus>k__BackingField"}, "00 08 09000000 05000000")),
                 StoredDataError);
}

// Lists with room to spare and a missing entry, comparers of unknown classes, texts and objects in any order.
TEST(ObjectBlob, ReadsCollectionsOfOtherPrograms) {
    const auto player =
        ReadForeign(Object(7, "Some.Comparer", {}, "09000000") +
                    Object(1, "Player", {"<PlayersAtWar>k__BackingField", "<ListOfUnits>k__BackingField"},
                           "0202 09000000  09 03000000  09 02000000") +
                    Object(2, "System.Collections.Generic.List`1[[Unit, Another game, Version=3.0.0.0]]",
                           {"_size", "_items"}, "0002 08 09000000  03000000  09 04000000") +
                    Hex("07 04000000 00 01000000 05000000 02  09 05000000  0A  09 05000000  0D 02") +
                    Object(3, "System.Collections.Generic.HashSet`1[[System.String, core]]",
                           {"Comparer", "Elements", "Capacity"},
                           "020200 08 09000000  09 07000000  09 06000000  07000000") +
                    Hex("11 06000000 02000000  06 08000000") + Text("Finland") + Hex("09 08000000") +
                    Object(5, "Unit", {"<HPmodifierOnScenarioStart>k__BackingField"}, "00 02 09000000  50"))
            .to<std::shared_ptr<Player>>();
    // The array of the set holds "Finland" and a reference to the same text, which makes one
    // entry.
    EXPECT_EQ(player->PlayersAtWar->size(), 1U);
    EXPECT_TRUE(player->PlayersAtWar->contains("Finland"));
    // The array has five places, but the list claims only three of them: unit 5, a null and unit 5
    // again. The null is dropped, which leaves two pointers to one unit.
    ASSERT_EQ(player->ListOfUnits.size(), 2U);
    EXPECT_EQ(player->ListOfUnits[0], player->ListOfUnits[1]);
    // The unit's record comes last, after all references to it, so these can only be resolved
    // later. Its value 50 is hexadecimal for 80.
    EXPECT_EQ(player->ListOfUnits[0]->HPmodifierOnScenarioStart, 80);

    // Holes in a map as a row of nulls, with the last hex in its place.
    const auto map =
        ReadForeign(Object(1, "Map", {"<TilesTable>k__BackingField"}, "02 09000000  09 02000000") +
                    Hex("07 02000000 02 02000000 02000000 03000000 02  0D 05") +
                    Object(3, "Tile", {"<MPCost>k__BackingField"}, "00 02 09000000  04"))
            .to<std::shared_ptr<Map>>();
    // The hexes are stored row by row. Five nulls cover (0, 0) to (1, 1), and the tile that
    // follows lands at (1, 2).
    EXPECT_EQ(map->TilesTable.at(1, 1), nullptr);
    EXPECT_EQ(map->TilesTable.at(1, 2)->MPCost, 4);
}

TEST(ObjectBlob, ReadsCompressedAndPlainStreams) {
    const auto hero = Sample<Hero>();
    // One reader takes both forms, so it has to find out by itself whether the bytes are
    // compressed.
    for (const QByteArray& bytes : {Utils::ConvertObjectToByteArray(hero), Utils::ObjectToBlob(hero)}) {
        EXPECT_TRUE(SameStored(*Utils::ConvertByteArrayToObject(bytes).to<std::shared_ptr<Hero>>(), *hero));
    }
    try {
        Utils::ConvertByteArrayToObject("no save at all");
        FAIL();
    } catch (const StoredDataError& error) {
        EXPECT_TRUE(error.text().contains("neither a valid DEFLATE stream nor a valid raw object stream"));
        // The outer message names both attempts, and the cause keeps what went wrong beneath.
        EXPECT_FALSE(error.cause.isEmpty());
    }
    EXPECT_THROW(Utils::BlobToObject({}), StoredDataError);
    EXPECT_THROW(Utils::ObjectToBlob(Boxed()), StoredDataError);
    // A bare Player* has no stored form and is refused even when null, while an empty Boxed within
    // a list is fine.
    Player* const runtimeOnly = nullptr;
    EXPECT_THROW(Utils::ObjectToBlob(ArgumentList{runtimeOnly, 1}), StoredDataError);
}

TEST(ObjectBlob, RefusesHostileStreams) {
    const auto arrayOf = [](const char* kind, const char* length) {
        return kHeader + Hex(kind) + Hex("01000000") + Hex(length);
    };
    // Stands for 2147483647 nulls in five bytes. Together with an array of that length the counts
    // agree, so only a limit on memory can stop the reader.
    const QByteArray nulls = Hex("0E FFFFFF7F 0B");
    const QByteArray strangerHead = Hex("04 01000000") + Text("System.Diagnostics.Process") + Hex("00000000");
    // The streams are small and mostly well formed, each with one thing that a reader must not
    // follow. The list that holds itself refers to number 1 from within object 1; in "one number
    // twice" a text claims the number that the array already has.
    const std::pair<const char*, QByteArray> streams[] = {
        {"more bytes than there are", arrayOf("0F", "FFFFFF7F") + Hex("02 00 0B")},
        {"a negative length", arrayOf("10", "FFFFFFFF") + Hex("0B")},
        {"more memory than there is", arrayOf("10", "FFFFFF7F") + nulls},
        {"more nulls than elements", arrayOf("10", "02000000") + Hex("0D 03 0B")},
        {"an unknown class", kHeader + strangerHead + Hex("0B")},
        {"a list that holds itself", arrayOf("10", "01000000") + Hex("09 01000000 0B")},
        {"a missing object", arrayOf("10", "01000000") + Hex("09 05000000 0B")},
        {"one number twice", arrayOf("10", "01000000") + Hex("06 01000000") + Text("x") + Hex("0B")},
        {"no root", kHeader + Hex("0B")},
        {"a method call", kHeader + Hex("15 00000000 0B")},
        {"a text without end", arrayOf("10", "01000000") + Hex("06 02000000 FFFFFFFFFF 0B")},
        {"no members listed", kHeader + Hex("01 01000000 07000000 0B")},
    };
    for (const auto& [what, bytes] : streams) {
        EXPECT_THROW(Utils::BlobToObject(bytes), StoredDataError) << what;
    }
}

// Streams with little data that unfolds to much, or that readers would go through over and over.
TEST(ObjectBlob, RefusesSmallStreamsThatTakeMuch) {
    // Takes the bytes as they lie in memory, which matches the stream on machines that store the
    // lowest byte first.
    const auto number = [](int32_t value) {
        return QByteArray(reinterpret_cast<const char*>(&value), sizeof value);
    };
    const auto arrayOf = [&](int32_t count) { return kHeader + Hex("10 01000000") + number(count); };

    const int32_t records = 600'000;
    QByteArray heroes = arrayOf(records);
    // Each record takes 14 bytes, about 8.4 million in all, yet asks for a whole Hero. The numbers
    // run down from -2, so none repeats or meets the array's 1.
    for (int32_t i = 0; i < records; ++i) heroes += Hex("04") + number(-2 - i) + Text("Hero") + number(0);
    EXPECT_THROW(Utils::BlobToObject(heroes + Hex("0B")), StoredDataError)
        << "every record lists its members anew";

    const int32_t sets = 1'000;
    QByteArray large = arrayOf(sets);
    for (int32_t i = 0; i < sets; ++i) {
        // Sets are numbered from 10 on, which leaves 2 for the array that they all refer to.
        large += Hex("04") + number(10 + i) +
                 Text("System.Collections.Generic.HashSet`1[[System.Int16, core]]") + Hex("02000000") +
                 Text("Capacity") + Text("Elements") + Hex("00 02 08  01000000  09 02000000");
    }
    large += Hex("0F 02000000 00000100 07");
    // The low two bytes of 0 to 65535 give every int16_t once. No set gets smaller through
    // duplicates, so a thousand sets would hold over 65 million entries, from an array of 128 KB.
    for (int32_t i = 0; i < 0x10000; ++i) large += number(i).left(2);
    EXPECT_THROW(Utils::BlobToObject(large + Hex("0B")), StoredDataError) << "a thousand sets of one array";

    const int32_t texts = 20'000;
    // 20'000 entries that each copied the text would take 320 million letters. The stream itself
    // has about 116'000 bytes, as a reference needs only five.
    QByteArray letters = arrayOf(texts) + Hex("06 02000000") + Text(QByteArray(16'000, 'x'));
    for (int32_t i = 1; i < texts; ++i) letters += Hex("09 02000000");
    EXPECT_THROW(Utils::BlobToObject(letters + Hex("0B")), StoredDataError) << "a book of one long text";

    QByteArray nested = kHeader;
    // Makes 29 lists that each hold just the next one, with a million letters in the innermost
    // array. Going through the contents once per list would mean 29 million letters.
    for (int32_t i = 1; i < 30; ++i) nested += Hex("10") + number(i) + number(1);
    nested += Hex("0F") + number(30) + number(1'000'000) + Hex("03") + QByteArray(1'000'000, 'x') + Hex("0B");
    EXPECT_THROW(Utils::ReadMessage(nested, 100'000), StoredDataError) << "read over for each list around it";

    const QByteArray types = "`2[[System.UInt16, core],[Statistic, game]]";
    const QByteArray entry = Object(3, "System.Collections.Generic.KeyValuePair" + types, {"key", "value"},
                                    "0002 0E 09000000  0100  0A");
    // The array of entries claims 2147483647 places, and the stream accounts for all of them:
    // entry 3, a reference back to it and 2147483645 nulls. The counts alone give no ground for
    // refusal.
    EXPECT_THROW(
        ReadForeign(Object(1, "System.Collections.Generic.Dictionary" + types, {"HashSize", "KeyValuePairs"},
                           "0002 08 09000000  01000000  09 02000000") +
                    Hex("07 02000000 00 01000000 FFFFFF7F 02") + entry + Hex("09 03000000") +
                    Hex("0E FDFFFF7F")),
        StoredDataError)
        << "an entry that leads back to another";
}

// A unit without a name, once bought, made a save that nobody could read.
TEST(ObjectBlob, WritesOnlyWhatCanBeRead) {
    OrderedMap<QString, int32_t> purchases;
    purchases[QString()] = 1;
    // The entry under the null text is left out on writing, so the map comes back empty. Below,
    // "Rifles" is kept although the null key is still beside it.
    EXPECT_TRUE(Utils::BlobToObject(Utils::ObjectToBlob(purchases)).to<decltype(purchases)>().empty());
    purchases["Rifles"] = 2;
    EXPECT_EQ(Utils::BlobToObject(Utils::ObjectToBlob(purchases)).to<decltype(purchases)>().size(), 1u);
}

TEST(ObjectBlob, SurvivesDamage) {
    Damage damage;
    const auto settings = Sample<PlayerSettings>();
    // Puts a stored object into the bag within the settings, so that damage can also hit an object
    // nested in another.
    settings->_modDataBag->TrySet("hero", Sample<Hero>());
    const QByteArray seeds[] = {
        Utils::ObjectToBlob(Sample<GameData>()), Utils::ObjectToBlob(settings),
        Utils::ObjectToBlob(ArgumentList{Sample<Unit>(), 1, "x", Tile::Coordinates()})};
    for (int round = 0; round < 300; ++round) {
        try {
            // Writes again whatever was accepted, since objects from damaged bytes must not upset
            // the writer either.
            Utils::ObjectToBlob(Utils::BlobToObject(damage.to(seeds[damage.throwDice(std::ssize(seeds))])));
        } catch (const StoredDataError&) {
            // the only failure that callers expect
        }
    }
}
