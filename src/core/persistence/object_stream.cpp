/*
 * Describes the primitives of the stream and bounds nested streams. One static table ties each
 * primitive's code to its kind, stream size and name. Both lookups return pointers into it, which
 * stay valid because the vector never changes. StreamScope counts open scopes per thread, and
 * nested scopes draw on the one memory budget that the outermost sets.
 */
#include "core/persistence/object_stream.h"

#include "core/persistence/boxed.h"

namespace object_stream {
using Kind = ValueType::Kind;

const std::vector<Primitive>& Primitives() {
    static const std::vector<Primitive> primitives{
        {1, Kind::Bool, 1, "System.Boolean", &ValueTypeOf<bool>},
        {2, Kind::UInt8, 1, "System.Byte", &ValueTypeOf<uint8_t>},
        {3, Kind::Char, 0, "System.Char", &ValueTypeOf<char16_t>},
        {5, Kind::Decimal, 0, "System.Decimal", &ValueTypeOf<Decimal>},
        {6, Kind::Double, 8, "System.Double", &ValueTypeOf<double>},
        {7, Kind::Int16, 2, "System.Int16", &ValueTypeOf<int16_t>},
        {8, Kind::Int32, 4, "System.Int32", &ValueTypeOf<int32_t>},
        {9, Kind::Int64, 8, "System.Int64", &ValueTypeOf<int64_t>},
        {10, Kind::Int8, 1, "System.SByte", &ValueTypeOf<int8_t>},
        {11, Kind::Float, 4, "System.Single", &ValueTypeOf<float>},
        {12, Kind::TimeSpan, 8, "System.TimeSpan", &ValueTypeOf<TimeSpan>},
        {13, Kind::Date, 8, "System.DateTime", &ValueTypeOf<Date>},
        {14, Kind::UInt16, 2, "System.UInt16", &ValueTypeOf<uint16_t>},
        {15, Kind::UInt32, 4, "System.UInt32", &ValueTypeOf<uint32_t>},
        {16, Kind::UInt64, 8, "System.UInt64", &ValueTypeOf<uint64_t>},
    };
    return primitives;
}

const Primitive* PrimitiveOf(ValueType::Kind kind) {
    static const auto byKind = [] {
        // Scratch has to be the highest kind, as it sizes the table and the index is not checked.
        // Kinds without a primitive keep a null entry.
        std::array<const Primitive*, size_t(Kind::Scratch) + 1> table{};
        for (const Primitive& primitive : Primitives()) table[size_t(primitive.kind)] = &primitive;
        return table;
    }();
    return byKind[size_t(kind)];
}

const Primitive* PrimitiveOf(uint8_t code) {
    const auto& all = Primitives();
    const auto found = std::find_if(all.begin(), all.end(),
                                    [code](const Primitive& primitive) { return primitive.code == code; });
    return found == all.end() ? nullptr : &*found;
}

struct StreamScope::Limits {
    int depth = 0;
    size_t memory = 0;

    static Limits& ofThread() {
        thread_local Limits limits;
        return limits;
    }
};

StreamScope::StreamScope(size_t memory) : limits_(Limits::ofThread()) {
    constexpr int kMostDepth = 8;
    // Checked before the count goes up, because a throwing constructor runs no destructor to take
    // it back. Eight scopes may be open on a thread; the ninth throws. An inner scope's own
    // `memory` has no effect.
    if (limits_.depth == kMostDepth) throw StoredDataError("The data holds itself.");
    if (limits_.depth++ == 0) limits_.memory = memory;
}

StreamScope::~StreamScope() {
    --limits_.depth;
}

void StreamScope::charge(size_t bytes) {
    // Compared before subtracting, as the unsigned budget would wrap round. A refused charge
    // leaves it unchanged.
    if (bytes > limits_.memory) throw StoredDataError("The data would take too much memory.");
    limits_.memory -= bytes;
}

}  // namespace object_stream
