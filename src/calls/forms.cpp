/*
 * Writes types out as lines of text, going down through keys, elements and members, and hashes the
 * text into a mark.
 */
#include "calls/forms.h"

#include "base/hash.h"
#include "core/persistence/stored_class.h"

void Forms::Add(const ValueType& type) {
    using Kind = ValueType::Kind;
    const bool isFrame = type.kind == Kind::Nullable || (type.kind == Kind::Object && type.element);
    if (isFrame) {
        Add("or none");
        return Add(*type.element);
    }
    const QByteArray& name = StoredClass::of(type).name;
    Add(name);
    // A class met again adds its name but not its contents, which also ends the recursion where a
    // class holds itself.
    if (!known_.insert(name).second) return;
    if (type.names) {
        for (const auto& [code, value] : type.names->values)
            Add(QByteArray(code) + ' ' + QByteArray::number(value));
    }
    if (type.key) Add(*type.key);
    if (type.element) Add(*type.element);
    if (!type.record) return;
    for (const Member& member : type.record().storedMembers()) {
        Add(member.storedName());
        Add(*member.type);
    }
}

QByteArray Forms::mark() const {
    // Eight hex digits, thus the first four bytes of the hash.
    return Sha256(text_).toHex().left(8);
}
