/*
 * Turns the bytes of a table into text, finds its delimiter and splits it into records of fields,
 * and quotes single values for writing. The functions share no state, so the caller chains them:
 * decode, cut the text before an open quote, detect the delimiter, then read the records. Fields
 * stay plain text here.
 */
#include "core/csv/csv_reader.h"

#include <QStringDecoder>

QString CSVReader::TextOf(const QByteArray& file) {
    // A byte order mark decides the encoding; without one the bytes are taken as UTF-8.
    return QStringDecoder(QStringConverter::encodingForData(file).value_or(QStringConverter::Utf8))(file);
}

QChar CSVReader::DetectDelimiter(const QString& text) {
    const auto isLineEnd = [](QChar c) { return c == u'\r' || c == u'\n'; };
    const auto end = std::find_if(text.begin(), text.end(), isLineEnd);
    QChar best = DEFAULT_DELIMITER;
    qsizetype most = 0;
    for (const QChar candidate : {u',', u';', u'\t', u'|'}) {
        const qsizetype count = std::count(text.begin(), end, candidate);
        // On equal counts the earlier candidate stays, and a line with none of them leaves the
        // comma.
        if (count <= most) continue;
        best = candidate;
        most = count;
    }
    return best;
}

std::vector<QStringList> CSVReader::ReadRecords(const QString& text, QChar delimiter) {
    std::vector<QStringList> records;
    QStringList record;
    QString field("");
    const auto endField = [&] { record << std::exchange(field, QString("")); };
    const auto endRecord = [&] {
        endField();
        records.push_back(std::exchange(record, {}));
    };
    bool isQuoted = false;
    for (qsizetype i = 0; i < text.size(); ++i) {
        const QChar c = text[i];
        const bool isDoubled = i + 1 < text.size() && text[i + 1] == c;
        if (c == QUOTE) {
            if (isQuoted && isDoubled) {
                // Adds one quote and steps over its twin, so "a""b" in quotes is read as a"b.
                field += text[i++];
            } else {
                isQuoted = !isQuoted;
            }
        } else if (isQuoted) {
            field += c;
        } else if (c == delimiter) {
            endField();
        } else if (c == u'\n' || c == u'\r') {
            if (c == u'\r' && i + 1 < text.size() && text[i + 1] == u'\n') ++i;
            endRecord();
        } else {
            field += c;
        }
    }
    // A last line without a line end still counts as a record, while a final line end adds no
    // empty one.
    if (!field.isEmpty() || !record.isEmpty()) endRecord();
    return records;
}

QString CSVReader::UntilOpenQuote(const QString& text, QString& fault) {
    fault.clear();
    if (text.count(QUOTE) % 2 == 0) return text;
    qsizetype line = 1, begin = 0;  // of the present line
    bool isQuoted = false;
    for (qsizetype i = 0; i < text.size(); ++i) {
        const QChar c = text[i];
        if (c == QUOTE) isQuoted = !isQuoted;  // a doubled quote changes it back
        if (c != u'\n' && (c != u'\r' || text.mid(i + 1, 1) == "\n")) continue;
        // The first line that ends inside quotes is where the text is cut: begin still points at
        // its start. For \r\n only the \n ends a line, so the pair counts once.
        if (isQuoted) break;
        ++line;
        begin = i + 1;
    }
    fault =
        QString("line %1 holds a quotation mark that is never closed: it is not read, nor is what follows")
            .arg(line);
    return text.first(begin);
}

QString CSVReader::Escape(const QString& value, QChar delimiter) {
    const auto isSpecial = [delimiter](QChar c) {
        return c == delimiter || c == QUOTE || c == u'\r' || c == u'\n';
    };
    if (std::none_of(value.begin(), value.end(), isSpecial)) return value.isNull() ? QString("") : value;
    // Inner quotes are doubled before the outer pair is added, which ReadRecords undoes.
    return QUOTE + QString(value).replace(QUOTE, QString(2, QUOTE)) + QUOTE;
}
