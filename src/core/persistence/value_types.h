// The types of values of which records are made, and how each C++ type that they use is described.
#pragma once

#include "base/date.h"
#include "base/decimal.h"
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
#include <typeinfo>
#include <vector>

class Boxed;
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
        Char,
        Decimal,
        TimeSpan,
        Date,
        Text,
        Word,
        Guid,
        Bytes,
        Enumeration,
        Structure,
        Object,    // a record or list that several places share
        Nullable,  // a value, set or dictionary that may be absent
        List,
        Array,  // a vector too, but stored without the frame of a list
        Set,
        Dictionary,
        Table,
        Any,     // a Boxed
        Scratch  // run-time only: back-links and search marks
    };
    // Containers keep their elements side by side: that is how they are walked.
    struct Items {
        size_t stride;   // from one element to the next
        size_t valueAt;  // in a dictionary: from an entry's key to its value
        size_t (*count)(const void* container);
        const void* (*first)(const void* container);
        void* (*resize)(void* container, size_t size, size_t rows);  // lists; tables take columns and rows
        // The new entry's value; null when the key is there already.
        void* (*add)(void* container, const void* key);
        size_t (*rows)(const void* table);
    };
    // What a shared pointer or an optional holds.
    struct Holder {
        const void* (*get)(const void* holder);  // or null
        void* (*fill)(void* holder);             // with a new empty value
        void (*share)(void* holder, const std::shared_ptr<void>& object);
        void (*clear)(void* holder);
    };

    Kind kind;
    uint32_t size = 0;
    const ValueType* element = nullptr;  // of containers and nullable values; the value of dictionaries
    const ValueType* key = nullptr;      // of dictionaries
    const ValueType* array = nullptr;    // of lists: the same as an array
    const EnumNames* names = nullptr;
    const RecordType& (*record)() = nullptr;  // of structures and objects
    const Items* items = nullptr;
    const Holder* holder = nullptr;
    const std::type_info* cppType = nullptr;
    bool (*same)(const void* a, const void* b) = nullptr;  // of plain values
    void (*assign)(void* to, const void* from) = nullptr;
    std::shared_ptr<void> (*create)() = nullptr;

    QString cppName() const;
    bool isNull(const void* value) const;
    bool isNumber() const { return kind >= Kind::Int8 && kind <= Kind::Double; }
    // Numbers, enumerations and truth values; others read as 0 and stay as they are. Integers take the
    // nearest value in their range, a half going to the even neighbour.
    double number(const void* value) const;
    void setNumber(void* value, double number) const;
    // The same in every language: "-12", "0.25", "True", the name of an enumeration's value.
    QString text(const void* value) const;
    enum DecimalMark { Point, PointOrComma };
    bool setText(void* value, const QString& text, DecimalMark mark = Point) const;
    // Deeply: the records behind pointers are compared by their stored members. Types of records never lead
    // back to themselves, so this ends.
    bool equal(const void* a, const void* b) const;
};

template <typename V>
const ValueType& ValueTypeOf();

// A length of time in ticks of 100 ns.
struct TimeSpan {
    int64_t ticks = 0;
    friend bool operator==(const TimeSpan&, const TimeSpan&) = default;
};

