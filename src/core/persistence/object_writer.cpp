// Writes object graphs, breadth-first: each record holds its plain values and refers to the objects that
// follow it.
#include "core/persistence/object_blob.h"
#include "core/persistence/stored_bytes.h"
#include "core/persistence/stored_class.h"

#include <deque>
#include <unordered_map>

namespace {

using namespace object_stream;
using Kind = ValueType::Kind;

// Turns one object graph into a stream. A writer serves a single write, because ids, known classes
// and shared texts pile up in its fields. Items in the queue point at the caller's data instead of
// copying it, so the graph has to stay in place and unchanged until write() returns.
class Writer {
  public:
    QByteArray write(const Boxed& root);

  private:
    struct Item {
        // Object is a whole value, Elements the array behind a list, set or dictionary, and
        // Comparer a class without members, for which `type` is the key's type and `data` is null.
        enum Form : uint8_t { Object, Elements, Comparer } form;
        const ValueType* type;
        const void* data;
        int32_t id;
    };
    // What a class record tells of a member, an array of its elements.
    struct MemberInfo {
        QByteArray name;
        TypeKind kind;
        // 0 stands for no primitive, which works because no code in the table of primitives is 0.
        // writeTypeInfo relies on it.
        uint8_t primitive = 0;
        QByteArray className = {};
        StoredClass::Library library = StoredClass::Core;
    };
    static MemberInfo infoOf(const QByteArray& name, const StoredClass& storedClass);
    static MemberInfo infoOf(const QByteArray& name, const ValueType& type, const void* data = nullptr);
    static MemberInfo arrayInfo(const QByteArray& name, const ValueType& element);
    // The id of the first record that listed a class, and the mark of the member list it used. Id
    // 0 means that the class has not been written yet.
    struct Known {
        int32_t id = 0;
        const void* members = nullptr;
    };

    void writeItem(const Item& item);
    void writeObject(const ValueType& type, const void* data, int32_t id);
    void writeRecord(const ValueType& type, const void* data, int32_t id);
    void writeBlock(const StoredClass& storedClass, const RecordType::Block& block, const void* data,
                    int32_t id);
    void writeEnumeration(const ValueType& type, const void* data, int32_t id);
    void writeGuid(const QUuid& guid, int32_t id);
    void writeLonePrimitive(const ValueType& type, const void* data, int32_t id);
    void writeList(const ValueType& type, const void* data, int32_t id);
    void writeHashed(const ValueType& type, const void* data, int32_t id);
    void writeElements(const ValueType& type, const void* data, int32_t id);
    void writeSimpleArrayHead(RecordKind kind, int32_t id, size_t size);
    void writeArrayHead(const ValueType& type, const void* data, int32_t id, const MemberInfo& element);
    void writeEntries(const ValueType& dictionary, const void* data);
    void writeElementValues(const ValueType& type, const void* data);

    void writeValue(const ValueType& type, const void* data);
    void writeReferred(const ValueType& type, const void* data);
    void writeAny(const Boxed& value);
    void writeText(const QString& text);
    void writeWord(Symbol word);
    void writeReference(int32_t id) {
        out_.put(RecordKind::Reference);
        out_.put(id);
    }
    void writeNulls(size_t count);

    // The head of an object's record, short when the class was listed before with the same members. `members`
    // tells lists of one class apart.
    bool writeShortHead(const StoredClass& storedClass, int32_t id, const void* members = nullptr);
    void writeHead(const StoredClass& storedClass, int32_t id, const std::vector<MemberInfo>& members);
    void writeTypeInfo(const MemberInfo& member);
    int32_t libraryId(StoredClass::Library library);

    int32_t nextId() { return ++lastId_; }
    // The id is given out now, so a reference can be written long before the record itself. Ids
    // therefore follow the order of discovery.
    int32_t enqueue(Item::Form form, const ValueType& type, const void* data) {
        queue_.push_back({form, &type, data, nextId()});
        return lastId_;
    }
    int32_t sharedId(const ValueType& type, const void* object);
    // Remembers the last type, so that a run of values of one type, such as the structures in an
    // array, looks up its class once.
    const StoredClass& classOf(const ValueType& type) {
        if (&type != lastType_) lastClass_ = &StoredClass::of(type);
        lastType_ = &type;
        return *lastClass_;
    }

