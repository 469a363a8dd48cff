// Fills records with values that differ from their defaults, each member in turn, for tests of what handles
// whole records.
#pragma once

#include "core/persistence/boxed.h"

class SampleValues {
  public:
    template <typename R>
    void fill(R& record) {
        fill(R::record(), &record);
    }
    // Any value that records use.
    template <typename V>
    void fillValue(V& value) {
        fill(ValueTypeOf<V>(), &value);
    }

  private:
    using Kind = ValueType::Kind;

    void fill(const RecordType& type, void* record) {
        for (const Member& member : type.storedMembers()) fill(*member.type, member.in(record));
    }

    void fill(const ValueType& type, void* value) {
        const int n = ++count_;
        switch (type.kind) {
            case Kind::Bool:
                return type.setNumber(value, 1);
            case Kind::Text:
            case Kind::Word:
                type.setText(value, QStringLiteral("Łódź %1").arg(n % 50));
                return;
            case Kind::Enumeration:
                return type.setNumber(value, type.names ? type.names->values.back().second : 27);
            case Kind::Date:
                *static_cast<Date*>(value) = Date(1939, 9, 1 + n % 28, n % 24);
                return;
            case Kind::Guid:
                *static_cast<QUuid*>(value) = QUuid(uint(n), 2, 3, 4, 5, 6, 7, 8, 9, 10, 250);
                return;
            case Kind::Bytes:
                *static_cast<QByteArray*>(value) = QByteArray("\0\x80 bytes", 8);
                return;
            case Kind::Structure:
                return fill(type.record(), value);
            case Kind::Object:
            case Kind::Nullable:
                fillHeld(type, type.holder->fill(value));
                return;
            default:
                if (type.items) return fillItems(type, value);
                type.setNumber(value, type.size == 1 ? n % 251 + 1 : n * 37 % 30000 + 0.25);
        }
    }

    void fillHeld(const ValueType& type, void* held) {
        type.record ? fill(type.record(), held) : fill(*type.element, held);
    }

    void fillItems(const ValueType& type, void* value) {
        const size_t size = size_t(count_ % 3 + 1);
        if (type.items->add) {
            for (size_t i = 0; i < size; ++i) {
                const auto key = (type.key ? type.key : type.element)->create();
                fill(type.key ? *type.key : *type.element, key.get());
                if (void* place = type.items->add(value, key.get()); place && type.key)
                    fill(*type.element, place);
            }
            return;
        }
        char* place = static_cast<char*>(type.items->resize(value, size, 2));
        for (size_t i = type.items->count(value); i; --i, place += type.items->stride)
            fill(*type.element, place);
    }

    int count_ = 0;
};
