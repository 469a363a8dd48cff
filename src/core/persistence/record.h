// What a record is made of. Each stored class lists its members once, in its .cpp; saves, CSV tables, unit
// patches, comparison and copying all read that list.
#pragma once

#include "base/date.h"
#include "base/enum_names.h"
#include "base/grid.h"
#include "base/ordered.h"
#include "base/symbol.h"

#include <QByteArray>
#include <QString>
#include <QUuid>

#include <cstdint>
#include <memory>
#include <optional>
#include <type_traits>
#include <vector>

class RecordType;

// What can be done with a value of one C++ type when only its place is known.
struct ValueType {
    enum class Kind : uint8_t {
        Bool,
        Int8,
        UInt8,
        Int16,
        UInt16,
        Int32,
        UInt32,
        Int64,
        UInt64,
        Float,
        Double,
        Text,
        Word,
        Date,
        Guid,
        Bytes,
        Enumeration,
        Structure,
        Object,
        Nullable,
        List,
        Set,
        Dictionary,
        Table,
        Scratch  // run-time only: back-links and search marks
    };
    Kind kind;
    const ValueType* element = nullptr;  // of lists, sets, tables, nullable values; the value of dictionaries
    const ValueType* key = nullptr;      // of dictionaries
    const EnumNames* names = nullptr;
    const RecordType& (*record)() = nullptr;  // of structures and objects
    bool (*equal)(const void* a, const void* b) = nullptr;
    void (*assign)(void* to, const void* from) = nullptr;
};

template <typename V>
const ValueType& ValueTypeOf();

struct Member {
    const char* name;  // as rules and CSV columns know it
    enum class Storage : uint8_t {
        Property,
        Field,
        Unstored
    } storage;  // a property "X" is stored as "<X>k__BackingField"
    const ValueType* type;
    std::ptrdiff_t offset;

    void* in(void* record) const { return static_cast<char*>(record) + offset; }
    const void* in(const void* record) const { return static_cast<const char*>(record) + offset; }
};

class RecordType {
  public:
    enum Kind : uint8_t { Class, Structure };  // a structure is stored inside its owner

    template <typename R>
    static RecordType of(const char* storedName, Kind kind, std::vector<Member> members) {
        return RecordType(storedName, kind, std::move(members),
                          []() -> std::shared_ptr<void> { return std::make_shared<R>(); });
    }

    const char* storedName() const { return storedName_; }
    Kind kind() const { return kind_; }
    const std::vector<Member>& members() const {
        return members_;
    }                                               // in stored order, run-time ones between them
    const Member* find(const QString& name) const;  // exact, case-sensitive
    std::shared_ptr<void> create() const { return create_(); }

  private:
    RecordType(const char* storedName, Kind kind, std::vector<Member> members,
               std::shared_ptr<void> (*create)());

    const char* storedName_;
    Kind kind_;
    std::vector<Member> members_;
    QHash<QString, int> byName_;
    std::shared_ptr<void> (*create_)();
};

// Rows of a record's member list: Property("MaxHP", &Unit::MaxHP).
template <typename R, typename V>
Member MemberRow(const char* name, Member::Storage storage, V R::*place) {
    alignas(R) static char room[sizeof(R)];
    const auto* record = reinterpret_cast<const R*>(room);
    const auto offset = reinterpret_cast<const char*>(&(record->*place)) - room;
    return {name, storage, &ValueTypeOf<V>(), offset};
}
template <typename R, typename V>
Member Property(const char* name, V R::*place) {
    return MemberRow(name, Member::Storage::Property, place);
}
template <typename R, typename V>
Member Field(const char* name, V R::*place) {
    return MemberRow(name, Member::Storage::Field, place);
}
template <typename R, typename V>
Member Unstored(const char* name, V R::*place) {
    return MemberRow(name, Member::Storage::Unstored, place);
}

#include "core/persistence/value_types.h"
