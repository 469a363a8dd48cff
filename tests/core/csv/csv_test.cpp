/*
 * Follows CSV texts on their way into units, tiles, heroes and countries, and back. CSVReader cuts
 * a text into records, a table turns each row into a patch made of a key and the values given, and
 * a patch creates a new item or changes the items it targets. Parsing adds its complaints to a
 * list of errors and goes on where it can, so the tests compare both patches and messages. Exports
 * are checked by parsing them again.
 */
#include "base/log.h"
#include "core/csv/csv_reader.h"
#include "core/csv/csv_tables.h"
#include "core/persistence/record.h"
#include "core/units/hero.h"
#include "core/units/unit.h"
#include "core/world/tile.h"

#include <gtest/gtest.h>

namespace {

using Records = std::vector<QStringList>;

std::vector<CSVPatch<Unit>> ParseUnits(const QString& text, QStringList& errors) {
    // The name given here is what the expected messages start with.
    return CSVTables::Units().Parse(text, "Units.csv", errors);
}

}  // namespace

TEST(CSVReader, GuessesTheDelimiterByTheFirstLine) {
    // The second line has four commas, but only the two semicolons of the first line count.
    EXPECT_EQ(CSVReader::DetectDelimiter("a;b;c\nd,e,f,g,h"), u';');
    // One comma against one semicolon is a tie, which the comma wins.
    EXPECT_EQ(CSVReader::DetectDelimiter("a,b;c"), u',');
    // A lone carriage return ends the first line too, so the semicolon behind it isn't seen.
    EXPECT_EQ(CSVReader::DetectDelimiter("a\rb;c"), u',');
    EXPECT_EQ(CSVReader::DetectDelimiter("a\tb|c|d"), u'|');
    EXPECT_EQ(CSVReader::DetectDelimiter({}), u',');
}

TEST(CSVReader, SplitsRecords) {
    // A line break at the very end adds no record, while an empty line in between gives a record
    // with one empty field. Quotation marks may also open and close within a field: the comma and
    // the line break between them then belong to its text. Blanks are kept here; it is the tables
    // that trim them.
    const std::pair<const char*, Records> cases[] = {
        {"", {}},
        {"a,b\n", {{"a", "b"}}},
        {"a,\n,b,", {{"a", ""}, {"", "b", ""}}},
        {"x\r\n\r\ny", {{"x"}, {""}, {"y"}}},
        {"x\ry\nz", {{"x"}, {"y"}, {"z"}}},
        {"\"c,\"\"d\"\"\",e", {{"c,\"d\"", "e"}}},
        {"a\"b,\nc\"d,e", {{"ab,\ncd", "e"}}},
        {" a , b", {{" a ", " b"}}},
        {"\"never closed,\nb", {{"never closed,\nb"}}},
    };
    for (const auto& [text, records] : cases) EXPECT_EQ(CSVReader::ReadRecords(text, u','), records) << text;
    EXPECT_EQ(CSVReader::Escape("say \"a;b\"", u','), "\"say \"\"a;b\"\"\"");
    // Only the delimiter in use needs quotation marks, so this semicolon stays bare. Line breaks
    // and quotation marks need them with either delimiter.
    EXPECT_EQ(CSVReader::Escape("a;b", u','), "a;b");
    EXPECT_EQ(CSVReader::Escape("a\rb", u';'), "\"a\rb\"");
}

TEST(CSVTable, ColumnsAreMembers) {
    QStringList lines;
    const Log::Listener listener([&](Log::Level, const QString& line) { lines << line; });
    const std::tuple<const RecordType&, size_t> tables[] = {
        {Unit::record(), CSVTables::Units().Columns().size()},
        {Tile::record(), CSVTables::Tiles().Columns().size()},
        {Hero::record(), CSVTables::Heroes().Columns().size()}};
    for (const auto& [type, columns] : tables) {
        size_t named = 0, last = 0;
        for (const Member& member : type.members()) {
            // Column numbers start at 1, and 0 marks a member without a column. Numbers 1, 2, 4
            // would give a count of 3 but a highest number of 4; 1, 2, 2 a count of 3 but a
            // highest number of 2.
            named += member.roles.column > 0;
            last = std::max<size_t>(last, member.roles.column);
        }
        EXPECT_TRUE(named == last && columns == last)
            << type.storedName() << " has a number in InTable() twice, or leaves one out";
    }
    EXPECT_EQ(lines, QStringList());
    const CSVTable<Tile> faulty("Faulty.csv", {"Name", "MPCost", "Season"},
                                {"Name", "name", "MPCost", "index"});
    EXPECT_EQ(lines.size(), 4);
}

