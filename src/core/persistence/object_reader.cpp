// Reads object graphs. Every record is made empty when something first refers to it and filled in its turn,
// so that cycles and long chains need no care.
#include "base/deflate.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/object_index.h"
#include "core/persistence/sent_object.h"

namespace {

using namespace object_stream;
using Kind = ValueType::Kind;
constexpr uint32_t kNone = ObjectIndex::kNone;

// Charged besides the bytes of a value, for the memory and time that it takes.
constexpr size_t kElementCost = 16;
constexpr size_t kEntryCost = 96;  // in a set or dictionary, with its place in the index
constexpr size_t kWordCost = 256;  // words are kept for the life of the program

// Marked as not returning because callers go on as if the value were good, for instance by using
// an optional right after testing it.
[[noreturn]] void RefuseValue() {
    throw StoredDataError("A value of the object stream doesn't fit its place.");
}

// Turns the indexed stream into values of the game's types. The place that wants a value decides
// its type; the stream must match it or is refused. Methods with a cursor read a value where it
// stands, those with a number read a record from the index. Shared records are made at once and
// queued, and read() fills them until the queue is empty. Memory and repeated reading are charged
// to the scope as they occur.
class Reader {
  public:
    // The vectors get their final size here. Other methods hold references into them while they
    // read nested values, so they must not grow later.
    Reader(const QByteArray& bytes, StreamScope& scope) : index_(bytes, scope), scope_(scope) {
        shared_.resize(index_.size());
        texts_.resize(index_.size());
        plans_.resize(index_.layoutCount());
    }
    Boxed read();
    bool hasMore() const { return index_.hasMore(); }

  private:
    // Each form is made when first asked for. The flags are needed because an empty text is a
    // valid result too.
    struct Text {
        QString text;
        Symbol word;
        bool hasText = false;
        bool hasWord = false;
    };
    // The type under which the object was first read; later places must ask for the same one.
    struct Shared {
        const ValueType* type = nullptr;
        std::shared_ptr<void> object;
    };
    struct Plan {
        const RecordType* type = nullptr;
        std::vector<const Member*> members;
    };
    // The record is a bare pointer; the entry in shared_ owns it and keeps it alive until it is
    // filled.
    struct Unfilled {
        uint32_t object;
        const ValueType* type;
        void* record;
    };
    struct Part {  // a member of a class that isn't one of the game's
        Cursor at;
        const ClassLayout::Member* member = nullptr;
    };

    // Values where they stand; the cursor moves on.
    void readMember(Cursor& at, const ClassLayout::Member& member, const ValueType& type, void* to);
    void readValue(Cursor& at, const ValueType& type, void* to);
    void readStructure(Cursor& at, const ValueType& type, void* to);
    void readRecord(Cursor& at, const ValueType& type, void* to);
    void readEnumeration(Cursor& at, const ValueType& type, void* to);
    void readGuid(Cursor& at, QUuid& to);
    uint32_t readReference(Cursor& at);  // the number of a record; kNone for null

    // Values by the number of their record.
    void readObject(uint32_t object, const ValueType& type, void* to);
    void readText(uint32_t object, const ValueType& type, void* to);
    void readShared(uint32_t object, const ValueType& type, void* to);
    void readBytes(uint32_t object, QByteArray& to);
    void readList(uint32_t object, const ValueType& type, void* to);
    void readArray(uint32_t object, const ValueType& type, void* to, size_t count);
    void readTable(uint32_t object, const ValueType& type, void* to);
    void readSet(uint32_t object, const ValueType& type, void* to);
    void readDictionary(uint32_t object, const ValueType& type, void* to);
    void readEntry(Cursor& at, const ValueType& dictionary, const StoredClass& entryClass, void* to);
    void readLonePrimitive(uint32_t object, const ValueType& type, void* to);
    void readAny(uint32_t object, Boxed& to);

