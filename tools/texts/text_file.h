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
    QString madeFrom = {};  // the mark of the English text; empty while the row has none
};

// Tells whether an English text has changed since it was translated.
QString MarkOf(const QString& english);

// Makes some of the translator's plain blanks such at which no line ends: those before or after a mark that
// belongs to a word, as in French.
QString Typeset(QString text, const QString& languageCode);

struct TextFile {
    explicit TextFile(const QString& content);

    QString translator;  // null when the file names none
    std::vector<TextEntry> rows;
    QStringList faults;  // "12: what is wrong"

    // The source of the table class that holds these rows.
    QByteArray SourceOfTable(const QString& languageCode) const;
};