TEST(CSVTable, ReadsWhatSpreadsheetsWrite) {
    QStringList errors;
    // With semicolons between the fields, the comma in 12,5 is a decimal comma. The names of
    // columns may come in any case and order.
    const auto patches = ParseUnits(
        "country;NAME;maxhp;CustomUpkeepValue;IsRecon\r\nFinland; Ski troops ;80;12,5;1\r\n", errors);
    ASSERT_EQ(patches.size(), 1u);
    EXPECT_EQ(errors, QStringList());
    const auto unit = CSVTables::Units().CreateItem(patches[0]);
    EXPECT_EQ(unit->Name, "Ski troops");
    // The row gives only maxhp; CreateItem starts the unit with its full strength.
    EXPECT_EQ(unit->CurrHP, 80);
    EXPECT_FLOAT_EQ(unit->CustomUpkeepValue, 12.5f);
    EXPECT_TRUE(unit->IsRecon);
    EXPECT_TRUE(patches[0].Targets(*unit));
    unit->Name = "ski troops";
    // Keys are compared with their case, unlike the names of columns.
    EXPECT_FALSE(patches[0].Targets(*unit));
}

TEST(CSVTable, TellsWhatItLeavesOut) {
    // A header without rows is no error, even if it lacks a column. Rows are counted from the
    // header, so "Finland" is row 3, and the row of empty fields before it is passed over in
    // silence. The %1 in a name must reach the message as it is: chained calls of QString::arg
    // would fill it in.
    const std::pair<const char*, QStringList> cases[] = {
        {"Country", {}},
        {"Country,MaxHP\nFinland,3", {"Units.csv: Country, Name columns are required"}},
        {"Country,Name\r\nFinland,Sissi\r\nFinland,\"Jaegers\r\nFinland,\"Ski \"\"a\"\"\"",
         {"Units.csv: line 3 holds a quotation mark that is never closed: it is not read, nor is what "
          "follows"}},
        {"Country,Name,Speed,\nFinland,Jaegers,3", {"Units.csv: unknown column 'Speed' ignored"}},
        {"Country,Name\n,\nFinland", {"Units.csv, row 3: missing Country, Name, row ignored"}},
        {"Country,Name,MaxMP\nFinland,Jaegers %1, 300 ",
         {"Units.csv, row 2 (Finland Jaegers %1): invalid MaxMP '300'"}},
    };
    for (const auto& [text, expected] : cases) {
        QStringList errors;
        const auto patches = ParseUnits(text, errors);
        EXPECT_EQ(errors, expected) << text;
        // A rejected number or an unknown column leaves no value behind, though the row may still
        // give a patch.
        for (const auto& patch : patches) EXPECT_TRUE(patch.Values.empty());
    }
}

TEST(CSVTable, PatchesLeaveOtherMembersAlone) {
    QStringList errors;
    const auto patches =
        ParseUnits("Country,Name,Type,Armour,Armour\nFinland,T,Tank,5,7\nFinland,T,,9,", errors);
    Unit unit;
    unit.MaxHP = 40;
    patches[0].ApplyTo(unit);
    // Of two columns with the same name the later one wins, 7 over 5. In the second row the later
    // field is empty and so doesn't replace the 9.
    EXPECT_EQ(unit.Armour, 7);
    EXPECT_EQ(unit.BaseType, "Tank");
    patches[1].ApplyTo(unit);
    EXPECT_EQ(unit.Armour, 9);
    EXPECT_EQ(unit.Type, "Tank");
    EXPECT_EQ(unit.MaxHP, 40);
}