    // Calls `next` after each element; it gives the place of the following one.
    template <typename Next>
    void readElements(Cursor at, const ArrayHead& head, const ValueType& element, void* to, size_t count,
                      Next next);
    ArrayHead arrayHead(Cursor& at) const;
    const ValueType& typeOf(uint32_t object) const;

    template <size_t N>
    std::array<Part, N> parts(Cursor& at, const StoredClass& storedClass,
                              const std::array<const char*, N>& names);
    template <typename N>
    N numberOf(const Part& part);
    uint32_t referenceOf(const Part& part);
    const std::vector<const Member*>& planOf(uint32_t layout, const ValueType& type);

    ObjectIndex index_;
    StreamScope& scope_;
    std::vector<Shared> shared_;  // these three by the number of the object or layout
    std::vector<Text> texts_;
    std::vector<Plan> plans_;
    std::vector<Unfilled> unfilled_;
    int depth_ = 0;
};

// Whether such values are stored where they stand, not as records of their own.
bool IsInsideOwner(const ValueType& type) {
    // A nullable goes by what it holds: one of a structure is stored in place, one of a number
    // isn't a class record at all.
    return type.kind == Kind::Structure || type.kind == Kind::Enumeration || type.kind == Kind::Guid ||
           (type.kind == Kind::Nullable && IsInsideOwner(*type.element));
}

// Null is refused for plain numbers and structures, which can't express it. Lists and tables are
// left untouched.
void SetNull(const ValueType& type, void* to) {
    switch (type.kind) {
        case Kind::Text:
            *static_cast<QString*>(to) = QString();
            return;
        case Kind::Word:
            *static_cast<Symbol*>(to) = Symbol();
            return;
        case Kind::Bytes:
            *static_cast<QByteArray*>(to) = QByteArray();
            return;
        case Kind::Any:
            *static_cast<Boxed*>(to) = Boxed();
            return;
        case Kind::Object:
        case Kind::Nullable:
            return type.holder->clear(to);
        default:
            if (!type.items) RefuseValue();  // new lists and tables are empty as they are
    }
}

void ReadPrimitive(Cursor& at, const Primitive& primitive, const ValueType& type, void* to);

// Reads a number into a place that may be empty or takes any value.
void ReadIntoHolder(Cursor& at, const Primitive& primitive, const ValueType& type, void* to) {
    // Goes back to ReadPrimitive with the inner type. If that is of another kind than the number,
    // the second call ends here again and refuses it.
    if (type.kind == Kind::Nullable) {
        ReadPrimitive(at, primitive, *type.element, type.holder->fill(to));
    } else if (type.kind == Kind::Any) {
        const auto value = primitive.type().create();
        ReadPrimitive(at, primitive, primitive.type(), value.get());
        *static_cast<Boxed*>(to) = Boxed(primitive.type(), value);
    } else {
        RefuseValue();
    }
}

void ReadPrimitive(Cursor& at, const Primitive& primitive, const ValueType& type, void* to) {
    // Kinds must match exactly and numbers aren't widened: an Int32 of the stream is refused for
    // an Int64 place.
    if (primitive.kind != type.kind) return ReadIntoHolder(at, primitive, type, to);
    switch (primitive.kind) {
        case Kind::Bool:
            *static_cast<bool*>(to) = at.get<uint8_t>() != 0;
            return;
        case Kind::Date:
            *static_cast<Date*>(to) = Date::fromBinary(at.get<uint64_t>());
            return;
        case Kind::Char:
            *static_cast<char16_t*>(to) = at.getChar();
            return;
        case Kind::Decimal: {
            // Decimals come as text here, unlike the four words in property bags, so the text may
            // fail to parse.
            const auto decimal = Decimal::fromText(QString::fromUtf8(at.getText()));
            if (!decimal) RefuseValue();
            *static_cast<Decimal*>(to) = *decimal;
            return;
        }
        default:
            std::memcpy(to, at.take(primitive.size), primitive.size);
    }
}

// Starts with the root and then works off the queue in place of recursion. In a chain of 100,000
// records each one queues the next and returns, so the call stack stays flat.
Boxed Reader::read() {
    Boxed root;
    readAny(index_.root(), root);
    while (!unfilled_.empty()) {
        // Copied before it is removed, because readRecord may add to the vector and move its
        // elements.
        const Unfilled next = unfilled_.back();
        unfilled_.pop_back();
        Cursor at = index_.at(next.object);
        readRecord(at, *next.type, next.record);
    }
    return root;
}

// Members with a primitive type have their bytes in the stream directly, with no record kind
// before them; reading a kind there would take part of the number.
void Reader::readMember(Cursor& at, const ClassLayout::Member& member, const ValueType& type, void* to) {
    member.primitive ? ReadPrimitive(at, *member.primitive, type, to) : readValue(at, type, to);
}

void Reader::readValue(Cursor& at, const ValueType& type, void* to) {
    switch (at.next()) {
        case RecordKind::TypedPrimitive: {
            at.take(1);
            const Primitive& primitive = at.getPrimitive();
            return ReadPrimitive(at, primitive, type, to);
        }
        case RecordKind::ClassWithId:
        case RecordKind::SystemClass:
        case RecordKind::Class:
            // Structures have no entry of their own in the index when they lie inside an owner, so
            // they must be read right here and not by number.
            if (IsInsideOwner(type)) return readStructure(at, type, to);
            break;
        default:
            break;
    }
    const uint32_t object = readReference(at);
    object == kNone ? SetNull(type, to) : readObject(object, type, to);
}

// Reads a record that is stored inside its owner.
void Reader::readStructure(Cursor& at, const ValueType& type, void* to) {
    switch (type.kind) {
        case Kind::Structure:
            return readRecord(at, type, to);
        case Kind::Enumeration:
            return readEnumeration(at, type, to);
        case Kind::Guid:
            return readGuid(at, *static_cast<QUuid*>(to));
        case Kind::Nullable:
            // The holder is filled first and gives the place of the inner value, which is then
            // read like any other structure.
            return readStructure(at, *type.element, type.holder->fill(to));
        default:
            RefuseValue();  // all other kinds are records of their own
    }
}

// Whether the stream refers to a record or holds it right here, the caller gets its number and
// reads it through the index. The cursor ends behind the value either way.
uint32_t Reader::readReference(Cursor& at) {
    switch (at.next()) {
        case RecordKind::Null:
            at.take(1);
            return kNone;
        case RecordKind::Reference:
            at.take(1);
            return index_.find(at.get<int32_t>());
        default: {  // the record itself
            // A copy looks at the number behind the kind byte, while the cursor itself stays at
            // the start, where skipRecord needs it.
            Cursor inside = at;
            inside.take(1);
            const uint32_t object = index_.find(inside.get<int32_t>());
            if (object == kNone) RefuseValue();
            const size_t left = at.left();
            index_.skipRecord(at);
            // A record inside another is read over once for each object that holds it.
            scope_.charge(left - at.left());
            return object;
        }
    }
}

void Reader::readObject(uint32_t object, const ValueType& type, void* to) {
    switch (type.kind) {
        case Kind::Text:
        case Kind::Word:
            return readText(object, type, to);
        case Kind::Object:
            return readShared(object, type, to);
        case Kind::Bytes:
            return readBytes(object, *static_cast<QByteArray*>(to));
        case Kind::List:
            return readList(object, type, to);
        case Kind::Array:
            // The largest size_t means no limit: readArray takes the smaller of this and the
            // length of the array.
            return readArray(object, type, to, ~size_t(0));
        case Kind::Table:
            return readTable(object, type, to);
        case Kind::Set:
            return readSet(object, type, to);
        case Kind::Dictionary:
            return readDictionary(object, type, to);
        case Kind::Any:
            return readAny(object, *static_cast<Boxed*>(to));
        case Kind::Nullable:
            // A nullable container is read by number like the container itself; other nullables
            // fall through and must hold a structure, an enumeration or a Guid.
            if (type.element->items) return readObject(object, *type.element, type.holder->fill(to));
            [[fallthrough]];
        case Kind::Structure:
        case Kind::Enumeration:
        case Kind::Guid: {
            Cursor at = index_.at(object);
            const size_t left = at.left();
            readStructure(at, type, to);
            return scope_.charge(kElementCost + left - at.left());  // many objects may refer to this one
        }
        default:
            return readLonePrimitive(object, type, to);
    }
}

// Decodes a text once and hands out copies to all places that refer to it. The word is made
// separately, as it costs more and many texts are never wanted as one.
void Reader::readText(uint32_t object, const ValueType& type, void* to) {
    Text& text = texts_[object];
    if (!text.hasText) {
        Cursor at = index_.at(object);
        if (at.get<RecordKind>() != RecordKind::String) RefuseValue();
        at.get<int32_t>();
        const QByteArray utf8 = at.getText();
        // UTF-16 needs at most one unit of two bytes for each byte of UTF-8, so this covers the
        // decoded text.
        scope_.charge(kElementCost + size_t(utf8.size()) * 2);
        text.text = utf8.isEmpty() ? QStringLiteral("") : QString::fromUtf8(utf8);
        text.hasText = true;
    }
    if (type.kind == Kind::Text) {
        // Many objects may refer to the text, and writing reads it for each.
        scope_.charge(size_t(text.text.size()) * 2);
        *static_cast<QString*>(to) = text.text;
        return;
    }
    if (!text.hasWord) {
        scope_.charge(kWordCost + size_t(text.text.size()) * 4);
        text.word = Symbol(text.text);
        text.hasWord = true;
    }
    *static_cast<Symbol*>(to) = text.word;
}

// Reads a record or list that several places may hold: they all get the same object.
void Reader::readShared(uint32_t object, const ValueType& type, void* to) {
    // Take A that refers to B and B that refers back to A. A is made and queued; filling it makes
    // and queues B; filling B finds A's type set and shares the same object, finished or not.
    Shared& shared = shared_[object];
    if (!shared.type) {
        shared.type = &type;
        if (type.record) {
            scope_.charge(type.record().size());
            shared.object = type.record().create();
            unfilled_.push_back({object, &type, shared.object.get()});
        } else {
            // Lists aren't queued but read at once. The object is stored before its elements are
            // read, so that an element referring back to the list finds it.
            shared.object = type.element->create();
            readObject(object, *type.element, shared.object.get());
        }
    }
    // share() gets an untyped pointer, so a second place that wants another type has to be refused
    // here.
    if (shared.type != &type) RefuseValue();
    type.holder->share(to, shared.object);
}

// The game's members in the order of the stream's, null for those that the class no longer has.
const std::vector<const Member*>& Reader::planOf(uint32_t layout, const ValueType& type) {
    // The plan is worked out once for each layout and used for all its records. If the stream
    // lists A, X and B and the class has no X, it holds A, null and B.
    Plan& plan = plans_[layout];
    const RecordType& record = type.record();
    if (!plan.type) {
        if (index_.layout(layout).storedClass != &StoredClass::of(type)) RefuseValue();
        plan.type = &record;
        for (const auto& listed : index_.layout(layout).members) {
            plan.members.push_back(record.findStored(listed.name));
        }
    }
    if (plan.type != &record) RefuseValue();
    return plan.members;
}

// Fills the record in the order of the stream's members. Members of the game's type that the
// stream doesn't list are left untouched. A type with a block takes its whole content as bytes
// from one member instead.
void Reader::readRecord(Cursor& at, const ValueType& type, void* to) {
    if (const RecordType::Block* block = type.record().block()) {
        const auto [part] = parts<1>(at, StoredClass::of(type), {block->name});
        if (!part.member) throw StoredDataError("A block of bytes is missing in the object stream.");
        QByteArray bytes;
        // A null reference leaves the bytes empty, and the block's reader has to cope with that.
        if (const uint32_t object = referenceOf(part); object != kNone) readBytes(object, bytes);
        return block->read(to, bytes);
    }
    const uint32_t layout = index_.readClassHead(at);
    const auto& plan = planOf(layout, type);
    const auto& members = index_.layout(layout).members;
    for (size_t i = 0; i < plan.size(); ++i) {
        if (plan[i]) {
            readMember(at, members[i], *plan[i]->type, plan[i]->in(to));
        } else {
            const size_t left = at.left();
            // The value must be passed over even though nobody wants it, as the next member starts
            // behind it.
            index_.skip(at, members[i]);
            scope_.charge(left - at.left());
        }
    }
}

void Reader::readEnumeration(Cursor& at, const ValueType& type, void* to) {
    const ClassLayout& layout = index_.layout(index_.readClassHead(at));
    const StoredClass& expected = StoredClass::of(type);
    const bool isKey = !layout.storedClass && expected.name == StoredClass::kKeyCode;
    // Some games and scenarios store the actions of events under the name of key codes.
    const bool isCalledKey = layout.storedClass && layout.storedClass->name == StoredClass::kKeyCode;
    if (!layout.isEnumeration() || (layout.storedClass != &expected && !isKey && !isCalledKey)) RefuseValue();
    // Reads the single number in the enumeration's underlying type, so its kind must match that as
    // well.
    readMember(at, layout.members[0], *type.element, to);
}

// Finds members by name and moves on behind the object.
template <size_t N>
std::array<Reader::Part, N> Reader::parts(Cursor& at, const StoredClass& storedClass,
                                          const std::array<const char*, N>& names) {
    // The result follows the order of the names asked for, whatever the order in the stream. A
    // name that isn't found leaves a part without a member, which callers must test. All members
    // are skipped in turn, so the cursor ends behind the object.
    const ClassLayout& layout = index_.layout(index_.readClassHead(at));
    if (layout.storedClass != &storedClass) RefuseValue();
    const Cursor start = at;
    std::array<Part, N> parts;
    for (const auto& member : layout.members) {
        for (size_t i = 0; i < N; ++i) {
            // The cursor is copied before skip() moves it, so the part points at the start of its
            // value.
            if (member.name == names[i]) parts[i] = {at, &member};
        }
        index_.skip(at, member);
    }
    scope_.charge(start.left() - at.left());  // many may refer to one large object
    return parts;
}

template <typename N>
N Reader::numberOf(const Part& part) {
    // Refuses a missing member, one that isn't a primitive, and one of another kind. The number is
    // read from a copy, so the part can be read again.
    const Primitive* primitive = part.member ? part.member->primitive : nullptr;
    if (!primitive || primitive->kind != value_types::kPlain<N>) RefuseValue();
    return Cursor(part.at).get<N>();
}

// Missing, primitive and null members all give kNone; the callers decide whether that is an error.
uint32_t Reader::referenceOf(const Part& part) {
    if (!part.member || part.member->primitive) return kNone;
    Cursor at = part.at;
    return readReference(at);
}

void Reader::readGuid(Cursor& at, QUuid& to) {
    const auto part = parts<11>(at, StoredClass::of(ValueTypeOf<QUuid>()),
                                {"_a", "_b", "_c", "_d", "_e", "_f", "_g", "_h", "_i", "_j", "_k"});
    // The stream has these fields as signed numbers. The casts keep the bits: an int16 of -2
    // becomes 65534.
    to.data1 = uint32_t(numberOf<int32_t>(part[0]));
    to.data2 = uint16_t(numberOf<int16_t>(part[1]));
    to.data3 = uint16_t(numberOf<int16_t>(part[2]));
    for (size_t i = 0; i < 8; ++i) to.data4[i] = numberOf<uint8_t>(part[3 + i]);
}

// The kind must be checked first, as readArrayHead takes it for granted that it stands at an
// array. The comparison relies on the array kinds from PrimitiveArray to StringArray lying next to
// each other in the enumeration.
ArrayHead Reader::arrayHead(Cursor& at) const {
    const RecordKind kind = at.next();
    const bool isArray =
        kind == RecordKind::Array || (kind >= RecordKind::PrimitiveArray && kind <= RecordKind::StringArray);
    if (!isArray) RefuseValue();
    return ObjectIndex::readArrayHead(at);
}

void Reader::readBytes(uint32_t object, QByteArray& to) {
    Cursor at = index_.at(object);
    const ArrayHead head = arrayHead(at);
    if (!head.primitive || head.primitive->kind != Kind::UInt8 || head.rank != 1) RefuseValue();
    // Charged before the copy is made, since many places may refer to the same bytes.
    scope_.charge(head.count());
    to = QByteArray(at.take(head.count()), qsizetype(head.count()));
}

template <typename Next>
void Reader::readElements(Cursor at, const ArrayHead& head, const ValueType& element, void* to, size_t count,
                          Next next) {
    const size_t left = at.left();
    for (size_t nulls = 0; count; --count) {
        if (head.primitive) {
            // A run of nulls takes one record for several elements. For a run of three,
            // takeNulls() moves the cursor once and gives 3; the next two rounds just count down
            // and leave the cursor alone.
            ReadPrimitive(at, *head.primitive, element, to);
        } else if (nulls || (nulls = at.takeNulls())) {
            --nulls;
            SetNull(element, to);
        } else {
            readValue(at, element, to);
        }
        // This happens after the last element as well, so for arrays the place then lies just
        // behind the end; the loop is over and nothing is written there.
        to = next();
    }
    scope_.charge(left - at.left());  // many may refer to one long list
}

void Reader::readArray(uint32_t object, const ValueType& type, void* to, size_t count) {
    Cursor at = index_.at(object);
    const ArrayHead head = arrayHead(at);
    if (head.rank != 1) RefuseValue();
    // The array behind a list may be longer than the list: with 16 places and a size of 10, the
    // first ten are read and the rest ignored.
    count = std::min(count, head.count());
    const bool isPlain = head.primitive && head.primitive->kind == type.element->kind;
    // Numbers of the very kind that the container holds cost just their memory; other elements
    // need more work and are charged for it.
    scope_.charge(count * (type.items->stride + (isPlain ? 0 : kElementCost)));
    char* place = static_cast<char*>(type.items->resize(to, count, 0));
    readElements(at, head, *type.element, place, count, [&] { return place += type.items->stride; });
}

void Reader::readTable(uint32_t object, const ValueType& type, void* to) {
    Cursor at = index_.at(object);
    const ArrayHead head = arrayHead(at);
    if (head.rank != 2) RefuseValue();
    scope_.charge(head.count() * (type.items->stride + kElementCost));
    // The elements follow one another in the stream as in memory, so a table of 3 by 4 is filled
    // as one run of twelve.
    char* place = static_cast<char*>(type.items->resize(to, head.sizes[0], head.sizes[1]));
    readElements(at, head, *type.element, place, head.count(), [&] { return place += type.items->stride; });
}

// Rules walk lists of records without asking whether one is missing.
void DropMissing(const ValueType& list, void* container) {
    // Moves the elements that aren't null forward and cuts off the rest. Of A, null, B, null, A
    // stays, B moves to the second place, and the list shrinks to two. Nothing is copied as long
    // as no null has been met.
    const ValueType::Items& items = *list.items;
    auto* const first = const_cast<char*>(static_cast<const char*>(items.first(container)));
    char* kept = first;
    char* at = first;
    for (size_t left = items.count(container); left; --left, at += items.stride) {
        if (list.element->isNull(at)) continue;
        if (kept != at) list.element->assign(kept, at);
        kept += items.stride;
    }
    if (kept != at) items.resize(container, size_t(kept - first) / items.stride, 0);
}

// The length of the list is its own member, apart from that of the array. An empty list returns
// before the array is tested, so it may have none.
void Reader::readList(uint32_t object, const ValueType& type, void* to) {
    Cursor at = index_.at(object);
    const auto [items, size] = parts<2>(at, StoredClass::of(type), {"_items", "_size"});
    const auto count = numberOf<int32_t>(size);
    const uint32_t array = referenceOf(items);
    if (count == 0) return;
    if (count < 0 || array == kNone) RefuseValue();
    readArray(array, type, to, size_t(count));
    // readArray stops at the end of a shorter array, so a size of 5 with four elements shows up
    // here. This has to come before DropMissing, which may change the count.
    if (type.items->count(to) != size_t(count)) RefuseValue();
    if (type.element->kind == Kind::Object) DropMissing(type, to);
}

void Reader::readSet(uint32_t object, const ValueType& type, void* to) {
    Cursor at = index_.at(object);
    const auto [capacity, elements] = parts<2>(at, StoredClass::of(type), {"Capacity", "Elements"});
    // A set without capacity is empty and needs no elements; any other must have its array.
    if (numberOf<int32_t>(capacity) == 0) return;
    const uint32_t array = referenceOf(elements);
    if (array == kNone) RefuseValue();
    at = index_.at(array);
    const ArrayHead head = arrayHead(at);
    scope_.charge(head.count() * (type.items->stride + kEntryCost));
    // One key serves for all elements: it is read, added to the set and then overwritten by the
    // next, so the callback gives the same place again.
    const auto key = type.element->create();
    readElements(at, head, *type.element, key.get(), head.count(), [&] {
        type.items->add(to, key.get());
        return key.get();
    });
}

void Reader::readDictionary(uint32_t object, const ValueType& type, void* to) {
    Cursor at = index_.at(object);
    const auto [size, pairs] = parts<2>(at, StoredClass::of(type), {"HashSize", "KeyValuePairs"});
    if (numberOf<int32_t>(size) == 0) return;
    const uint32_t array = referenceOf(pairs);
    if (array == kNone) RefuseValue();
    at = index_.at(array);
    const ArrayHead head = arrayHead(at);
    // The elements must be records of pairs, which readEntry takes one by one from the same
    // cursor.
    if (head.primitive) RefuseValue();
    const StoredClass& entryClass = StoredClass::entryOf(type);
    for (size_t left = head.count(); left; --left) readEntry(at, type, entryClass, to);
}

// Reads the key into a place of its own, adds it to the dictionary and then reads the value
// straight into the place that this gives. The order in which the stream lists key and value
// doesn't matter, as parts() has found both.
void Reader::readEntry(Cursor& at, const ValueType& dictionary, const StoredClass& entryClass, void* to) {
    const auto [key, value] = parts<2>(at, entryClass, {"key", "value"});
    if (!key.member || !value.member) RefuseValue();
    // Looks through a copy of the cursor, so the value can still be read from its start.
    const bool isMissing = !value.member->primitive && Cursor(value.at).next() == RecordKind::Null;
    // The cursor already stands behind the pair, so leaving early doesn't disturb the next one.
    if (isMissing && dictionary.element->kind == Kind::Object) return;  // left out, as in lists
    scope_.charge(dictionary.items->stride + kEntryCost);
    const auto keyValue = dictionary.key->create();
    Cursor inside = key.at;
    readMember(inside, *key.member, *dictionary.key, keyValue.get());
    const bool hasKey = !dictionary.key->isNull(keyValue.get());
    // A null key isn't added at all, and a repeated one is expected to give no place; both end in
    // the error below.
    void* place = hasKey ? dictionary.items->add(to, keyValue.get()) : nullptr;
    if (!place) throw StoredDataError("A dictionary of the object stream has a missing or repeated key.");
    inside = value.at;
    readMember(inside, *value.member, *dictionary.element, place);
}

// Reads a date or number that is the whole stream.
void Reader::readLonePrimitive(uint32_t object, const ValueType& type, void* to) {
    Cursor at = index_.at(object);
    const char* name = type.kind == Kind::Date       ? kDateMember
                       : type.kind == Kind::TimeSpan ? kTicksMember
                                                     : kPrimitiveMember;
    // Dates and time spans have member names of their own; the other kinds share one. A date or
    // time span without its member is refused by numberOf, while another value keeps what create()
    // gave it.
    const auto [part] = parts<1>(at, StoredClass::of(type), {name});
    if (type.kind == Kind::Date) {
        *static_cast<Date*>(to) = Date::fromBinary(numberOf<uint64_t>(part));
    } else if (type.kind == Kind::TimeSpan) {
        static_cast<TimeSpan*>(to)->ticks = numberOf<int64_t>(part);
    } else if (part.member) {
        at = part.at;
        readMember(at, *part.member, type, to);
    }
}

// The type in which an object is read when its place takes any.
const ValueType& Reader::typeOf(uint32_t object) const {
    // The stream alone decides here: texts and object arrays have fixed types, other arrays are
    // looked up by the class name made from their head, and class records by their layout. Only
    // classes with a type in the game pass.
    Cursor at = index_.at(object);
    const StoredClass* storedClass = nullptr;
    switch (at.next()) {
        case RecordKind::String:
            return ValueTypeOf<QString>();
        case RecordKind::ObjectArray:
            return ValueTypeOf<ArgumentList>();
        case RecordKind::PrimitiveArray:
        case RecordKind::StringArray:
        case RecordKind::Array:
            storedClass = StoredClass::find(ObjectIndex::readArrayHead(at).className());
            break;
        default:
            storedClass = index_.layout(index_.readClassHead(at)).storedClass;
    }
    if (!storedClass || !storedClass->type) throw StoredDataError("The stored data is of an unknown class.");
    return *storedClass->type;
}

// Values in places that take any type are read by recursion, not queued, for instance argument
// lists inside argument lists. That is why the depth is limited here. A throw leaves the counter
// raised, so a Reader isn't for use after one.
void Reader::readAny(uint32_t object, Boxed& to) {
    constexpr int kMostDepth = 32;
    if (++depth_ > kMostDepth) throw StoredDataError("The object stream is nested too deep.");
    const ValueType& type = typeOf(object);
    scope_.charge(type.size + kElementCost);
    const auto value = type.create();
    readObject(object, type, value.get());
    to = Boxed(type, value);
    --depth_;
}

}  // namespace

