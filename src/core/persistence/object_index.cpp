/*
 * Walks an object stream once, checks its structure and notes where its objects and member lists
 * lie. The constructor runs walkRecord over the top records with a Scan, which gathers objects,
 * layouts and references; references are checked at the end, since they may point forward. Later
 * callers use the same walk functions without a Scan, just to move a cursor over a value. They
 * rely on the layouts and checks of the first pass.
 */
#include "core/persistence/object_index.h"

namespace object_stream {

// What is kept for each object while its stream is read, in bytes, about.
constexpr size_t kObjectCost = 128;
constexpr size_t kLayoutCost = 1024;  // the same for each list of members

// What the first pass gathers and checks.
struct ObjectIndex::Scan {
    Scan(ObjectIndex& index, StreamScope& scope) : index(index), scope(scope) {}

    // Inserting a number twice replaces the entry in the hash while the vector still grows, so the
    // two sizes differ from the first repetition on. The cost is charged before anything is
    // stored, which lets the limit act before the memory is taken.
    void define(int32_t id, const Cursor& at) {
        scope.charge(kObjectCost);
        const auto number = uint32_t(index.objects_.size());
        index.numbers_.insert(id, number);
        index.objects_.push_back(at);
        if (size_t(index.numbers_.size()) != index.objects_.size()) {
            throw StoredDataError("Two objects of the stream have one number.");
        }
    }
    // Just notes the number: the object may come later in the stream, so check() looks it up when
    // the walk is over.
    void refer(int32_t id) {
        scope.charge(sizeof id);
        references.push_back(id);
    }
    void defineClass(Cursor at);
    void listMembers(int32_t id, Cursor at, bool isSystemClass);
    void readType(Cursor& at, ClassLayout::Member& member);
    void check() const;

