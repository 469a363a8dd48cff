// What a record is made of. Each stored class lists its members once, in its .cpp; saves, CSV tables, unit
// patches, comparison and copying all read that list:
//
//     const Member* member = Unit::record().find("MaxMP");
//     member->setNumber(&unit, 300);  // 255: numbers stop at the end of their member's range
//     member->setText(&unit, "12");   // false, with nothing changed, when the text is no such value
//
// Beside each member stand its roles: in which copies of the record it takes part (CopyRole), and its column
// in tables. Nobody else lists members.
#pragma once

#include "core/persistence/value_types.h"

#include <QByteArray>
#include <QHash>
#include <QString>

#include <cstdint>
#include <memory>
#include <vector>

struct Roles {
    uint16_t bits = 0;
    uint8_t column = 0;  // its place in the tables that players exchange, from 1; 0 keeps it out of them

    friend constexpr Roles operator|(Roles a, Roles b) {
        return {uint16_t(a.bits | b.bits), uint8_t(a.column + b.column)};
    }
    constexpr bool has(Roles role) const { return bits & role.bits; }
};
constexpr Roles InTable(uint8_t place) {
    return {0, place};
}
// The only role that all records know: a peer that receives a record keeps its own value of this member.
// Further roles are named beside their record.
constexpr Roles kKeptByPeers = {1};

struct Member {
    const char* name;  // as rules and CSV columns know it
    enum class Storage : uint8_t {
        Property,
        Field,
        Unstored
    } storage;  // a property "X" is stored as "<X>k__BackingField"
    const ValueType* type;
    std::ptrdiff_t offset;
    Roles roles = {};

    void* in(void* record) const { return static_cast<char*>(record) + offset; }
    const void* in(const void* record) const { return static_cast<const char*>(record) + offset; }

    double number(const void* record) const { return type->number(in(record)); }
    void setNumber(void* record, double number) const { type->setNumber(in(record), number); }
    QString text(const void* record) const { return type->text(in(record)); }
    bool setText(void* record, const QString& text, ValueType::DecimalMark mark = ValueType::Point) const {
        return type->setText(in(record), text, mark);
    }

    QByteArray storedName() const;
    // For a row: this vector is stored as an array, without the frame of a list.
    Member asArray() const { return {name, storage, type->array, offset, roles}; }
};

class RecordType {
  public:
    enum Kind : uint8_t { Class, Structure };  // a structure is stored inside its owner

    // A class that stores one block of bytes in place of its members.
    struct Block {
        const char* name;
        QByteArray (*write)(const void* record);
        void (*read)(void* record, const QByteArray& bytes);
    };

    template <typename R>
    static RecordType of(const char* storedName, Kind kind, std::vector<Member> members);

    const char* storedName() const { return storedName_; }
    Kind kind() const { return kind_; }
    // In stored order, with the run-time members between them.
    const std::vector<Member>& members() const { return members_; }
    const std::vector<Member>& storedMembers() const { return storedMembers_; }
    const std::vector<Member>& membersWith(Roles role) const;  // a single one
    const Member* find(const QString& name) const;             // exact, case-sensitive
    const Member* findStored(const QByteArray& storedName) const;
    const Block* block() const { return block_; }
    size_t size() const { return size_; }
    std::shared_ptr<void> create() const { return create_(); }
    // Lets the record refresh what it stores.
    void beforeWrite(void* record) const {
        if (beforeWrite_) beforeWrite_(record);
    }

    bool equal(const void* a, const void* b) const;  // of stored members, deeply

  private:
    RecordType(const char* storedName, Kind kind, std::vector<Member> members);

    const char* storedName_;
    Kind kind_;
    std::vector<Member> members_;
    std::vector<Member> storedMembers_;
    std::vector<Member> byRole_[16];
    QHash<QString, int> byName_;
    QHash<QByteArray, int> byStoredName_;
    size_t size_ = 0;
    const Block* block_ = nullptr;
    std::shared_ptr<void> (*create_)() = nullptr;
    void (*beforeWrite_)(void*) = nullptr;
};

// Whether two records store the same.
template <typename R>
bool SameStored(const R& a, const R& b) {
    return R::record().equal(&a, &b);
}
// Copies what is stored and leaves run-time members as they are. Records behind pointers are shared then; for
// copies of those too read a record back from its bytes (object_blob.h).
template <typename R>
void CopyStored(const R& from, R& to) {
    for (const Member& member : R::record().storedMembers()) {
        member.type->assign(member.in(&to), member.in(&from));
    }
}

template <typename R>
void CopyRole(const R& from, R& to, Roles role) {
    for (const Member& member : R::record().membersWith(role)) {
        member.type->assign(member.in(&to), member.in(&from));
    }
}
// Copies a record that a peer has sent over this device's own.
template <typename R>
void CopySent(const R& sent, R& own) {
    for (const Member& member : R::record().storedMembers()) {
        if (!member.roles.has(kKeptByPeers)) member.type->assign(member.in(&own), member.in(&sent));
    }
}

// Rows of a record's member list: Property("MaxHP", &Unit::MaxHP).
template <typename R, typename V>
Member MemberRow(const char* name, Member::Storage storage, V R::*place, Roles roles) {
    alignas(R) static char room[sizeof(R)];
    const auto* record = reinterpret_cast<const R*>(room);
    const auto offset = reinterpret_cast<const char*>(&(record->*place)) - room;
    return {name, storage, &ValueTypeOf<V>(), offset, roles};
}
template <typename R, typename V>
Member Property(const char* name, V R::*place, Roles roles = {}) {
    return MemberRow(name, Member::Storage::Property, place, roles);
}
template <typename R, typename V>
Member Field(const char* name, V R::*place, Roles roles = {}) {
    return MemberRow(name, Member::Storage::Field, place, roles);
}
template <typename R, typename V>
Member Unstored(const char* name, V R::*place, Roles roles = {}) {
    return MemberRow(name, Member::Storage::Unstored, place, roles);
}

template <typename R>
RecordType RecordType::of(const char* storedName, Kind kind, std::vector<Member> members) {
    RecordType type(storedName, kind, std::move(members));
    type.size_ = sizeof(R);
    type.create_ = []() -> std::shared_ptr<void> { return std::make_shared<R>(); };
    if constexpr (requires(R & record) { record.OnSerializing(); }) {
        type.beforeWrite_ = [](void* record) { static_cast<R*>(record)->OnSerializing(); };
    }
    if constexpr (requires { R::storedBlock(); }) type.block_ = &R::storedBlock();
    return type;
}