Boxed Utils::BlobToObject(const QByteArray& bytes) {
    // Null is told apart from empty: an empty array goes on to the index, which needs a header.
    if (bytes.isNull()) throw StoredDataError("Value cannot be null. (Parameter 'p_bytes')");
    StreamScope scope;
    return Reader(bytes, scope).read();
}

// The budget depends on the bytes that came, not on the length of the stream: 1,000 bytes allow
// 200,000 of memory.
Boxed Utils::ReadMessage(const QByteArray& stream, qsizetype came) {
    constexpr size_t kMostMemory = 200;  // for each byte that came; an army of 3,000 equal units takes 40
    StreamScope scope(kMostMemory * size_t(came));
    return Reader(stream, scope).read();
}

Boxed Utils::ReadSentObject(const QByteArray& bytes) {
    constexpr qsizetype kMostInflated = 64 << 20;  // five times the largest map
    qsizetype end = 0;
    const auto stream = Inflate(bytes, kMostInflated, &end);
    if (!stream) throw StoredDataError("The data is no valid DEFLATE stream.");
    StreamScope scope;
    Reader reader(*stream, scope);
    // Tested after the stream is indexed but before a value is made. The first part finds bytes
    // behind the compressed data, the second finds them behind the object stream inside it.
    if (end < bytes.size() || reader.hasMore()) throw StoredDataError("There is more than one object.");
    return reader.read();
}