    ObjectIndex& index;
    StreamScope& scope;
    std::vector<int32_t> references;
    QHash<int32_t, QByteArray> unknown;  // objects of unknown classes, by their numbers
    // Inside what readers ignore: comparers and the objects that they hold.
    bool isLoose = false;
    // Records that are open at the moment; 1 means a record of the top level.
    int depth = 0;
};

bool ClassLayout::isEnumeration() const {
    return members.size() == 1 && members[0].primitive && members[0].name == kEnumMember;
}

namespace {

bool IsComparer(const ClassLayout& layout, const ClassLayout::Member& member) {
    if (!layout.storedClass || !layout.storedClass->type) return false;
    const auto kind = layout.storedClass->type->kind;
    return (kind == ValueType::Kind::Set || kind == ValueType::Kind::Dictionary) && member.name == "Comparer";
}

}  // namespace

// Moves the cursor behind what the stream tells of the member's type. It has to read even what
// nobody keeps, or the next member's data would be read from the wrong place.
void ObjectIndex::Scan::readType(Cursor& at, ClassLayout::Member& member) {
    switch (member.kind) {
        case TypeKind::Primitive:
            member.primitive = &at.getPrimitive();
            return;
        case TypeKind::PrimitiveArray:
            at.getPrimitive();
            return;
        case TypeKind::SystemClass:
            at.getText();
            return;
        case TypeKind::Class:
            at.getText();
            at.get<int32_t>();
            return;
        case TypeKind::String:
        case TypeKind::Object:
        case TypeKind::ObjectArray:
        case TypeKind::StringArray:
            return;
    }
    // Reached by bytes that match no TypeKind, since the kind is taken from the stream as it is.
    throw StoredDataError("The object stream holds an unknown kind of member.");
}

void ObjectIndex::Scan::listMembers(int32_t id, Cursor at, bool isSystemClass) {
    const QByteArray name = at.getText();
    ClassLayout layout{StoredClass::find(name), {}, {}};
    const size_t count = at.getCount(2);
    scope.charge(kLayoutCost + count * sizeof(ClassLayout::Member));
    layout.members.resize(count);
    // The stream lists all names, then all kinds, then the further data of all types, so these
    // three loops can't be joined into one.
    for (auto& member : layout.members) member.name = at.getText();
    for (auto& member : layout.members) member.kind = at.get<TypeKind>();
    for (auto& member : layout.members) readType(at, member);
    if (!isSystemClass) at.get<int32_t>();  // the library
    // The values of this record begin right behind its list; readClassHead jumps here instead of
    // reading the list again.
    layout.values = at;
    if (!layout.storedClass && !layout.isEnumeration() && !isLoose) {
        // Perhaps a comparer; if anything else refers to it, the stream is refused in the end.
        if (depth > 1) throw StoredDataError("The class " + name.toStdString() + " can't be read.");
        scope.charge(kObjectCost);
        unknown.insert(id, name);
    }
    // Readers find the values by the number: with two objects of one number they would read the wrong ones.
    if (index.layoutOf_.contains(id)) throw StoredDataError("Two objects of the stream have one number.");
    index.layoutOf_.insert(id, uint32_t(index.layouts_.size()));
    index.layouts_.push_back(std::move(layout));
}

// Must run before readClassHead sees the record, which looks up the layout that is listed here. A
// ClassWithId brings no list but names the record that has it; if that one is of an unknown class,
// so is this.
void ObjectIndex::Scan::defineClass(Cursor at) {
    const Cursor start = at;
    const auto kind = at.get<RecordKind>();
    const auto id = at.get<int32_t>();
    if (id > 0 || depth == 1) define(id, start);  // nothing refers to a structure inside its owner
    if (kind != RecordKind::ClassWithId) {
        listMembers(id, at, kind == RecordKind::SystemClass);
    } else if (const auto listed = at.get<int32_t>(); unknown.contains(listed)) {
        scope.charge(kObjectCost);
        unknown.insert(id, unknown.value(listed));
    }
}

// An unknown class is refused here only if something outside the loose parts refers to it, or if
// it is the root.
void ObjectIndex::Scan::check() const {
    for (const int32_t id : references) {
        if (!index.numbers_.contains(id)) throw StoredDataError("An object of the stream is missing.");
        if (unknown.contains(id)) {
            throw StoredDataError("The class " + unknown.value(id).toStdString() + " can't be read.");
        }
    }
}

ObjectIndex::ObjectIndex(const QByteArray& bytes, StreamScope& scope) {
    Cursor at(bytes);
    if (at.get<RecordKind>() != RecordKind::Header) throw StoredDataError("This is no object stream.");
    const auto rootId = at.get<int32_t>();
    at.get<int32_t>();
    if (at.get<int32_t>() != 1) throw StoredDataError("The object stream has an unknown version.");
    at.get<int32_t>();

    Scan scan(*this, scope);
    while (at.next() != RecordKind::End) walkRecord(at, &scan);
    // The loop peeks at the end record without taking it, so its byte still counts as left.
    hasMore_ = at.left() > 1;  // the end of the stream is one byte
    // With the root among the references, check() also refuses a root that is missing or of an
    // unknown class, and find() below is sure to succeed.
    scan.references.push_back(rootId);
    scan.check();
    root_ = find(rootId);
}

// Needs the layout to be known already. A record with its own list is looked up by its own number,
// and the cursor jumps behind the list. A ClassWithId is looked up by its second number, and its
// values follow at once.
uint32_t ObjectIndex::readClassHead(Cursor& at) const {
    const RecordKind kind = at.next();
    const bool isListed = kind == RecordKind::SystemClass || kind == RecordKind::Class;
    if (!isListed && kind != RecordKind::ClassWithId) {
        throw StoredDataError("An object is missing where the stream tells of one.");
    }
    at.take(1);
    const auto id = at.get<int32_t>();
    const uint32_t number = layoutOf_.value(isListed ? id : at.get<int32_t>(), kNone);
    if (number == kNone) throw StoredDataError("An object of the stream has no list of members.");
    if (isListed) at = layouts_[number].values;
    return number;
}

// For an element class "System.String" this gives "System.String[]", or "System.String[,]" with
// two dimensions.
QByteArray ArrayHead::className() const {
    const QByteArray element = primitive ? QByteArray(primitive->name) : elementClass;
    return element + (rank == 2 ? "[,]" : "[]");
}

ArrayHead ObjectIndex::readArrayHead(Cursor& at) {
    ArrayHead head;
    const auto kind = at.get<RecordKind>();
    at.get<int32_t>();  // the number of the array
    if (kind == RecordKind::Array) {
        const auto arrayKind = at.get<ArrayKind>();
        head.rank = at.get<int32_t>();
        // The rank must be checked before the loop below, as sizes has just two places.
        if (arrayKind > ArrayKind::Rectangular || head.rank < 1 || head.rank > 2) {
            throw StoredDataError("The object stream holds an unknown kind of array.");
        }
    }
    for (int side = 0; side < head.rank; ++side) {
        const auto size = at.get<int32_t>();
        if (size < 0) throw StoredDataError("An array of the object stream has no size.");
        // With one dimension the second size stays 1, so count() can multiply both.
        head.sizes[side] = size_t(size);
    }
    if (kind == RecordKind::PrimitiveArray) {
        head.elementKind = TypeKind::Primitive;
        head.primitive = &at.getPrimitive();
    } else if (kind == RecordKind::StringArray) {
        head.elementKind = TypeKind::String;
        head.elementClass = "System.String";
    } else if (kind == RecordKind::Array) {
        readElementType(at, head);
    }
    // Rows of nulls are short, so an array of one dimension may hold more elements than there are bytes.
    const size_t leastSize = head.primitive ? std::max<size_t>(head.primitive->size, 1) : 1;
    // Dividing the bytes left avoids a product that might overflow. For 1,000 numbers of 4 bytes
    // with 3,000 bytes left, 3000 / 4 = 750 is too few, and the array is refused before anyone
    // makes room for it. Primitives without a fixed size count as one byte.
    if ((head.primitive || head.rank == 2) && head.count() > at.left() / leastSize) {
        throw StoredDataError("The object stream tells of more than it holds.");
    }
    return head;
}

void ObjectIndex::readElementType(Cursor& at, ArrayHead& head) {
    head.elementKind = at.get<TypeKind>();
    switch (head.elementKind) {
        case TypeKind::Primitive:
            head.primitive = &at.getPrimitive();
            return;
        case TypeKind::PrimitiveArray:
            head.elementClass = at.getPrimitive().name + QByteArray("[]");
            return;
        case TypeKind::SystemClass:
            head.elementClass = at.getText();
            return;
        case TypeKind::Class:
            head.elementClass = at.getText();
            at.get<int32_t>();  // the library
            return;
        case TypeKind::String:
            head.elementClass = "System.String";
            return;
        case TypeKind::StringArray:
            head.elementClass = "System.String[]";
            return;
        case TypeKind::Object:
        case TypeKind::ObjectArray:
            return;
    }
    throw StoredDataError("The object stream holds an unknown kind of element.");
}

void ObjectIndex::walkValue(Cursor& at, Scan* scan) const {
    switch (at.next()) {
        case RecordKind::Null:
            at.take(1);
            return;
        case RecordKind::Reference:
            at.take(1);
            // The number is read whether or not there is a Scan, because the cursor has to move
            // on.
            if (const auto id = at.get<int32_t>(); scan && !scan->isLoose) scan->refer(id);
            return;
        case RecordKind::TypedPrimitive:
            at.take(1);
            at.skip(at.getPrimitive());
            return;
        default:
            return walkRecord(at, scan);
    }
}

// Depth is counted during the first pass alone; later walks go over bytes that it has already
// found shallow enough.
void ObjectIndex::walkRecord(Cursor& at, Scan* scan) const {
    constexpr int kMostDepth = 32;
    if (scan && ++scan->depth > kMostDepth) throw StoredDataError("The object stream is nested too deep.");
    const Cursor start = at;
    switch (at.get<RecordKind>()) {
        case RecordKind::ClassWithId:
        case RecordKind::SystemClass:
        case RecordKind::Class:
            at = start;
            if (scan) scan->defineClass(start);
            // The layout is held by reference while nested records add more, which is why layouts_
            // is a deque: adding at its end moves no element.
            walkMembers(at, layouts_[readClassHead(at)], scan);
            break;
        case RecordKind::String:
            if (const auto id = at.get<int32_t>(); scan) scan->define(id, start);
            at.getText();
            break;
        case RecordKind::PrimitiveArray:
        case RecordKind::StringArray:
        case RecordKind::ObjectArray:
        case RecordKind::Array:
            if (const auto id = at.get<int32_t>(); scan) scan->define(id, start);
            at = start;
            walkElements(at, readArrayHead(at), scan);
            break;
        default:
            throw StoredDataError("The object stream holds an unexpected record.");
    }
    if (scan) --scan->depth;
}

// Looseness is inherited by everything nested inside, and the old state is put back at the end so
// that it doesn't spread to the members that follow in the owner.
void ObjectIndex::walkMembers(Cursor& at, const ClassLayout& layout, Scan* scan) const {
    const bool wasLoose = scan && scan->isLoose;
    for (const auto& member : layout.members) {
        if (scan) scan->isLoose = wasLoose || !layout.storedClass || IsComparer(layout, member);
        walkMember(at, member, scan);
    }
    if (scan) scan->isLoose = wasLoose;
}

void ObjectIndex::walkElements(Cursor& at, const ArrayHead& head, Scan* scan) const {
    if (head.primitive && head.primitive->size) {
        // The product was checked against the bytes left in readArrayHead.
        at.take(head.count() * head.primitive->size);
        return;
    }
    for (size_t left = head.count(); left;) {
        size_t run = 1;
        if (head.primitive) {
            at.skip(*head.primitive);
        } else if (const size_t nulls = at.takeNulls()) {
            run = nulls;
        } else {
            walkValue(at, scan);
        }
        // Without this, a run of five nulls with three elements left would wrap the unsigned count
        // around and the loop would read on.
        if (run > left) throw StoredDataError("An array of the object stream is too short.");
        left -= run;
    }
}

}  // namespace object_stream
