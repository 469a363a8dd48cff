/*
 * Checks texts that are stored as a row of marked words and turned into sentences only when
 * somebody reads them. WriteWords() makes the stored form, and ReadWords() puts it into the
 * language that is active at that moment. Older forms, which separate their parts by line breaks,
 * must still be read, and texts that only resemble one must come out unchanged.
 */
#include "core/units/kept_words.h"

#include "i18n/localization_manager.h"
#include "support/battlefield.h"
#include "support/fresh_settings.h"

#include <gtest/gtest.h>

namespace {

using Word = KeptWord;

// Sets the language for this one reading and clears the locale afterwards, so no call depends on
// the one before. The last parameter says what a text without marks is taken for.
std::string Read(const QString& written, GameLanguages language, Word::Kind isOtherwise = Word::Key) {
    LocalizationManager::SetLanguage(language);
    const QString text = ReadWords(written, isOtherwise);
    LocalizationManager::SetActiveLocale({});
    return text.toStdString();
}

QString ListOf(int nations) {
    std::vector<Word> words = {{Word::Caption, "relationship-new enemies"}};
    // Names the nations A, B, C and so on, which makes a missing or misplaced one easy to see.
    for (int i = 0; i < nations; ++i) words.emplace_back(Word::Nation, QString(QChar('A' + i)));
    return WriteWords(words);
}

}  // namespace

TEST(KeptWords, AreReadInTheLanguageOfWhoeverReadsThem) {
    const QString line = WriteWords({{Word::Day, "1939-11-30T06:20:00"},
                                     "history-destroyed",
                                     {Word::Unit, "Heavy infantry"},
                                     {Word::Text, " (Viipuri)."}});
    // The time of day is stored but not shown. The plain text brings its own space and full stop,
    // and it is the same in both languages.
    EXPECT_EQ(Read(line, GameLanguages::EN), "30 November 1939 : Destroyed Heavy infantry (Viipuri).");
    EXPECT_EQ(Read(line, GameLanguages::DE), "30. November 1939 : Vernichtet: Schwere Infanterie (Viipuri).");
}

TEST(KeptWords, NationsInARowAreAListThatNamesTheFirst) {
    EXPECT_EQ(Read(ListOf(1), GameLanguages::EN), "is now at war with: A");
    EXPECT_EQ(Read(ListOf(6), GameLanguages::EN), "is now at war with: A, B, C, D, E and F");
    // Up to six nations are all named. From seven on the first five are, and the rest is counted:
    // 7 - 5 = 2.
    EXPECT_EQ(Read(ListOf(7), GameLanguages::EN), "is now at war with: A, B, C, D, E and 2 others");
}

TEST(KeptWords, WhatGamesKeptBeforeReadsAsItDid) {
    const FreshSettings settings;
    PlayerSettings::Instance().UnitSuffix = true;
    const struct {
        const char* written;
        const char* text;
        // Only the unit names at the end differ from this. The same line can read differently
        // under another kind.
        Word::Kind kind = Word::Key;
    } cases[] = {
        {"1939-11-30\nhistory-destroyed\nHeavy infantry\n (Viipuri).",
         "30 November 1939 : Destroyed Heavy infantry (Viipuri)."},
        {"1939-11-30\nhistory-commissioned\nLight infantry\n",
         "30 November 1939 : Light infantry was commissioned."},
        {"30. November 1939 : Viipuri erobert", "30. November 1939 : Viipuri erobert"},
        {"relationship-war declaration", "has declared war on"},
        {"relationship-support 1\nFinland", "will support Finland in their war"},
        {"relationship-joined faction\nAllies", " joined : Allies"},
        {"notif-country change\nFinland", " is now playing as Finland"},
        {"relationship-capitulated\nFinland", "Finland capitulated"},
        {"relationship-former enemies\nFinland\nSweden", "is no longer at war with: Finland and Sweden"},
        {"notif-policy lost\npolicy.name.Magnetic mines",
         "A turn’s HQ points no longer pay for this policy: Magnetic mines"},
        {"The ice holds.\n\nThe fleet doesn't sail.", "The ice holds.\n\nThe fleet doesn't sail."},
        {"1939-09-01\nPoland is attacked.\nTo arms!\n", "1939-09-01\nPoland is attacked.\nTo arms!\n"},
        {"Heavy infantry\n12\n\n\n\nunit.division", "12th Heavy infantry", Word::Unit},
        {"Heavy infantry", "Heavy infantry", Word::Unit},
        {"Old hares\n", "Old hares", Word::Unit},
    };
    // A known key is what makes line breaks count as separators. The lines about Poland begin with
    // a date too, but no key follows, so they keep their date and their breaks.
    for (const auto& one : cases) EXPECT_EQ(Read(one.written, GameLanguages::EN, one.kind), one.text);
}

TEST(KeptWords, NamesAreNoWordsAndStrangeOnesDoNoHarm) {
    EXPECT_EQ(Read("Poland\nhas fallen.", GameLanguages::DE), "Poland\nhas fallen.") << "an author's lines";
    // The first character of any written word is the mark that starts it. The lines below use it
    // to build damaged texts.
    const QString next = WriteWords({{Word::Nation}}).left(1);
    // A mark inside a text is dropped when writing; otherwise the rest would be read as a word of
    // its own and translated.
    EXPECT_EQ(Read(WriteWords({{Word::Text, "Old" + next + "kbtn-yes"}}), GameLanguages::EN), "Oldkbtn-yes");
    // Empty words give nothing. A word of unknown kind, or a day that is no date, gives its bare
    // text without the letter for the kind.
    EXPECT_EQ(Read(next + next + "?new" + next + "U" + next + "dnever" + next, GameLanguages::EN),
              "newnever");
}
