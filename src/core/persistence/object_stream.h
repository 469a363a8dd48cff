// The words of the object stream, the binary format that [MS-NRBF] publishes. Numbers are little-endian.
#pragma once

#include "core/persistence/record.h"

#include <cstdint>

namespace object_stream {

enum class RecordKind : uint8_t {
    Header = 0,
    ClassWithId = 1,  // of a class whose members an earlier record listed
    SystemClass = 4,  // of the core library
    Class = 5,
    String = 6,
    Array = 7,
    TypedPrimitive = 8,
    Reference = 9,
    Null = 10,
    End = 11,
    Library = 12,
    Nulls256 = 13,
    Nulls = 14,
    PrimitiveArray = 15,
    ObjectArray = 16,
    StringArray = 17
};

enum class TypeKind : uint8_t {
    Primitive = 0,
    String = 1,
    Object = 2,
    SystemClass = 3,
    Class = 4,
    ObjectArray = 5,
    StringArray = 6,
    PrimitiveArray = 7
};

enum class ArrayKind : uint8_t { Single = 0, Jagged = 1, Rectangular = 2 };

struct Primitive {
    uint8_t code;
    ValueType::Kind kind;
    uint8_t size;  // in the stream; 0 when it varies
    const char* name;
    const ValueType& (*type)();
};
const Primitive* PrimitiveOf(ValueType::Kind kind);  // null for kinds that are no primitives
const Primitive* PrimitiveOf(uint8_t code);
const std::vector<Primitive>& Primitives();

// The member that holds the value of a date, a time span or another primitive that is stored as an object of
// its own.
constexpr const char* kDateMember = "dateData";
constexpr const char* kTicksMember = "_ticks";
constexpr const char* kPrimitiveMember = "m_value";

constexpr const char* kEnumMember = "value__";

// One stream being read or written. A property bag can hold streams whose objects hold bags again: those
// share the limits of the outermost.
class StreamScope {
  public:
    // The largest game takes some tenth of that memory. Throws StoredDataError when bags lie in each other
    // without end.
    explicit StreamScope(size_t memory = size_t(512) << 20);
    ~StreamScope();
    StreamScope(const StreamScope&) = delete;
    StreamScope& operator=(const StreamScope&) = delete;

    // Takes from the memory that reading may use.
    void charge(size_t bytes);

  private:
    struct Limits;
    Limits& limits_;
};

}  // namespace object_stream
