// Text that is kept, or sent, for somebody to read later. It is stored as keys and names, so that everybody
// reads it in his own language.
//
//     WriteWords({{KeptWord::Nation, loser.Country}, " ", "relationship-capitulated"})
#pragma once

#include <QString>

#include <vector>

struct KeptWord {
    enum Kind : char {
        Key = 'k',      // the key of a text of the interface; a word that is no key stands for itself
        Caption = 'c',  // likewise, and the word is the caption of what follows
        Text = 't',     // a name that people have given, the same in every language
        Day = 'd',
        Colon = ':',   // behind a day
        Nation = 'n',  // several in a row are a list
        Faction = 'f',
        Unit = 'u',  // the unit's class, or all parts of its name
    };

    KeptWord(const char* key) : kind(Key), text(key) {}
    KeptWord(Kind is, const QString& words = {}) : kind(is), text(words) {}

    Kind kind;
    QString text;
};

QString WriteWords(const std::vector<KeptWord>& words);
// `isOtherwise` is the kind of a text that doesn't say its own: an author's, another program's, an older
// save's.
QString ReadWords(const QString& written, KeptWord::Kind isOtherwise = KeptWord::Key);
// Both take several texts that were written one after the other.
QStringList ReadEachWord(const QString& written);
QString RemoveSurplus(QString written, const QString& text, qsizetype most);  // one, if there are more

// A line of a unit's history: the day, a text's key, the class or hero that the text names, and the place
std::vector<KeptWord> WordsOfHistory(const QString& day, const QString& text, const QString& name,
                                     const QString& place);
