/*
 * Holds the text files of all languages to their rules and the game's sources to the keys in those
 * files. A TextFile turns lines into rows and faults, CheckTexts compares a translation with the
 * English rows, and Departures excuses named exceptions. The first two tests run over the real
 * files, the middle ones feed short literals to the same checker, and the last one searches the
 * sources for keys.
 */
#include "base/enum_names.h"
#include "folders.h"
#include "i18n/locales.h"
#include "text_checker.h"

#include <QDirIterator>
#include <QFile>
#include <QRegularExpression>

#include <gtest/gtest.h>

TEST(TextFiles, BecomeTablesWithTheSameRows) {
    const TextFile file = ReadTexts("EN");
    const Locale_EN table;
    ASSERT_EQ(table.keyValuePairs.size(), file.rows.size());
    // Both sides are walked in step, so the table must keep the order of the file. The sizes were
    // asserted equal, which keeps the index within the rows.
    size_t at = 0;
    for (const auto& [key, text] : table.keyValuePairs) {
        const TextEntry& row = file.rows[at++];
        EXPECT_EQ(key, row.key);
        // A brace before a capital letter marks the name of a bound key. It is filled in when the
        // table is made, so only the key can be compared there; a text with {0} is still compared
        // in full.
        const bool namesBoundKey = QRegularExpression("\\{[A-Z]").match(row.text).hasMatch();
        if (!namesBoundKey) {
            EXPECT_EQ(text, row.text);
        }
    }
}

TEST(TextFiles, HaveNoFaults) {
    const TextFile english = ReadTexts("EN");
    const Departures departures = Departures::Read();
    // The codes come from the enumeration, so a language added there is checked without a change
    // here.
    for (const auto& [code, number] : NamesOf(GameLanguages()).values) {
        EXPECT_EQ(CheckTexts(ReadTexts(code), english, code, departures).join('\n').toStdString(), "");
    }
}

TEST(TextFiles, AreReadLineByLine) {
    const TextFile file(
        "# a remark\n\ntranslator: \"A \\\"B\\\"\"\n\"a\": \" one\\n\"  # 3f2a\n\"a\": \"two\"\n\"b\": "
        "two\n");
    EXPECT_EQ(file.translator, "A \"B\"");
    ASSERT_EQ(file.rows.size(), 2u);
    EXPECT_EQ(file.rows[0].text, " one\n");
    EXPECT_EQ(file.rows[0].madeFrom, "3f2a");
    ASSERT_EQ(file.faults.size(), 2);
    EXPECT_TRUE(file.faults[0].startsWith("5: ") && file.faults[1].startsWith("6: "));
}

TEST(TextFiles, AreComparedWithTheEnglishTexts) {
    const TextFile english(R"("a": "Cost: "
"b": "+35% from <u>cities</u>"
"c": "List:\n"
"d": "Done"
"f": "{0} Turn|{0} Turns")");
    // Each text stands beside a word from the fault it must cause, or an empty string if it is
    // right. "+35%" may become "35 %", but not 40. Closing spaces and line breaks must be those of
    // the English text. The number of plural forms may differ, yet each form needs its {0}, which
    // "tours" lacks.
    const std::pair<const char*, const char*> cases[] = {
        {R"("a": "Prix : ")", ""},
        {R"("a": "Prix :")", "end"},
        {R"("b": "35 % des <u>villes</u>")", ""},
        {R"("b": "40 % des <u>villes</u>")", "figures"},
        {R"("b": "35 % des villes")", "marks"},
        {R"("c": "Liste : ")", "end"},
        {R"("d": "Fini\n")", "lines"},
        {"\"d\": \"Fi\u00adni\"", "nobody sees"},
        {R"("d": "Done")", "English"},
        {R"("d": "")", "empty"},
        {R"("e": "Fini")", "no such text"},
        {R"("f": "{0} ход|{0} хода|{0} ходов")", ""},
        {R"("f": "{0} tour|tours")", "marks"},
        {"\"d\": \"Fini\"\n\"a\": \"Prix : \"", "order"},
    };
    for (const auto& [written, fault] : cases) {
        const QString found = CheckTexts(TextFile(written), english, "FR").join(' ');
        // An empty word is contained in any text, so this line is the one that catches a fault
        // where none is expected.
        EXPECT_EQ(found.isEmpty(), !*fault) << written << ": " << found.toStdString();
        EXPECT_TRUE(found.contains(fault)) << written << ": " << found.toStdString();
    }
    // The indented "d" belongs to the entry above it. "same" lets a text equal the English one,
    // and "extra" allows a key that English lacks. Both hold for FR only, so the same rows read as
    // DE give two faults.
    const Departures declared("# a remark\nFR same \"c\"\n  \"d\"\nFR extra \"e\"");
    const TextFile french("\"d\": \"Done\"\n\"e\": \"Fini\"");
    EXPECT_EQ(CheckTexts(french, english, "FR", declared).join('\n').toStdString(), "");
    EXPECT_EQ(CheckTexts(french, english, "DE", declared).size(), 2);
}

