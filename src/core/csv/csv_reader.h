// The dialect of the game's tables: what spreadsheets of any country write can be read, and what is written
// is always the same. Values are read and written as text by the records' members (ValueType::setText, text).
#pragma once

#include <QStringList>

#include <vector>

struct CSVReader {
    static constexpr char16_t DEFAULT_DELIMITER = u',';
    static constexpr char16_t QUOTE = u'"';

    static QString TextOf(const QByteArray& file);      // UTF-8, or another Unicode form that says so
    static QChar DetectDelimiter(const QString& text);  // by the first line
    // Quoted stretches may stand anywhere in a field and hold delimiters and line ends. Fields aren't
    // trimmed.
    static std::vector<QStringList> ReadRecords(const QString& text, QChar delimiter);
    // A quote that is never closed would swallow the rest of a table. Gives the text before the line with
    // that quote, and the fault in English; without one the whole text and no fault.
    static QString UntilOpenQuote(const QString& text, QString& fault);
    static QString Escape(const QString& value, QChar delimiter);
};
