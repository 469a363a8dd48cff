// Which column holds which member of a record. All statements are made from these lists: a column is named
// only here and in the step that added it (schema.cpp).
#pragma once

#include "base/date.h"
#include "online/records/json.h"

#include <QUuid>
#include <QVariant>

#include <optional>
#include <vector>

namespace columns {

// A null text is stored as an empty one, a null identifier as none. PostgreSQL has no letter 0.
inline QVariant Write(const QString& text) {
    return text.isNull() ? QString("") : QString(text).remove(QChar(0));
}
inline QVariant Write(const QUuid& id) {
    return id.isNull() ? QVariant(QMetaType(QMetaType::QString)) : id.toString(QUuid::WithoutBraces);
}
inline QVariant Write(Date when) {
    return qlonglong(when.ticks());
}
inline QVariant Write(int64_t number) {
    return qlonglong(number);
}
inline QVariant Write(const std::vector<QString>& texts) {
    return QString::fromUtf8(ToJson(texts));
}
template <typename Number>
requires std::is_integral_v<Number> || std::is_enum_v<Number> QVariant Write(Number number) {
    return int(number);
}
inline QVariant Write(const std::optional<QUuid>& id) {
    return Write(id.value_or(QUuid()));
}
inline QVariant Write(const std::optional<Date>& when) {
    return when ? Write(*when) : QVariant(QMetaType(QMetaType::LongLong));
}

inline void Read(const QVariant& value, QString& text) {
    text = value.toString();
}
inline void Read(const QVariant& value, QUuid& id) {
    id = value.isNull() ? QUuid() : QUuid::fromString(value.toString());
}
inline void Read(const QVariant& value, Date& when) {
    when = Date(value.toLongLong(), Date::Utc);
}
inline void Read(const QVariant& value, int64_t& number) {
    number = value.toLongLong();
}
inline void Read(const QVariant& value, std::vector<QString>& texts) {
    FromJson(value.toString().toUtf8(), texts);
}
template <typename Number>
requires std::is_integral_v<Number> || std::is_enum_v<Number>
void Read(const QVariant& value, Number& number) {
    number = Number(value.toInt());
}
template <typename Value>
void Read(const QVariant& value, std::optional<Value>& member) {
    member.reset();
    if (!value.isNull()) Read(value, member.emplace());
}

template <typename Value>
Value To(const QVariant& value) {
    Value read;
    Read(value, read);
    return read;
}

}  // namespace columns

template <typename Record>
struct Column {
    const char* name;                        // "account.name" in a joined table
    QVariant (*write)(const Record&);        // none for what is only read
    void (*read)(Record&, const QVariant&);  // none for what only searches look at
    enum { Stays, Changes } kind = Stays;    // after the record was added
};
// COLUMN and JOINED expect the record's type under the name `Record`.
#define COLUMN(name, member, ...)                                                                           \
    {                                                                                                       \
        name, [](const Record& record) { return columns::Write(record.member); },                           \
            [](Record& record, const QVariant& value) { columns::Read(value, record.member); }, __VA_ARGS__ \
    }

#define JOINED(name, member)                                                                              \
    {                                                                                                     \
        name, nullptr, [](Record& record, const QVariant& value) { columns::Read(value, record.member); } \
    }

template <typename Record>
class Table {
  public:
    Table(const QByteArray& name, const QByteArray& joined, std::vector<Column<Record>> columns)
        : columns_(std::move(columns)) {
        QByteArrayList added, read, changed;
        for (const auto& column : columns_) {
            const QByteArray own = column.name;
            if (column.write) added << own;
            if (column.read) read << (own.contains('.') ? own : name + '.' + own);
            if (column.kind == Column<Record>::Changes) changed << own + " = ?";
        }
        insert = "INSERT INTO " + name + " (" + added.join(", ") + ") VALUES (" +
                 QByteArrayList(added.size(), "?").join(", ") + ')';
        select = "SELECT " + read.join(", ") + " FROM " + name + joined + " WHERE ";
        update = "UPDATE " + name + " SET " + changed.join(", ");
    }

    QByteArray insert;  // with valuesOf
    QByteArray select;  // for `read`; a condition follows
    QByteArray update;  // with changesOf; other columns and a condition may follow

    QVariantList valuesOf(const Record& record) const {
        QVariantList values;
        for (const auto& column : columns_) {
            if (column.write) values << column.write(record);
        }
        return values;
    }
    QVariantList changesOf(const Record& record) const {
        QVariantList values;
        for (const auto& column : columns_) {
            if (column.kind == Column<Record>::Changes) values << column.write(record);
        }
        return values;
    }
    template <typename Rows>
    Record read(const Rows& rows) const {
        Record record;
        int at = 0;
        for (const auto& column : columns_) {
            if (column.read) column.read(record, rows.value(at++));
        }
        return record;
    }

  private:
    std::vector<Column<Record>> columns_;
};
