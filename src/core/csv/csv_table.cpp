/*
 * Maps named columns to the members of a record type and carries values between records and table
 * text. The constructor resolves the names once, and reading, writing and header matching all rely
 * on that result. Read turns each usable row into a CSVRow with its key texts and its parsed
 * values, without touching a record; the row later compares its keys with a record's and writes
 * the values into it. Rows point back at their table, which must therefore outlive them.
 */
#include "core/csv/csv_table.h"

#include "base/log.h"
#include "core/csv/csv_reader.h"

#include <QSet>

CSVColumns::CSVColumns(const RecordType& type, const char* fileName, const QStringList& keyColumns,
                       const QStringList& columns)
    : FileName(fileName) {
    for (const QString& name : columns) {
        const Member* member = type.find(name);
        // A name that can't be resolved is logged and left out, so the table still works with the
        // remaining columns.
        if (!member || member->storage != Member::Storage::Property) {
            Log::Error("[CSVTable] Column '" + name + "' doesn't match a public read/write property of " +
                       type.storedName() + ".");
            continue;
        }
        columns_.push_back(member);
        if (!byHeader_.contains(name.toLower())) byHeader_.insert(name.toLower(), member);
        if (keyColumns.contains(name)) keyColumns_.push_back(member);
    }
    // Key columns were collected in the order of the columns. They must stand in the order of
    // keyColumns, because key values are matched to them by place alone.
    std::stable_sort(keyColumns_.begin(), keyColumns_.end(), [&](const Member* a, const Member* b) {
        return keyColumns.indexOf(a->name) < keyColumns.indexOf(b->name);
    });
    if (keyColumns_.size() < size_t(keyColumns.size())) {
        Log::Error("[CSVTable] " + FileName + ": every key column must also be listed in the columns.");
    }
    for (const Member* key : keyColumns_) {
        const auto kind = key->type->kind;
        if (kind == ValueType::Kind::Text || kind == ValueType::Kind::Word) continue;
        Log::Error("[CSVTable] " + FileName + ": key column '" + key->name + "' must be a string.");
    }
}

const Member* CSVColumns::FindColumn(const QString& header) const {
    return byHeader_.value(header.trimmed().toLower());
}

int32_t CSVColumns::CountMatchingColumns(const QStringList& headers) const {
    QSet<const Member*> found;
    // Unknown headers add a null, which is removed below; a header that appears twice counts once,
    // since this is a set.
    for (const QString& header : headers) found << FindColumn(header);
    found.remove(nullptr);
    const bool hasKeys = std::all_of(keyColumns_.begin(), keyColumns_.end(),
                                     [&found](const Member* key) { return found.contains(key); });
    return hasKeys ? int32_t(found.size()) : 0;
}

QStringList CSVColumns::KeysOf(const void* item) const {
    QStringList keys;
    for (const Member* key : keyColumns_) keys << key->text(item);
    return keys;
}

QString CSVColumns::Write(std::vector<const void*> items) const {
    const auto line = [this](auto cell) {
        QStringList cells;
        for (const Member* column : columns_) {
            cells << CSVReader::Escape(cell(*column), CSVReader::DEFAULT_DELIMITER);
        }
        return cells.join(CSVReader::DEFAULT_DELIMITER) + '\n';
    };
    std::vector<std::pair<QStringList, const void*>> sorted;
    // Keys are taken once for each item, not at each comparison. The stable sort leaves items with
    // equal keys in the order they were given.
    for (const void* item : items) sorted.emplace_back(KeysOf(item), item);
    std::stable_sort(sorted.begin(), sorted.end(),
                     [](const auto& a, const auto& b) { return a.first < b.first; });
    QString text = line([](const Member& column) { return QString(column.name); });
    for (size_t i = 0; i < sorted.size(); ++i) {
        const auto& [keys, item] = sorted[i];
        // The blank line is for the reader's eye; Read skips it.
        if (i > 0 && keys.value(0) != sorted[i - 1].first.value(0)) text += '\n';
        text += line([item = item](const Member& column) { return column.text(item); });
    }
    return text;
}

namespace {

// What stands above the cells of a table.
struct Header {
    std::vector<const Member*> columns;  // null above cells that nobody reads
    std::vector<qsizetype> keys;         // places of the key columns, or -1