TEST(CSVTable, ExportsByKeyAndReadsItBack) {
    std::vector<std::shared_ptr<Tile>> tiles;
    for (const auto& [season, name] :
         {std::pair{"Winter", "city"}, {"Summer", "Hill, high"}, {"Winter", "Town"}}) {
        auto tile = tiles.emplace_back(std::make_shared<Tile>());
        tile->Season = season;
        tile->Name = name;
        tile->MPCost = 2;
    }
    // Capitals sort before small letters, so "Town" precedes "city". An empty line parts the
    // Summer tile from the Winter ones, and Parse skips it below.
    const QString text = CSVTables::Tiles().Export(tiles);
    const QStringList lines = text.split('\n');
    EXPECT_TRUE(lines[0].startsWith("Name,Season,Type,"));
    EXPECT_TRUE(lines[1].startsWith("\"Hill, high\",Summer,,,2,0,"));
    EXPECT_EQ(lines[2], "");
    EXPECT_TRUE(lines[3].startsWith("Town,") && lines[4].startsWith("city,"));
    // Header, three tiles, the empty line, and the empty rest behind the last line break.
    EXPECT_EQ(lines.size(), 6);
    QStringList errors;
    const auto patches = CSVTables::Tiles().Parse(text, "Tiles.csv", errors);
    ASSERT_EQ(patches.size(), 3u);
    EXPECT_EQ(errors, QStringList());
    EXPECT_TRUE(patches[0].Targets(*tiles[1]));
}

TEST(CSVTables, TellsKindsApart) {
    // Units and heroes both have Country and Name, so these two alone decide nothing; it takes a
    // column such as MaxHP or YearStartAvailability.
    const std::pair<const char*, std::optional<CSVTableKind>> cases[] = {
        {"Country", CSVTableKind::Countries},
        {"Name,season", CSVTableKind::Tiles},
        {"Country,Name,MaxHP", CSVTableKind::Units},
        {"Country;Name;YearStartAvailability", CSVTableKind::Heroes},
        {"Country,Name", std::nullopt},
        {"", std::nullopt},
    };
    QString error;
    for (const auto& [text, kind] : cases) {
        EXPECT_EQ(CSVTables::DetectKind(text, error), kind) << text;
        EXPECT_EQ(error.isEmpty(), kind.has_value());
    }
    CSVTables::DetectKind("Country,Name", error);
    EXPECT_EQ(error,
              "can't tell whether this file contains Units or Heroes, add at least one column specific to "
              "the kind of data (e.g. MaxHP for units)");
}

TEST(CSVTables, Countries) {
    QStringList errors;
    const QString text = CSVTables::ExportCountries({"Peru", "Chile", "Trinidad, Tobago"});
    EXPECT_EQ(text, "Country\nChile\nPeru\n\"Trinidad, Tobago\"\n");
    // The short row 2 is skipped without a message, the blank before Chile is trimmed and the
    // second Peru is dropped.
    EXPECT_EQ(CSVTables::ParseCountries("x,COUNTRY\n1,Peru\n2\n3, Chile\n4,Peru", "c", errors),
              (std::vector<Symbol>{"Peru", "Chile"}));
    EXPECT_TRUE(CSVTables::ParseCountries("x\ny", "c", errors).empty());
    EXPECT_EQ(errors, QStringList("c: Country column is required"));
}

TEST(CSVTables, EachOfFiveThousandUnitsFindsItsRow) {
    std::vector<std::shared_ptr<Unit>> units;
    for (int i = 0; i < 5000; ++i) {
        auto unit = units.emplace_back(std::make_shared<Unit>());
        unit->Country = QString("Country %1").arg(i % 50);
        unit->Name = QString("Class %1").arg(i);
        unit->MaxHP = i;
    }
    QStringList errors;
    const auto patches = ParseUnits(CSVTables::Units().Export(units), errors);
    // Wipes the exported values, so that 4321 below can only come from the patch.
    for (const auto& unit : units) unit->MaxHP = -1;
    // Asking every patch about every unit would take 5000 × 5000, or 25 million, comparisons.
    const CSVIndex index(CSVTables::Units(), units);
    for (const auto& patch : patches) {
        for (Unit* unit : index.Targets(patch)) patch.ApplyTo(*unit);
    }
    EXPECT_EQ(units[4321]->MaxHP, 4321);
    EXPECT_EQ(patches.size(), 5000u);
}
