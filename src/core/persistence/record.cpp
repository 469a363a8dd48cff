/*
 * Builds the lookup tables of a record's members and compares stored values in depth. The
 * constructor sorts one member list by name, stored name and role, and the lookups then only read
 * those tables. Comparison is recursive: RecordType::equal asks the ValueType of each stored
 * member, which goes on into structures, held objects, list items and boxed values.
 */
#include "core/persistence/record.h"

#include "core/persistence/boxed.h"

#include <bit>
#include <cxxabi.h>

QByteArray Member::storedName() const {
    return storage == Storage::Property ? QByteArray("<") + name + ">k__BackingField" : QByteArray(name);
}

RecordType::RecordType(const char* storedName, Kind kind, std::vector<Member> members)
    : storedName_(storedName), kind_(kind), members_(std::move(members)) {
    for (size_t i = 0; i < members_.size(); ++i) {
        // Tables hold indexes rather than pointers, so they stay right when the RecordType is
        // copied or moved.
        byName_.insert(QLatin1String(members_[i].name), int(i));
        for (int bit = 0; bit < 16; ++bit) {
            // A member joins the list of each bit it has: bits 5 puts it in lists 0 and 2.
            if (members_[i].roles.bits >> bit & 1) byRole_[bit].push_back(members_[i]);
        }
        if (members_[i].storage == Member::Storage::Unstored) continue;
        // Counts stored members only, so it must run before the push_back: after one unstored
        // member, the next has index 1 in byName_ but 0 here.
        byStoredName_.insert(members_[i].storedName(), int(storedMembers_.size()));
        storedMembers_.push_back(members_[i]);
    }
}

const std::vector<Member>& RecordType::membersWith(Roles role) const {
    // Bits 4 gives list 2. Without a bit the result would be 16, past the last list.
    return byRole_[std::countr_zero(role.bits)];
}

const Member* RecordType::find(const QString& name) const {
    const auto found = byName_.constFind(name);
    return found == byName_.constEnd() ? nullptr : &members_[size_t(*found)];
}

const Member* RecordType::findStored(const QByteArray& storedName) const {
    const int at = byStoredName_.value(storedName, -1);
    return at < 0 ? nullptr : &storedMembers_[size_t(at)];
}

bool RecordType::equal(const void* a, const void* b) const {
    if (a == b) return true;
    if (block_) return block_->write(a) == block_->write(b);
    return std::all_of(storedMembers_.begin(), storedMembers_.end(),
                       [=](const Member& member) { return member.type->equal(member.in(a), member.in(b)); });
}

namespace {

bool EqualItems(const ValueType& type, const void* a, const void* b) {
    const ValueType::Items& items = *type.items;
    const size_t count = items.count(a);
    // Equal counts aren't enough: 2 rows of 3 and 3 rows of 2 both hold 6 items.
    if (count != items.count(b) || (items.rows && items.rows(a) != items.rows(b))) return false;
    const char* left = static_cast<const char*>(items.first(a));
    const char* right = static_cast<const char*>(items.first(b));
    for (size_t i = 0; i < count; ++i, left += items.stride, right += items.stride) {
        // Items are paired by position, so the same keys in another order count as different.
        if (type.key && !type.key->equal(left, right)) return false;
        if (!type.element->equal(left + items.valueAt, right + items.valueAt)) return false;
    }
    return true;
}

}  // namespace

QString ValueType::cppName() const {
    // The demangled name is allocated with malloc, hence std::free; on failure it is null and the
    // raw name serves.
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(cppType->name(), nullptr, nullptr, nullptr), &std::free);
    return QString::fromUtf8(name ? name.get() : cppType->name());
}

bool ValueType::isNull(const void* value) const {
    switch (kind) {
        case Kind::Text:
            return static_cast<const QString*>(value)->isNull();
        case Kind::Word:
            return static_cast<const Symbol*>(value)->isNull();
        case Kind::Bytes:
            return static_cast<const QByteArray*>(value)->isNull();
        case Kind::Any:
            return static_cast<const Boxed*>(value)->isNull();
        default:
            return holder && !holder->get(value);
    }
}

bool ValueType::equal(const void* a, const void* b) const {
    if (same) return same(a, b);
    if (kind == Kind::Structure) return record().equal(a, b);
    if (holder) {
        const void* left = holder->get(a);
        const void* right = holder->get(b);
        // With a null on either side, only two nulls are equal; one shared object needs no deeper
        // look.
        if (!left || !right || left == right) return left == right;
        return record ? record().equal(left, right) : element->equal(left, right);
    }
    if (items) return EqualItems(*this, a, b);
    if (kind == Kind::Any) {
        const auto& left = *static_cast<const Boxed*>(a);
        const auto& right = *static_cast<const Boxed*>(b);
        // Types must match first, since the left one's type reads both values.
        return left.type() == right.type() &&
               (left.isNull() || left.type()->equal(left.data(), right.data()));
    }
    return true;  // run-time only
}