    Header(const CSVColumns& table, const QStringList& cells, const QString& source, QStringList& errors)
        : keys(table.KeyColumns().size(), -1) {
        for (qsizetype i = 0; i < cells.size(); ++i) {
            const Member* column = table.FindColumn(cells[i]);
            if (!column && !cells[i].trimmed().isEmpty()) {
                errors << source + ": unknown column '" + cells[i].trimmed() + "' ignored";
            }
            const auto& keyColumns = table.KeyColumns();
            const auto key = std::find(keyColumns.begin(), keyColumns.end(), column);
            // Keys are remembered by place and get a null in columns, so Read doesn't store them
            // among the row's values. If a key column appears twice, the later one is used.
            if (key != keyColumns.end()) keys[size_t(key - keyColumns.begin())] = i;
            columns.push_back(key == keyColumns.end() ? column : nullptr);
        }
    }
    bool hasKeys() const { return std::find(keys.begin(), keys.end(), -1) == keys.end(); }
    QStringList keysOf(const QStringList& cells) const {
        QStringList values;
        // A row shorter than the header gives an empty text here, which Read reports as a missing
        // key.
        for (const qsizetype place : keys) values << cells.value(place).trimmed();
        return values;
    }
};

bool IsBlank(const QString& cell) {
    return cell.trimmed().isEmpty();
}

}  // namespace

std::vector<CSVRow> CSVColumns::Read(const QString& wholeText, const QString& sourceName,
                                     QStringList& errors) const {
    errors.clear();
    QString openQuote;
    const QString text = CSVReader::UntilOpenQuote(wholeText, openQuote);
    if (!openQuote.isEmpty()) errors << sourceName + ": " + openQuote;
    const QChar delimiter = CSVReader::DetectDelimiter(text);
    // In a file delimited by commas a decimal comma would split the cell, so only the point is a
    // decimal mark there. With other delimiters both are accepted.
    const auto mark = delimiter == CSVReader::DEFAULT_DELIMITER ? ValueType::Point : ValueType::PointOrComma;
    const auto records = CSVReader::ReadRecords(text, delimiter);
    std::vector<CSVRow> rows;
    // A header without rows below it gives no patches, and its column names aren't checked.
    if (records.size() < 2) return rows;
    QStringList keyNames;
    for (const Member* key : keyColumns_) keyNames << key->name;
    const Header header(*this, records.front(), sourceName, errors);
    if (!header.hasKeys()) {
        errors << sourceName + ": " + keyNames.join(", ") + " columns are required";
        return rows;
    }
    // The header is row 1, so records[1] is reported as row 2. Blank rows are skipped but counted,
    // which keeps the numbers in step with the records.
    for (size_t number = 2; number <= records.size(); ++number) {
        const QStringList& cells = records[number - 1];
        if (std::all_of(cells.begin(), cells.end(), IsBlank)) continue;
        const QString place = sourceName + ", row " + QString::number(number);
        const QStringList keys = header.keysOf(cells);
        // One empty key is enough to drop the row, because it couldn't be matched to a record.
        if (keys.contains(QString(""))) {
            errors << place + ": missing " + keyNames.join(", ") + ", row ignored";
            continue;
        }
        CSVRow& row = rows.emplace_back(*this, keys, sourceName);
        // Cells beyond the last header have no column and are ignored.
        for (qsizetype i = 0; i < std::min(cells.size(), qsizetype(header.columns.size())); ++i) {
            const Member* column = header.columns[size_t(i)];
            // A blank cell means no change: no value is stored, so applying the row leaves that
            // member of the record as it was.
            if (!column || IsBlank(cells[i])) continue;
            auto value = column->type->create();
            // The text is parsed into a fresh value, not into a record. A bad cell costs only
            // itself; the other cells of the row are still used.
            if (column->type->setText(value.get(), cells[i], mark)) {
                row.AddValue(*column, Boxed(*column->type, std::move(value)));
            } else {
                errors << place + " (" + row.DisplayName() + "): invalid " + column->name + " '" +
                              cells[i].trimmed() + "'";
            }
        }
    }
    return rows;
}

bool CSVRow::IsFor(const void* item) const {
    // All key texts must be equal, in the same order and letter case.
    return table_->KeysOf(item) == KeyValues;
}

void CSVRow::WriteKeys(void* item) const {
    for (qsizetype i = 0; i < KeyValues.size(); ++i) {
        // Relies on KeyValues having its texts in the order of KeyColumns().
        table_->KeyColumns()[size_t(i)]->setText(item, KeyValues[i]);
    }
}

void CSVRow::WriteValues(void* item) const {
    // Values are assigned in the order of the cells, so if a column appears twice, its later
    // filled cell wins. The row keeps its values and can be applied to several records.
    for (const auto& [member, value] : Values) member->type->assign(member->in(item), value.data());
}
