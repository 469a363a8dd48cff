#include "core/persistence/fingerprint.h"

#include "core/persistence/boxed.h"

#include <bit>
#include <cstring>

namespace {

using Kind = ValueType::Kind;

class Mixer {
  public:
    void add(uint64_t value) { sum_ = (std::rotl(sum_, 5) ^ value) * 0x9E37'79B9'7F4A'7C15; }
    void addBytes(const void* data, size_t size) {
        const char* bytes = static_cast<const char*>(data);
        for (; size > 0;) {
            uint64_t part = 0;
            const size_t taken = std::min(size, sizeof part);
            std::memcpy(&part, bytes, taken);
            add(part);
            bytes += taken;
            size -= taken;
        }
    }
    uint64_t sum() const { return sum_; }

    void addRecord(const RecordType& type, const void* record,
                   const std::vector<const Member*>& without = {});
    void addValue(const ValueType& type, const void* value);

  private:
    void addText(const QString& text) {
        add(uint64_t(text.size()));
        addBytes(text.constData(), size_t(text.size()) * sizeof(QChar));
    }
    void addItems(const ValueType& type, const void* value);

    uint64_t sum_ = 0x243F'6A88'85A3'08D3;
};

void Mixer::addItems(const ValueType& type, const void* value) {
    const ValueType::Items& items = *type.items;
    const size_t count = items.count(value);
    add(count);
    const char* at = static_cast<const char*>(items.first(value));
    for (size_t i = 0; i < count; ++i, at += items.stride) {
        if (type.key) addValue(*type.key, at);
        addValue(*type.element, at + items.valueAt);
    }
}

void Mixer::addValue(const ValueType& type, const void* value) {
    switch (type.kind) {
        case Kind::Text:
            return addText(*static_cast<const QString*>(value));
        case Kind::Word:
            return addText(static_cast<const Symbol*>(value)->text());
        case Kind::Bytes: {
            const auto& bytes = *static_cast<const QByteArray*>(value);
            add(uint64_t(bytes.size()));
            return addBytes(bytes.constData(), size_t(bytes.size()));
        }
        case Kind::Any: {
            const auto& boxed = *static_cast<const Boxed*>(value);
            return boxed.isNull() ? add(0) : addValue(*boxed.type(), boxed.data());
        }
        case Kind::Structure:
            return addRecord(type.record(), value);
        case Kind::Scratch:
            return;
        default:
            break;
    }
    if (type.holder) {
        const void* held = type.holder->get(value);
        add(held != nullptr);
        if (held) type.record ? addRecord(type.record(), held) : addValue(*type.element, held);
    } else if (type.items) {
        addItems(type, value);
    } else {
        addBytes(value, type.size);
    }
}

void Mixer::addRecord(const RecordType& type, const void* record, const std::vector<const Member*>& without) {
    if (const auto* block = type.block()) {
        const QByteArray bytes = block->write(record);
        return addBytes(bytes.constData(), size_t(bytes.size()));
    }
    for (const Member& member : type.storedMembers()) {
        const bool isLeft = std::any_of(without.begin(), without.end(),
                                        [&](const Member* one) { return one->offset == member.offset; });
        if (!isLeft) addValue(*member.type, member.in(record));
    }
}

}  // namespace

uint64_t FingerprintOf(const RecordType& type, const void* record,
                       const std::vector<const Member*>& without) {
    Mixer mixer;
    mixer.addRecord(type, record, without);
    return mixer.sum();
}
