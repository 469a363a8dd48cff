/*
 * Boils down what a record stores to one 64-bit number, by walking its described members and
 * mixing each value into a running sum. `FingerprintOf` mixes words by their text, while
 * `Fingerprints` mixes their addresses and so serves only within one run; numbers of the two kinds
 * can't be compared. Pointers are followed to what they hold, so it makes no difference whether
 * two records share an object. Order counts throughout: a change in what is mixed, or when,
 * changes the numbers.
 */
#include "core/persistence/fingerprint.h"

#include "core/persistence/boxed.h"

#include <bit>
#include <cstring>

namespace {

using Kind = ValueType::Kind;

// Gathers one number from one record. The sum carries on from value to value, so each fingerprint
// needs a fresh mixer.
class Mixer {
  public:
    // Words count by their text, or by their address, which is faster.
    explicit Mixer(bool readsWords) : readsWords_(readsWords) {}

    uint64_t sum() const { return sum_; }
    void addRecord(const RecordType& type, const void* record);
    void addMembers(const std::vector<Member>& members, const void* record) {
        for (const Member& member : members) addValue(*member.type, member.in(record));
    }

  private:
    // The rotation makes the order of values matter. With an odd factor, each step can be undone
    // for a known value, so two different sums stay different when the same value is added to
    // both.
    void add(uint64_t value) { sum_ = (std::rotl(sum_, 5) ^ value) * 0x9E37'79B9'7F4A'7C15; }
    template <typename V>
    void addPlain(const void* value) {
        V plain;
        // Copied rather than read through a cast pointer, because the bytes may not be aligned for
        // the type.
        std::memcpy(&plain, value, sizeof plain);
        add(plain);
    }
    void addBytes(const void* data, size_t size);
    void addText(const QString& text) {
        // The length goes first, so that "ab" followed by "c" doesn't count the same as "a"
        // followed by "bc".
        add(uint64_t(text.size()));
        addBytes(text.constData(), size_t(text.size()) * sizeof(QChar));
    }
    void addValue(const ValueType& type, const void* value);
    void addItems(const ValueType& type, const void* value);

    const bool readsWords_;
    uint64_t sum_ = 0x243F'6A88'85A3'08D3;
};

void Mixer::addBytes(const void* data, size_t size) {
    const char* bytes = static_cast<const char*>(data);
    for (; size >= sizeof(uint64_t); bytes += sizeof(uint64_t), size -= sizeof(uint64_t))
        addPlain<uint64_t>(bytes);
    if (size == 0) return;
    // The last one to seven bytes are filled up with zeros: 11 bytes give one full step and one of
    // three bytes. Trailing zeros can thus go unnoticed here, which is why texts and byte arrays
    // add their length beforehand.
    uint64_t rest = 0;
    std::memcpy(&rest, bytes, size);
    add(rest);
}

void Mixer::addItems(const ValueType& type, const void* value) {
    const ValueType::Items& items = *type.items;
    const size_t count = items.count(value);
    add(count);
    const char* at = static_cast<const char*>(items.first(value));
    for (size_t i = 0; i < count; ++i, at += items.stride) {
        // Containers with keys mix key and value in turn. The key lies at the start of an entry,
        // its value `valueAt` bytes further on.
        if (type.key) addValue(*type.key, at);
        addValue(*type.element, at + items.valueAt);
    }
}

void Mixer::addValue(const ValueType& type, const void* value) {
    switch (type.kind) {
        case Kind::Text:
            return addText(*static_cast<const QString*>(value));
        case Kind::Word: {
            const auto& word = *static_cast<const Symbol*>(value);
            // An address can differ at the next start of the program, so it must not enter a
            // number that is stored or sent.
            return readsWords_ ? addText(word.text()) : add(reinterpret_cast<uint64_t>(word.word()));
        }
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
        // Leaves no trace in the sum, so a change to such a value goes unnoticed.
        case Kind::Scratch:
            return;
        default:
            break;
    }
    if (type.holder) {
        const void* held = type.holder->get(value);
        // Tells an empty holder from one that holds zero: the first adds 0, the second adds 1 and
        // then the zero.
        add(held != nullptr);
        if (held) type.record ? addRecord(type.record(), held) : addValue(*type.element, held);
    } else if (type.items) {
        addItems(type, value);
    } else if (type.size == 1) {
        addPlain<uint8_t>(value);
    } else if (type.size == 2) {
        addPlain<uint16_t>(value);
    } else if (type.size == 4) {
        addPlain<uint32_t>(value);
    } else {
        addBytes(value, type.size);
    }
}

void Mixer::addRecord(const RecordType& type, const void* record) {
    const auto* block = type.block();
    // A type with a block of its own counts by the bytes that this block writes, not member by
    // member.
    if (!block) return addMembers(type.storedMembers(), record);
    const QByteArray bytes = block->write(record);
    addBytes(bytes.constData(), size_t(bytes.size()));
}

}  // namespace

uint64_t FingerprintOf(const RecordType& type, const void* record) {
    Mixer mixer(true);
    mixer.addRecord(type, record);
    return mixer.sum();
}

// Filters the members once, so that each later call only walks those that remain. A name in
// `without` that fits no member is passed over silently.
Fingerprints::Fingerprints(const RecordType& type, std::initializer_list<const char*> without) {
    for (const Member& member : type.storedMembers()) {
        const bool isLeft = std::any_of(without.begin(), without.end(),
                                        [&](const char* name) { return qstrcmp(name, member.name) == 0; });
        if (!isLeft) members_.push_back(member);
    }
}

// The record must be of the type given to `Of`, since its members are read at their places without
// a check.
uint64_t Fingerprints::operator()(const void* record) const {
    Mixer mixer(false);
    mixer.addMembers(members_, record);
    return mixer.sum();
}
