// Records of one type as a table: a column for each of the named members, some of which tell the records
// apart.
//
//     QStringList errors;
//     const auto patches = CSVTables::Units().Parse(text, "Units.csv", errors);
//     const CSVIndex index(CSVTables::Units(), units);
//     for (const auto& patch : patches) {
//         for (Unit* unit : index.Targets(patch)) patch.ApplyTo(*unit);
//     }
#pragma once

#include "core/persistence/boxed.h"

#include <QHash>
#include <QStringList>

#include <functional>
#include <memory>
#include <vector>

class CSVColumns;

// One row of a table, whatever its records are.
class CSVRow {
  public:
    CSVRow(const CSVColumns& table, QStringList keyValues, QString source)
        : KeyValues(std::move(keyValues)), Source(std::move(source)), table_(&table) {}
    QString DisplayName() const { return KeyValues.join(' '); }
    void AddValue(const Member& member, Boxed value) { Values.emplace_back(&member, std::move(value)); }

    QStringList KeyValues;
    QString Source;                                       // where it was read
    std::vector<std::pair<const Member*, Boxed>> Values;  // of the cells that hold something

  protected:
    bool IsFor(const void* item) const;
    void WriteKeys(void* item) const;
    void WriteValues(void* item) const;

    const CSVColumns* table_;
};

class CSVColumns {
  public:
    CSVColumns(const RecordType& type, const char* fileName, const QStringList& keyColumns,
               const QStringList& columns);

    const QString FileName;
    const std::vector<const Member*>& Columns() const { return columns_; }
    const std::vector<const Member*>& KeyColumns() const { return keyColumns_; }

    const Member* FindColumn(const QString& header) const;  // in any letter case; or none
    // How many of the columns the headers name; 0 when a key is missing.
    int32_t CountMatchingColumns(const QStringList& headers) const;
    QStringList KeysOf(const void* item) const;

  protected:
    QString Write(std::vector<const void*> items) const;
    std::vector<CSVRow> Read(const QString& text, const QString& sourceName, QStringList& errors) const;

  private:
    std::vector<const Member*> columns_;
    std::vector<const Member*> keyColumns_;
    QHash<QString, const Member*> byHeader_;
};

template <typename T>
class CSVTable;

// One row: its values for a record that exists, or is to be made.
template <typename T>
class CSVPatch : public CSVRow {
  public:
    explicit CSVPatch(CSVRow row) : CSVRow(std::move(row)) {}
    bool Targets(const T& item) const { return IsFor(&item); }
    void ApplyKeysTo(T& item) const { WriteKeys(&item); }
    void ApplyTo(T& item) const {
        WriteValues(&item);
        const auto& table = static_cast<const CSVTable<T>&>(*table_);
        if (table.onApplied) table.onApplied(item);
    }
};

template <typename T>
class CSVTable : public CSVColumns {
  public:
    using Action = std::function<void(T&)>;

    CSVTable(const char* fileName, const QStringList& keyColumns, const QStringList& columns,
             Action onApplied = {}, Action onCreated = {})
        : CSVColumns(T::record(), fileName, keyColumns, columns),
          onApplied(std::move(onApplied)),
          onCreated(std::move(onCreated)) {}
    CSVTable(const CSVTable&) = delete;  // rows point at it
    CSVTable& operator=(const CSVTable&) = delete;

    // Sorted by key, with an empty line where the first key changes.
    QString Export(const std::vector<std::shared_ptr<T>>& items) const {
        std::vector<const void*> all;
        for (const std::shared_ptr<T>& item : items) all.push_back(item.get());
        return Write(std::move(all));
    }
    // Rows and cells that can't be read are left out and reported in the errors, in English.
    std::vector<CSVPatch<T>> Parse(const QString& text, const QString& sourceName,
                                   QStringList& errors) const {
        std::vector<CSVPatch<T>> patches;
        for (CSVRow& row : Read(text, sourceName, errors)) patches.emplace_back(std::move(row));
        return patches;
    }
    std::shared_ptr<T> CreateItem(const CSVPatch<T>& patch) const {
        auto item = std::make_shared<T>();
        patch.ApplyKeysTo(*item);
        patch.ApplyTo(*item);
        if (onCreated) onCreated(*item);
        return item;
    }

    const Action onApplied;  // on every record that a row has changed
    const Action onCreated;  // on every record made from a row
};

// Finds the records that rows are for. It doesn't notice changes of their keys.
template <typename T>
class CSVIndex {
  public:
    CSVIndex(const CSVTable<T>& table, const std::vector<std::shared_ptr<T>>& items) {
        for (const std::shared_ptr<T>& item : items) add(table, *item);
    }
    void add(const CSVTable<T>& table, T& item) { items_[table.KeysOf(&item)].push_back(&item); }
    std::vector<T*> Targets(const CSVPatch<T>& patch) const { return items_.value(patch.KeyValues); }

  private:
    QHash<QStringList, std::vector<T*>> items_;
};
