// Where everything lies in an object stream. One pass over the bytes checks their structure and finds the
// objects; after it they can be read in any order, straight into the types that want them.
#pragma once

#include "core/persistence/stored_bytes.h"
#include "core/persistence/stored_class.h"

#include <deque>

namespace object_stream {

// The member list that a class record carries or points to.
struct ClassLayout {
    struct Member {
        QByteArray name;
        TypeKind kind;
        const Primitive* primitive = nullptr;
    };
    const StoredClass* storedClass;  // null when the game has no such class
    std::vector<Member> members;
    Cursor values;  // of the record that carries the list

    // A single number, as enumerations are stored.
    bool isEnumeration() const;
};

// What an array record tells before its elements.
struct ArrayHead {
    size_t sizes[2] = {0, 1};
    int rank = 1;
    const Primitive* primitive = nullptr;  // of elements without records of their own
    TypeKind elementKind = TypeKind::Object;
    QByteArray elementClass;

    size_t count() const { return sizes[0] * sizes[1]; }
    QByteArray className() const;
};

class ObjectIndex {
  public:
    // Throws StoredDataError when the bytes are no object stream. They must outlive the index.
    ObjectIndex(const QByteArray& bytes, StreamScope& scope);

    static constexpr uint32_t kNone = ~0U;
    // Objects are numbered in the order of their records.
    uint32_t size() const { return uint32_t(objects_.size()); }
    uint32_t root() const { return root_; }
    uint32_t find(int32_t id) const { return numbers_.value(id, kNone); }
    Cursor at(uint32_t object) const { return objects_[object]; }
    bool hasMore() const { return hasMore_; }  // bytes behind the stream
    uint32_t layoutCount() const { return uint32_t(layouts_.size()); }

    // Reads the head of a class record and gives the number of its layout; the cursor stands at the values
    // then.
    uint32_t readClassHead(Cursor& at) const;
    const ClassLayout& layout(uint32_t number) const { return layouts_[number]; }
    static ArrayHead readArrayHead(Cursor& at);
    void skip(Cursor& at, const ClassLayout::Member& member) const { walkMember(at, member, nullptr); }
    void skipRecord(Cursor& at) const { walkRecord(at, nullptr); }

  private:
    struct Scan;  // what the first pass gathers; later ones walk without it

    void walkMember(Cursor& at, const ClassLayout::Member& member, Scan* scan) const {
        member.primitive ? at.skip(*member.primitive) : walkValue(at, scan);
    }
    static void readElementType(Cursor& at, ArrayHead& head);
    void walkValue(Cursor& at, Scan* scan) const;
    void walkRecord(Cursor& at, Scan* scan) const;
    void walkMembers(Cursor& at, const ClassLayout& layout, Scan* scan) const;
    void walkElements(Cursor& at, const ArrayHead& head, Scan* scan) const;

    uint32_t root_ = kNone;
    bool hasMore_ = false;
    std::vector<Cursor> objects_;
    QHash<int32_t, uint32_t> numbers_;
    std::deque<ClassLayout> layouts_;    // they stay in place while more are found
    QHash<int32_t, uint32_t> layoutOf_;  // by the record that lists the members
};

}  // namespace object_stream
