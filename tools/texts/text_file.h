// A language's texts as translators write them, content/texts/EN.txt and its like: a line a row,
//     "key": "text"  # 3f2a
// with \n for a line break and \" for a quotation mark. Behind a translation stands the mark of the English
// text that it was made from, or "fixed" when its wording has to stay whatever the English one says. The line
// `translator: "name"` gives the credit; lines that begin with # and empty ones say nothing.
#pragma once

#include <QByteArray>
#include <QStringList>

#include <vector>

struct TextEntry {
    QString key;
    QString text;
    int line = 0;
    QString madeFrom = {};  // empty when nobody has marked it yet
};

// Tells whether an English text has changed since it was translated.
QString MarkOf(const QString& english);

// Translators write plain blanks. Where a mark hangs on the word before it, as in French, the game gets one
// at which no line ends.
QString Typeset(QString text, const QString& languageCode);

struct TextFile {
    explicit TextFile(const QString& content);

    QString translator;  // null when the file names none
    std::vector<TextEntry> rows;
    QStringList faults;  // "12: what is wrong"

    // The source of the table class that holds these rows.
    QByteArray SourceOfTable(const QString& languageCode) const;
};