namespace value_types {

using Kind = ValueType::Kind;

template <typename V>
constexpr Kind kPlain = Kind::Scratch;
template <>
inline constexpr auto kPlain<bool> = Kind::Bool;
template <>
inline constexpr auto kPlain<int8_t> = Kind::Int8;
template <>
inline constexpr auto kPlain<uint8_t> = Kind::UInt8;
template <>
inline constexpr auto kPlain<int16_t> = Kind::Int16;
template <>
inline constexpr auto kPlain<uint16_t> = Kind::UInt16;
template <>
inline constexpr auto kPlain<int32_t> = Kind::Int32;
template <>
inline constexpr auto kPlain<uint32_t> = Kind::UInt32;
template <>
inline constexpr auto kPlain<int64_t> = Kind::Int64;
template <>
inline constexpr auto kPlain<uint64_t> = Kind::UInt64;
template <>
inline constexpr auto kPlain<float> = Kind::Float;
template <>
inline constexpr auto kPlain<double> = Kind::Double;
template <>
inline constexpr auto kPlain<char16_t> = Kind::Char;
template <>
inline constexpr auto kPlain<Decimal> = Kind::Decimal;
template <>
inline constexpr auto kPlain<TimeSpan> = Kind::TimeSpan;
template <>
inline constexpr auto kPlain<QString> = Kind::Text;
template <>
inline constexpr auto kPlain<Symbol> = Kind::Word;
template <>
inline constexpr auto kPlain<Date> = Kind::Date;
template <>
inline constexpr auto kPlain<QUuid> = Kind::Guid;
template <>
inline constexpr auto kPlain<QByteArray> = Kind::Bytes;

template <typename V>
struct Describe {  // back-links and other run-time members
    static void fill(ValueType& t) { t.kind = kPlain<V>; }
};
template <>
struct Describe<Boxed> {
    static void fill(ValueType& t) { t.kind = Kind::Any; }
};
template <typename V>
requires std::is_enum_v<V>
struct Describe<V> {
    static void fill(ValueType& t) {
        t.kind = Kind::Enumeration;
        t.element = &ValueTypeOf<std::underlying_type_t<V>>();
        if constexpr (requires { NamesOf(V{}); }) t.names = &NamesOf(V{});
    }
};
template <typename V>
requires requires {
    V::record();
}
struct Describe<V> {
    static void fill(ValueType& t) {
        t.kind = Kind::Structure;
        t.record = &V::record;
    }
};

template <typename V>
struct Describe<std::shared_ptr<V>> {
    static_assert(sizeof(V) > 0, "include the record's header where its pointer is listed or boxed");
    static void fill(ValueType& t) {
        static const ValueType::Holder holder{
            [](const void* h) -> const void* { return static_cast<const std::shared_ptr<V>*>(h)->get(); },
            [](void* h) -> void* {
                auto& pointer = *static_cast<std::shared_ptr<V>*>(h);
                pointer = std::make_shared<V>();
                return pointer.get();
            },
            [](void* h, const std::shared_ptr<void>& object) {
                *static_cast<std::shared_ptr<V>*>(h) = std::static_pointer_cast<V>(object);
            },
            [](void* h) { static_cast<std::shared_ptr<V>*>(h)->reset(); }};
        t.kind = Kind::Object;
        t.holder = &holder;
        if constexpr (requires { V::record(); }) {
            t.record = &V::record;
        } else {
            t.element = &ValueTypeOf<V>();  // a list that several records share
        }
    }
};
template <typename V>
struct Describe<std::optional<V>> {
    static void fill(ValueType& t) {
        static const ValueType::Holder holder{
            [](const void* h) -> const void* {
                const auto& value = *static_cast<const std::optional<V>*>(h);
                return value ? &*value : nullptr;
            },
            [](void* h) -> void* { return &static_cast<std::optional<V>*>(h)->emplace(); }, nullptr,
            [](void* h) { static_cast<std::optional<V>*>(h)->reset(); }};
        t.kind = Kind::Nullable;
        t.holder = &holder;
        t.element = &ValueTypeOf<V>();
    }
};

template <typename V>
constexpr bool kIsVector = false;
template <typename E>
constexpr bool kIsVector<std::vector<E>> = true;

template <typename V>
const ValueType& ArrayTypeOf();
template <typename V>
struct Describe<std::vector<V>> {
    static_assert(!std::is_same_v<V, bool>, "its elements don't lie side by side");
    static void fill(ValueType& t) {
        using List = std::vector<V>;
        static const ValueType::Items items{
            sizeof(V),
            0,
            [](const void* c) { return static_cast<const List*>(c)->size(); },
            [](const void* c) -> const void* { return static_cast<const List*>(c)->data(); },
            [](void* c, size_t size, size_t) -> void* {
                static_cast<List*>(c)->resize(size);
                return static_cast<List*>(c)->data();
            },
            nullptr,
            nullptr};
        t.kind = std::is_same_v<V, Boxed> ? Kind::Array : Kind::List;
        t.items = &items;
        // What lies inside a list is an array when it is itself a vector.
        if constexpr (kIsVector<V>) {
            t.element = &ArrayTypeOf<V>();
        } else {
            t.element = &ValueTypeOf<V>();
        }
    }
};

// The entries of ordered maps and sets: pairs in a vector.
template <typename Container, typename K, typename V>
const ValueType::Items& EntriesOf() {
    using Entry = std::pair<K, V>;
    static const Entry sample{};
    static constexpr bool kIsSet = std::is_same_v<Container, OrderedSet<K>>;
    static const ValueType::Items items{
        sizeof(Entry),
        kIsSet
            ? 0
            : size_t(reinterpret_cast<const char*>(&sample.second) - reinterpret_cast<const char*>(&sample)),
        [](const void* c) { return static_cast<const Container*>(c)->size(); },
        [](const void* c) -> const void* {
            const auto& container = *static_cast<const Container*>(c);
            return container.empty() ? nullptr : &*container.begin();
        },
        nullptr,
        [](void* c, const void* k) -> void* {
            auto& container = *static_cast<Container*>(c);
            const K& key = *static_cast<const K*>(k);
            if constexpr (kIsSet) {
                return container.insert(key) ? c : nullptr;
            } else {
                return container.insert(key, V()) ? container.find(key) : nullptr;
            }
        },
        nullptr};
    return items;
}
template <typename K>
struct Describe<OrderedSet<K>> {
    static void fill(ValueType& t) {
        t.kind = Kind::Set;
        t.items = &EntriesOf<OrderedSet<K>, K, char>();
        t.element = &ValueTypeOf<K>();
    }
};
template <typename K, typename V>
struct Describe<OrderedMap<K, V>> {
    static void fill(ValueType& t) {
        t.kind = Kind::Dictionary;
        t.items = &EntriesOf<OrderedMap<K, V>, K, V>();
        t.key = &ValueTypeOf<K>();
        t.element = &ValueTypeOf<V>();
    }
};
template <typename V>
struct Describe<Grid<V>> {
    static void fill(ValueType& t) {
        using Table = Grid<V>;
        static const ValueType::Items items{
            sizeof(V),
            0,
            [](const void* c) { return static_cast<const Table*>(c)->size(); },
            [](const void* c) -> const void* {
                const auto& table = *static_cast<const Table*>(c);
                return table.empty() ? nullptr : &*table.begin();
            },
            [](void* c, size_t columns, size_t rows) -> void* {
                auto& table = *static_cast<Table*>(c);
                table = Table(int(columns), int(rows));
                return table.empty() ? nullptr : &*table.begin();
            },
            nullptr,
            [](const void* c) { return size_t(static_cast<const Table*>(c)->rows()); }};
        t.kind = Kind::Table;
        t.items = &items;
        t.element = &ValueTypeOf<V>();
    }
};

template <typename V>
ValueType Make() {
    ValueType t{};
    t.size = sizeof(V);
    t.cppType = &typeid(V);
    Describe<V>::fill(t);
    if constexpr (kPlain<V> != Kind::Scratch || std::is_enum_v<V>) {
        t.same = [](const void* a, const void* b) {
            return *static_cast<const V*>(a) == *static_cast<const V*>(b);
        };
    }
    t.assign = [](void* to, const void* from) { *static_cast<V*>(to) = *static_cast<const V*>(from); };
    t.create = []() -> std::shared_ptr<void> { return std::make_shared<V>(); };
    return t;
}
template <typename V>
const ValueType& ArrayTypeOf() {
    static const ValueType type = [] {
        ValueType t = Make<V>();
        t.kind = Kind::Array;
        return t;
    }();
    return type;
}

}  // namespace value_types

template <typename V>
const ValueType& ValueTypeOf() {
    static const ValueType type = [] {
        ValueType t = value_types::Make<V>();
        if constexpr (value_types::kIsVector<V>) t.array = &value_types::ArrayTypeOf<V>();
        return t;
    }();
    return type;
}