    Sink out_;
    int32_t lastId_ = 0;
    std::deque<Item> queue_;
    // Ids of objects by their address; 0 or no entry means not met yet. This is what keeps shared
    // objects single and lets cycles end.
    std::unordered_map<const void*, int32_t> shared_;
    std::vector<Known> classes_;  // by their number
    const ValueType* lastType_ = nullptr;
    const StoredClass* lastClass_ = nullptr;
    // A shortcut in front of texts_: a word is found by its address, without hashing its text.
    std::unordered_map<const Symbol::Word*, int32_t> words_;
    QHash<QString, int32_t> texts_;
    // By the type of their elements: all empty lists of it share one array.
    QHash<const ValueType*, int32_t> emptyArrays_;
    QHash<const StoredClass*, int32_t> comparers_;
    // Indexed by StoredClass::Library. The entry of the core library stays 0, as libraryId gives
    // it no number.
    std::array<int32_t, 3> libraries_{};
    // Owns the bytes that writeBlock makes. Queued items point at them, and a deque leaves its
    // elements in place when it grows at the end; a vector would move them.
    std::deque<QByteArray> blocks_;
};

Writer::MemberInfo Writer::infoOf(const QByteArray& name, const StoredClass& storedClass) {
    const auto kind = storedClass.library == StoredClass::Core ? TypeKind::SystemClass : TypeKind::Class;
    return {name, kind, 0, storedClass.name, storedClass.library};
}

// What a class record tells of a member that is an array of such elements.
Writer::MemberInfo Writer::arrayInfo(const QByteArray& name, const ValueType& element) {
    // An array of Int32, for example, is listed as PrimitiveArray with code 8 and needs no class
    // name. Only the last case below names a class, with "[]" behind it.
    if (const Primitive* primitive = PrimitiveOf(element.kind)) {
        return {name, TypeKind::PrimitiveArray, primitive->code};
    }
    if (element.kind == Kind::Text || element.kind == Kind::Word) return {name, TypeKind::StringArray};
    if (element.kind == Kind::Any) return {name, TypeKind::ObjectArray};
    MemberInfo info = infoOf(name, StoredClass::of(element));
    info.className += "[]";
    return info;
}

// A nullable member is listed by what it holds in the record that carries the list of members.
Writer::MemberInfo Writer::infoOf(const QByteArray& name, const ValueType& type, const void* data) {
    if (const Primitive* primitive = PrimitiveOf(type.kind)) {
        return {name, TypeKind::Primitive, primitive->code};
    }
    switch (type.kind) {
        case Kind::Text:
        case Kind::Word:
            return {name, TypeKind::String};
        case Kind::Bytes:
            return arrayInfo(name, ValueTypeOf<uint8_t>());
        case Kind::Array:
            return arrayInfo(name, *type.element);
        case Kind::Nullable:
            // A nullable around a collection is listed as the collection itself. Others are listed
            // by their plain class when `data` holds a value, and by the nullable class when it is
            // empty or when no data is given, as for the elements of an array.
            if (type.element->items) return infoOf(name, *type.element);
            return infoOf(name, data && type.holder->get(data) ? StoredClass::of(*type.element)
                                                               : StoredClass::nullableOf(*type.element));
        default:
            return infoOf(name, StoredClass::of(type));
    }
}

// How many elements are written. Entries of dictionaries need a key: readers refuse one without.
size_t CountStored(const ValueType& type, const void* data) {
    const ValueType::Items& items = *type.items;
    const size_t count = items.count(data);
    if (type.kind != Kind::Dictionary) return count;
    const char* key = static_cast<const char*>(items.first(data));
    size_t stored = 0;
    for (size_t i = 0; i < count; ++i, key += items.stride) stored += !type.key->isNull(key);
    return stored;
}

// Looks one level down only. A list as element does not count, as it is written as an object that
// refers to its array.
bool HoldsArrays(const ValueType& type) {
    return type.element->kind == Kind::Array || type.element->kind == Kind::Bytes ||
           type.element->kind == Kind::Table;
}

QByteArray Writer::write(const Boxed& root) {
    if (root.isNull()) throw StoredDataError("There is nothing to write.");
    out_.put(RecordKind::Header);
    // The header names 1 as the root's id, so the root has to be the first thing to take an id
    // from this writer. Anything that called nextId() before it would make the header point
    // elsewhere.
    for (const int32_t number : {1, -1, 1, 0}) out_.put(number);  // root, header, version
    const ValueType& type = *root.type();
    if (type.kind == Kind::Object) {
        // Registering the root's address makes a later reference back to it yield id 1 instead of
        // a second copy.
        sharedId(type, type.holder->get(root.data()));
    } else {
        enqueue(Item::Object, type, root.data());
    }
    while (!queue_.empty()) {
        // Copied and removed first, because writing the item usually adds further items to the
        // queue.
        const Item item = queue_.front();
        queue_.pop_front();
        writeItem(item);
    }
    out_.put(RecordKind::End);
    return out_.finish();
}

void Writer::writeItem(const Item& item) {
    switch (item.form) {
        case Item::Object:
            return writeObject(*item.type, item.data, item.id);
        case Item::Elements:
            return writeElements(*item.type, item.data, item.id);
        case Item::Comparer:
            // With no members the head is the whole record, so nothing follows it.
            return writeHead(StoredClass::comparerOf(*item.type), item.id, {});
    }
}

void Writer::writeObject(const ValueType& type, const void* data, int32_t id) {
    switch (type.kind) {
        case Kind::Object:  // the data is what the pointer holds
            // sharedId has already followed the pointer, so `data` is the object here, not the
            // place that holds its pointer. An object type without a record is written as what its
            // element type says.
            return type.record ? writeRecord(type, data, id) : writeObject(*type.element, data, id);
        case Kind::Structure:
            return writeRecord(type, data, id);
        case Kind::Nullable:
            // Unlike an object, a queued nullable still points at its holder, so the value is
            // fetched here.
            return writeObject(*type.element, type.holder->get(data), id);
        case Kind::Enumeration:
            return writeEnumeration(type, data, id);
        case Kind::Guid:
            return writeGuid(*static_cast<const QUuid*>(data), id);
        case Kind::List:
            return writeList(type, data, id);
        case Kind::Set:
        case Kind::Dictionary:
            return writeHashed(type, data, id);
        case Kind::Array:
        case Kind::Table:
        case Kind::Bytes:
            return writeElements(type, data, id);
        case Kind::Text:
        case Kind::Word:
            out_.put(RecordKind::String);
            out_.put(id);
            return out_.putText(type.text(data).toUtf8());
        default:
            return writeLonePrimitive(type, data, id);
    }
}

void Writer::writeRecord(const ValueType& type, const void* data, int32_t id) {
    const StoredClass& storedClass = classOf(type);
    const RecordType& record = type.record();
    // Has to come before everything else: the member list below depends on what nullable members
    // hold, and the values have to be read from the same state.
    record.beforeWrite(const_cast<void*>(data));
    if (record.block()) return writeBlock(storedClass, *record.block(), data, id);
    // Only the first record of a class lists its members. The values follow in either case, in the
    // order of storedMembers(), which is the order of the list; the stream has no other link
    // between a value and its name.
    if (!writeShortHead(storedClass, id, &record)) {
        std::vector<MemberInfo> members;
        for (const Member& member : record.storedMembers()) {
            members.push_back(infoOf(member.storedName(), *member.type, member.in(data)));
        }
        writeHead(storedClass, id, members);
    }
    for (const Member& member : record.storedMembers()) writeValue(*member.type, member.in(data));
}

void Writer::writeBlock(const StoredClass& storedClass, const RecordType::Block& block, const void* data,
                        int32_t id) {
    // The bytes are made for this record alone, while the array that holds them is written only
    // when the queue reaches it. They are kept in blocks_ until then.
    const QByteArray& bytes = blocks_.emplace_back(block.write(data));
    const ValueType& type = ValueTypeOf<QByteArray>();
    if (!writeShortHead(storedClass, id)) writeHead(storedClass, id, {infoOf(block.name, type, &bytes)});
    writeValue(type, &bytes);
}

void Writer::writeEnumeration(const ValueType& type, const void* data, int32_t id) {
    const StoredClass& storedClass = classOf(type);
    if (!writeShortHead(storedClass, id)) {
        // An enumeration is a class with one member, whose type is the underlying number. The
        // value is then written as that number.
        writeHead(storedClass, id, {infoOf(kEnumMember, *type.element, data)});
    }
    writeValue(*type.element, data);
}

void Writer::writeGuid(const QUuid& guid, int32_t id) {
    const StoredClass& storedClass = StoredClass::of(ValueTypeOf<QUuid>());
    if (!writeShortHead(storedClass, id)) {
        std::vector<MemberInfo> members{infoOf("_a", ValueTypeOf<int32_t>()),
                                        infoOf("_b", ValueTypeOf<int16_t>()),
                                        infoOf("_c", ValueTypeOf<int16_t>())};
        // Adds eight members of one byte, _d to _k. Together with _a, _b and _c they take 4 + 2 +
        // 2 + 8 = 16 bytes, which is what putGuid has to supply in this order.
        for (char letter = 'd'; letter <= 'k'; ++letter) {
            members.push_back(infoOf(QByteArray("_") + letter, ValueTypeOf<uint8_t>()));
        }
        writeHead(storedClass, id, members);
    }
    out_.putGuid(guid);
}

// A date or number that is the whole stream: an entry of a property bag.
void Writer::writeLonePrimitive(const ValueType& type, const void* data, int32_t id) {
    const StoredClass& storedClass = StoredClass::of(type);
    if (type.kind == Kind::Date) {
        writeHead(storedClass, id,
                  {infoOf("ticks", ValueTypeOf<int64_t>()), infoOf(kDateMember, ValueTypeOf<uint64_t>())});
        // A date has two members. The plain ticks go first, as listed, and the call of writeValue
        // at the end adds the second in the form of toBinary().
        out_.put(static_cast<const Date*>(data)->ticks());
    } else {
        const char* name = type.kind == Kind::TimeSpan ? kTicksMember : kPrimitiveMember;
        // A time span is listed as an Int64. writeValue copies 8 bytes for both kinds, so the
        // value fits the listing.
        const ValueType& stored = type.kind == Kind::TimeSpan ? ValueTypeOf<int64_t>() : type;
        writeHead(storedClass, id, {infoOf(name, stored)});
    }
    writeValue(type, data);
}

void Writer::writeList(const ValueType& type, const void* data, int32_t id) {
    // Writes the list object only: a reference to its array, the size, and 0 as version. The
    // elements follow later as an item of their own.
    if (const StoredClass& storedClass = StoredClass::of(type); !writeShortHead(storedClass, id)) {
        writeHead(storedClass, id,
                  {arrayInfo("_items", *type.element), infoOf("_size", ValueTypeOf<int32_t>()),
                   infoOf("_version", ValueTypeOf<int32_t>())});
    }
    const size_t size = type.items->count(data);
    if (size) {
        writeReference(enqueue(Item::Elements, type, data));
    } else {
        // Keyed by the element type. The first empty list queues an array of length 0, and later
        // ones with such elements refer to the same id.
        int32_t& empty = emptyArrays_[type.element];
        if (!empty) empty = enqueue(Item::Elements, type, data);
        writeReference(empty);
    }
    out_.put(int32_t(size));
    out_.put(int32_t(0));
}

// Writes a set or dictionary. An empty one is stored as one that never had any entries.
void Writer::writeHashed(const ValueType& type, const void* data, int32_t id) {
    // Counts without null keys, so a dictionary that has nothing but a null key takes the empty
    // form too.
    const size_t size = CountStored(type, data);
    const bool isSet = type.kind == Kind::Set;
    const ValueType& key = isSet ? *type.element : *type.key;
    const StoredClass& comparer = StoredClass::comparerOf(key);
    if (const StoredClass& storedClass = StoredClass::of(type);
        !writeShortHead(storedClass, id, size ? this : nullptr)) {
        std::vector<MemberInfo> members{infoOf("Version", ValueTypeOf<int32_t>()),
                                        infoOf("Comparer", comparer),
                                        infoOf(isSet ? "Capacity" : "HashSize", ValueTypeOf<int32_t>())};
        if (size && isSet) {
            members.push_back(arrayInfo("Elements", key));
        } else if (size) {
            members.push_back(infoOf("KeyValuePairs", StoredClass::entryOf(type)));
            members.back().className += "[]";
        }
        writeHead(storedClass, id, members);
    }
    out_.put(int32_t(0));
    // One comparer object serves all collections whose keys lead to the same comparer class. It is
    // queued when first needed.
    int32_t& comparerId = comparers_[&comparer];
    if (!comparerId) comparerId = enqueue(Item::Comparer, key, nullptr);
    writeReference(comparerId);
    out_.put(int32_t(size));
    // Has to be left out when empty, as the head then lists no fourth member.
    if (size) writeReference(enqueue(Item::Elements, type, data));
}

// Writes the array of what a list, set, dictionary or table holds.
void Writer::writeElements(const ValueType& type, const void* data, int32_t id) {
    // Bytes have no element type to look at, so they are handled before anything below reads
    // type.element.
    if (type.kind == Kind::Bytes) {
        const auto& bytes = *static_cast<const QByteArray*>(data);
        writeSimpleArrayHead(RecordKind::PrimitiveArray, id, size_t(bytes.size()));
        out_.put(PrimitiveOf(Kind::UInt8)->code);
        return out_.putBytes(bytes.constData(), size_t(bytes.size()));
    }
    const bool isDictionary = type.kind == Kind::Dictionary;
    const MemberInfo info = isDictionary ? infoOf({}, StoredClass::entryOf(type)) : infoOf({}, *type.element);
    const size_t size = type.items->count(data);
    // The short array records carry just a length, so a table, which has two, needs the general
    // head even when it holds numbers. Dictionaries need it to name the class of their entries.
    if (isDictionary || type.kind == Kind::Table) {
        writeArrayHead(type, data, id, info);
    } else if (info.kind == TypeKind::Primitive) {
        writeSimpleArrayHead(RecordKind::PrimitiveArray, id, size);
        out_.put(info.primitive);
    } else if (info.kind == TypeKind::String) {
        writeSimpleArrayHead(RecordKind::StringArray, id, size);
    } else if (type.element->kind == Kind::Any) {
        writeSimpleArrayHead(RecordKind::ObjectArray, id, size);
    } else {
        writeArrayHead(type, data, id, info);
    }
    isDictionary ? writeEntries(type, data) : writeElementValues(type, data);
}

void Writer::writeSimpleArrayHead(RecordKind kind, int32_t id, size_t size) {
    out_.put(kind);
    out_.put(id);
    out_.put(int32_t(size));
}

void Writer::writeArrayHead(const ValueType& type, const void* data, int32_t id, const MemberInfo& element) {
    // Called for its effect: it may write a Library record, which has to stand before this record
    // and not in the middle of it. writeTypeInfo then finds the number ready.
    libraryId(element.library);
    const auto size = int32_t(CountStored(type, data));
    out_.put(RecordKind::Array);
    out_.put(id);
    if (type.kind == Kind::Table) {
        const auto rows = int32_t(type.items->rows(data));
        out_.put(ArrayKind::Rectangular);
        out_.put(int32_t(2));
        // The length of a row comes first, then the number of rows: 12 elements in 3 rows give 4
        // and 3. Without rows both are 0, which also avoids dividing by zero.
        out_.put(rows ? size / rows : 0);
        out_.put(rows);
    } else {
        out_.put(HoldsArrays(type) ? ArrayKind::Jagged : ArrayKind::Single);
        out_.put(int32_t(1));
        out_.put(size);
    }
    out_.put(element.kind);
    writeTypeInfo(element);
}

void Writer::writeElementValues(const ValueType& type, const void* data) {
    const ValueType& element = *type.element;
    const ValueType::Items& items = *type.items;
    // Where runs are allowed, neighbouring nulls become one record. Tables and arrays of arrays
    // get a Null for each empty element instead.
    const bool hasRuns = type.kind != Kind::Table && !HoldsArrays(type);
    const char* at = static_cast<const char*>(items.first(data));
    size_t nulls = 0;
    for (size_t left = items.count(data); left; --left, at += items.stride) {
        if (!element.isNull(at)) {
            // Nulls that were counted have to go out before the next value, or it would take their
            // place. The elements a, null, null, null, b become a, one record for 3 nulls, b. The
            // counter is reset at the same time.
            writeNulls(std::exchange(nulls, 0));
            writeValue(element, at);
        } else if (hasRuns) {
            ++nulls;
        } else {
            out_.put(RecordKind::Null);
        }
    }
    // Writes the run at the end of the array, which no later value has flushed.
    writeNulls(nulls);
}

void Writer::writeEntries(const ValueType& dictionary, const void* data) {
    const StoredClass& storedClass = StoredClass::entryOf(dictionary);
    const ValueType::Items& items = *dictionary.items;
    const char* key = static_cast<const char*>(items.first(data));
    for (size_t left = items.count(data); left; --left, key += items.stride) {
        // Left out of the stream; CountStored has already left it out of the size.
        if (dictionary.key->isNull(key)) continue;
        const char* value = key + items.valueAt;
        // Entries lie inside the array's record and take negative ids, as do structures in
        // writeValue. Nothing refers to them as objects, yet the number has to be unique and later
        // short heads name it to find the member list.
        if (const int32_t id = -nextId(); !writeShortHead(storedClass, id)) {
            writeHead(storedClass, id,
                      {infoOf("key", *dictionary.key, key), infoOf("value", *dictionary.element, value)});
        }
        writeValue(*dictionary.key, key);
        writeValue(*dictionary.element, value);
    }
}

void Writer::writeNulls(size_t count) {
    // 255 is the most that the one-byte count holds, so 256 needs the record with a four-byte
    // count. A single null has its own record, and a count of 0 writes nothing, which lets callers
    // flush without asking.
    if (count >= 256) {
        out_.put(RecordKind::Nulls);
        out_.put(int32_t(count));
    } else if (count >= 2) {
        out_.put(RecordKind::Nulls256);
        out_.put(uint8_t(count));
    } else if (count) {
        out_.put(RecordKind::Null);
    }
}

// Writes a value at the place where it stands in its parent's record. Numbers go without any tag,
// as the list of members or the array's head has told their type. Structures are nested right here
// by recursion, whereas objects and collections only leave a reference, so long chains of objects
// do not deepen the call stack.
void Writer::writeValue(const ValueType& type, const void* data) {
    switch (type.kind) {
        case Kind::Bool:
        case Kind::Int8:
        case Kind::UInt8:
            return out_.put(*static_cast<const uint8_t*>(data));
        case Kind::Int16:
        case Kind::UInt16:
            return out_.putBytes(data, 2);
        case Kind::Int32:
        case Kind::UInt32:
        case Kind::Float:
            return out_.putBytes(data, 4);
        case Kind::Int64:
        case Kind::UInt64:
        case Kind::Double:
        case Kind::TimeSpan:
            return out_.putBytes(data, 8);
        case Kind::Date:
            return out_.put(static_cast<const Date*>(data)->toBinary());
        // A character goes without a length in front, as UTF-8 shows by its first byte how many
        // follow. That is why its size in the table of primitives is 0.
        case Kind::Char: {
            const QByteArray utf8 = type.text(data).toUtf8();
            return out_.putBytes(utf8.constData(), size_t(utf8.size()));
        }
        case Kind::Decimal:
            return out_.putText(type.text(data).toUtf8());
        case Kind::Text:
            return writeText(*static_cast<const QString*>(data));
        case Kind::Word:
            return writeWord(*static_cast<const Symbol*>(data));
        case Kind::Enumeration:
            return writeEnumeration(type, data, -nextId());
        case Kind::Structure:
            return writeRecord(type, data, -nextId());
        case Kind::Guid:
            return writeGuid(*static_cast<const QUuid*>(data), -nextId());
        case Kind::Any:
            return writeAny(*static_cast<const Boxed*>(data));
        default:
            return writeReferred(type, data);
    }
}

// Writes a value that may be absent or that follows as an object of its own.
void Writer::writeReferred(const ValueType& type, const void* data) {
    if (type.isNull(data)) return out_.put(RecordKind::Null);
    // Objects are shared by address. Collections, in the next line, are not: each place that holds
    // one queues its own copy.
    if (type.kind == Kind::Object) return writeReference(sharedId(type, type.holder->get(data)));
    if (type.kind != Kind::Nullable) return writeReference(enqueue(Item::Object, type, data));
    // The member is not listed as a primitive, so the value has to bring its type: a nullable
    // Int32 writes TypedPrimitive, the code 8 and then its four bytes.
    if (const Primitive* primitive = PrimitiveOf(type.element->kind)) {
        out_.put(RecordKind::TypedPrimitive);
        out_.put(primitive->code);
    }
    writeValue(*type.element, type.holder->get(data));
}

// Writes a value of any type. Structures and enumerations are objects of their own here.
void Writer::writeAny(const Boxed& value) {
    const ValueType& type = *value.type();
    if (const Primitive* primitive = PrimitiveOf(type.kind)) {
        out_.put(RecordKind::TypedPrimitive);
        out_.put(primitive->code);
        writeValue(type, value.data());
    } else if (type.kind == Kind::Structure || type.kind == Kind::Enumeration || type.kind == Kind::Guid) {
        // writeValue would nest these with a negative id. Here they are queued, and the item
        // points into the Boxed, which has to live until the queue is done.
        writeReference(enqueue(Item::Object, type, value.data()));
    } else {
        writeValue(type, value.data());
    }
}

void Writer::writeText(const QString& text) {
    // Only a null string becomes Null; an empty one is written as a string of length 0.
    if (text.isNull()) return out_.put(RecordKind::Null);
    // Equal texts share one record wherever they stand. The first is written on the spot with a
    // new id, and later ones refer to it.
    int32_t& id = texts_[text];
    if (id) return writeReference(id);
    id = nextId();
    out_.put(RecordKind::String);
    out_.put(id);
    out_.putText(text.toUtf8());
}

void Writer::writeWord(Symbol word) {
    if (word.isNull()) return out_.put(RecordKind::Null);
    int32_t& id = words_[word.word()];
    if (id) return writeReference(id);
    // Goes through writeText so that a word and an ordinary string with the same characters share
    // one id. That id is then read back from texts_, whether it is new or was there before.
    writeText(word.text());
    id = texts_[word.text()];
}

int32_t Writer::sharedId(const ValueType& type, const void* object) {
    int32_t& id = shared_[object];
    // The id is stored before the object's own record is written. When A refers to B and B back to
    // A, the second visit to A finds its id and queues nothing.
    if (!id) id = enqueue(Item::Object, type, object);
    return id;
}

bool Writer::writeShortHead(const StoredClass& storedClass, int32_t id, const void* members) {
    if (classes_.size() <= storedClass.number) classes_.resize(storedClass.number + 1);
    Known& known = classes_[storedClass.number];
    if (!known.id) {
        // Returning false for a new class also records `id` as the one that lists the members, so
        // the caller has to write the full head with that same id next.
        known = {id, members};
        return false;
    }
    // The entry stays with the first member list; a differing one is not remembered.
    if (known.members != members) return false;
    out_.put(RecordKind::ClassWithId);
    out_.put(id);
    // For a class first listed under id 5, an object with id 9 gets just ClassWithId, 9, 5.
    out_.put(known.id);
    return true;
}

void Writer::writeHead(const StoredClass& storedClass, int32_t id, const std::vector<MemberInfo>& members) {
    // All libraries are looked up before the first byte of the head. A library that is new is
    // written out during the lookup, which would otherwise split this record.
    for (const MemberInfo& member : members) libraryId(member.library);
    const int32_t library = libraryId(storedClass.library);
    out_.put(library ? RecordKind::Class : RecordKind::SystemClass);
    out_.put(id);
    out_.putText(storedClass.name);
    out_.put(int32_t(members.size()));
    // The format wants all names, then all kinds, then the details of the types, so the loops
    // cannot be merged.
    for (const MemberInfo& member : members) out_.putText(member.name);
    for (const MemberInfo& member : members) out_.put(member.kind);
    for (const MemberInfo& member : members) writeTypeInfo(member);
    if (library) out_.put(library);
}

void Writer::writeTypeInfo(const MemberInfo& member) {
    // Writes nothing for strings and object arrays, whose kind says it all. A core class adds its
    // name, and a class of another library its name and the library's number.
    if (member.primitive) out_.put(member.primitive);
    if (!member.className.isEmpty()) out_.putText(member.className);
    if (member.kind == TypeKind::Class) out_.put(libraryId(member.library));
}

// The number of a library, written out before it is first used; 0 for the core library.
int32_t Writer::libraryId(StoredClass::Library library) {
    int32_t& id = libraries_[library];
    if (id || library == StoredClass::Core) return id;
    id = nextId();
    out_.put(RecordKind::Library);
    out_.put(id);
    out_.putText(StoredClass::nameOf(library));
    return id;
}

}  // namespace

QByteArray Utils::ObjectToBlob(const Boxed& object) {
    // Stays open for the whole write. If storing a record leads back here for a bag inside it, the
    // scopes nest, and nesting without end throws instead of exhausting the stack.
    const StreamScope scope;
    return Writer().write(object);
}