TEST(TextFiles, KeepMarksAtTheirWords) {
    const std::tuple<const char*, const char*, const char*> texts[] = {
        {"FR", "Prêt ? « Oui » : +20 % ", "Prêt\u00a0? «\u00a0Oui\u00a0»\u00a0: +20\u00a0% "},
        {"ES", "Coste : {0} %", "Coste : {0}\u00a0%"},
        {"TR", "+%200, yüzde {0} %5", "+\u2060%200, yüzde {0} %5"},
    };
    for (const auto& [language, written, shown] : texts) EXPECT_EQ(Typeset(written, language), shown);
}

TEST(TextFiles, TellWhichTranslationsAreOlderThanTheEnglishText) {
    const TextFile english("\"a\": \"One\"\n\"b\": \"Two\"\n\"c\": \"Three\"\n\"d\": \"Four\"");
    // Only "a" bears the mark of the present English text. "b" was made from another wording, "d"
    // bears no mark and counts as old, and "fixed" keeps "c" off the list.
    const TextFile german("\"a\": \"Eins\"  # " + MarkOf("One") + "\n\"b\": \"Zwei\"  # " + MarkOf("2") +
                          "\n\"c\": \"Drei\"  # fixed\n\"d\": \"Vier\"");
    EXPECT_EQ(StaleTexts(german, english).join(' '), "b d");
}

// A key that no table holds would be shown to the player as it is.
TEST(TextKeys, NamedByTheGameExist) {
    const Locale_EN english;
    // Only literals with one of these prefixes and a hyphen are looked up. A key with a new prefix
    // goes unchecked until the prefix is added here.
    static const QRegularExpression literal(
        "\"((?:txt|btn|bttn|tggl|tgl|tooltip|error|info|notif|history|relationship|action|warning|"
        "confirmation|"
        "confirm|kbd|inpt|input|sldr|drpdwn|oob|battlepreview|eventaction|eventtype)-[^\"]+)\"");
    for (const char* folder : {"/src", "/screens"}) {
        for (QDirIterator files(SOURCE_FOLDER + QString(folder), {"*.h", "*.cpp", "*.qml"}, QDir::Files,
                                QDirIterator::Subdirectories);
             files.hasNext();) {
            QFile file(files.next());
            ASSERT_TRUE(file.open(QIODevice::ReadOnly));
            for (auto found = literal.globalMatch(QString::fromUtf8(file.readAll())); found.hasNext();) {
                const QString key = found.next().captured(1);
                // Some keys are put together from two parts.
                EXPECT_TRUE(std::any_of(english.keyValuePairs.begin(), english.keyValuePairs.end(),
                                        [&](const auto& row) { return row.first.startsWith(key); }))
                    << files.fileName().toStdString() << " names " << key.toStdString();
            }
        }
    }
}
