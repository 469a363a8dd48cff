// How each C++ type that records use is described; included by record.h.
#pragma once

namespace value_types {

template <typename V>
struct Describe {  // back-links and other run-time members
    static void fill(ValueType& t) { t.kind = ValueType::Kind::Scratch; }
};

template <typename V>
constexpr ValueType::Kind kPlain = ValueType::Kind::Scratch;
template <>
inline constexpr auto kPlain<bool> = ValueType::Kind::Bool;
template <>
inline constexpr auto kPlain<int8_t> = ValueType::Kind::Int8;
template <>
inline constexpr auto kPlain<uint8_t> = ValueType::Kind::UInt8;
template <>
inline constexpr auto kPlain<int16_t> = ValueType::Kind::Int16;
template <>
inline constexpr auto kPlain<uint16_t> = ValueType::Kind::UInt16;
template <>
inline constexpr auto kPlain<int32_t> = ValueType::Kind::Int32;
template <>
inline constexpr auto kPlain<uint32_t> = ValueType::Kind::UInt32;
template <>
inline constexpr auto kPlain<int64_t> = ValueType::Kind::Int64;
template <>
inline constexpr auto kPlain<uint64_t> = ValueType::Kind::UInt64;
template <>
inline constexpr auto kPlain<float> = ValueType::Kind::Float;
template <>
inline constexpr auto kPlain<double> = ValueType::Kind::Double;
template <>
inline constexpr auto kPlain<QString> = ValueType::Kind::Text;
template <>
inline constexpr auto kPlain<Symbol> = ValueType::Kind::Word;
template <>
inline constexpr auto kPlain<Date> = ValueType::Kind::Date;
template <>
inline constexpr auto kPlain<QUuid> = ValueType::Kind::Guid;
template <>
inline constexpr auto kPlain<QByteArray> = ValueType::Kind::Bytes;

template <typename V>
requires(kPlain<V> != ValueType::Kind::Scratch) struct Describe<V> {
    static void fill(ValueType& t) { t.kind = kPlain<V>; }
};
template <typename V>
requires std::is_enum_v<V>
struct Describe<V> {
    static void fill(ValueType& t) {
        t.kind = ValueType::Kind::Enumeration;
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
        t.kind = ValueType::Kind::Structure;
        t.record = &V::record;
    }
};
template <typename V>
struct Describe<std::shared_ptr<V>> {
    static void fill(ValueType& t) {
        t.kind = ValueType::Kind::Object;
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
        t.kind = ValueType::Kind::Nullable;
        t.element = &ValueTypeOf<V>();
    }
};
template <typename V>
struct Describe<std::vector<V>> {
    static void fill(ValueType& t) {
        t.kind = ValueType::Kind::List;
        t.element = &ValueTypeOf<V>();
    }
};
template <typename K>
struct Describe<OrderedSet<K>> {
    static void fill(ValueType& t) {
        t.kind = ValueType::Kind::Set;
        t.element = &ValueTypeOf<K>();
    }
};
template <typename K, typename V>
struct Describe<OrderedMap<K, V>> {
    static void fill(ValueType& t) {
        t.kind = ValueType::Kind::Dictionary;
        t.key = &ValueTypeOf<K>();
        t.element = &ValueTypeOf<V>();
    }
};
template <typename V>
struct Describe<Grid<V>> {
    static void fill(ValueType& t) {
        t.kind = ValueType::Kind::Table;
        t.element = &ValueTypeOf<V>();
    }
};

}  // namespace value_types

template <typename V>
const ValueType& ValueTypeOf() {
    static const ValueType type = [] {
        ValueType t{};
        value_types::Describe<V>::fill(t);
        if constexpr (value_types::kPlain<V> != ValueType::Kind::Scratch || std::is_enum_v<V>) {
            t.equal = [](const void* a, const void* b) {
                return *static_cast<const V*>(a) == *static_cast<const V*>(b);
            };
        }
        t.assign = [](void* to, const void* from) { *static_cast<V*>(to) = *static_cast<const V*>(from); };
        return t;
    }();
    return type;
}
