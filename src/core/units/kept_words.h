// Text that is kept, or sent, for somebody to read later. It is stored as keys and names, so that everybody
// reads it in his own language.
//
//     WriteWords({{KeptWord::Nation, loser.Country}, " ", "relationship-capitulated"})
#pragma once

#include <QString>

#include <vector>

struct KeptWord {
    enum Kind : char {
        Key = 'k',      // of a text of the interface; what has none stands for itself
        Caption = 'c',  // likewise, of what follows
        Text = 't',     // in no language: what people have named
        Day = 'd',
        Colon = ':',   // behind a day
        Nation = 'n',  // several in a row are a list
        Faction = 'f',
        Unit = 'u',  // its class, or all that its name is made of
    };

    KeptWord(const char* key) : kind(Key), text(key) {}
    KeptWord(Kind is, const QString& words = {}) : kind(is), text(words) {}

    Kind kind;
    QString text;
};

QString WriteWords(const std::vector<KeptWord>& words);
// `isOtherwise` is what a text is that doesn't say so itself: an author's, another program's, an older
// save's.
QString ReadWords(const QString& written, KeptWord::Kind isOtherwise = KeptWord::Key);
QStringList ReadEachWord(const QString& written);  // of several that were written one after the other

// A line of a unit's history: the day, a text's key, the class or hero that it names, and the place
std::vector<KeptWord> WordsOfHistory(const QString& day, const QString& text, const QString& name,
                                     const QString& place);
