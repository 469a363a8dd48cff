/*
 * Keeps the values of mods under 32-bit hashes of their text keys. Entries that can't be decoded
 * lie in a second list under the same kind of number, and both lists count towards one limit.
 * Setting or removing a key therefore deals with both, so that a number doesn't stand in each. The
 * first text seen for a number is remembered to report collisions.
 */
#include "core/persistence/mod_property_bag.h"

#include "base/log.h"

const RecordType& ModPropertyBag::record() {
    static const RecordType type = RecordType::of<ModPropertyBag>("ModPropertyBag", RecordType::Class, {});
    return type;
}

namespace {

template <typename Hash>
Hash Fnv1a(const QString& key, Hash hash, Hash prime) {
    QString lower = key.trimmed();
    for (QChar& letter : lower) letter = letter.toLower();
    // The cast keeps bytes above 127 from being sign-extended, and the unsigned product wraps as
    // FNV-1a requires. Any change here would cut stored entries off from their keys.
    for (const char byte : lower.toUtf8()) hash = (hash ^ uint8_t(byte)) * prime;
    return hash;
}

}  // namespace

uint32_t Utils::ComputeKeyID32(const QString& key) {
    return Fnv1a<uint32_t>(key, 2166136261U, 16777619U);
}

uint64_t Utils::ComputeKeyID64(const QString& key) {
    return Fnv1a<uint64_t>(key, 14695981039346656037U, 1099511628211U);
}

bool ModPropertyBag::HasKey(const QString& key, bool includeUnknowns) const {
    const uint32_t id = Utils::ComputeKeyID32(key);
    return _propertiesByID.contains(id) ||
           (includeUnknowns && std::any_of(_unknownEntries.begin(), _unknownEntries.end(),
                                           [id](const DTO& entry) { return entry.key == id; }));
}

bool ModPropertyBag::Remove(const QString& key) {
    const uint32_t id = Utils::ComputeKeyID32(key);
    const bool wasKnown = _propertiesByID.remove(id);
    // The unknown entries are removed first in this line, because || would skip the call if the
    // known one had been found.
    return RemoveUnknownByID(id) || wasKnown;
}

bool ModPropertyBag::RemoveUnknownByID(uint32_t id) {
    return std::erase_if(_unknownEntries, [id](const DTO& entry) { return entry.key == id; }) > 0;
}

void ModPropertyBag::Clear() {
    _propertiesByID.clear();
    _unknownEntries.clear();
    _firstKeyString.clear();
}

bool ModPropertyBag::TrySet(const QString& key, const Boxed& value, bool preferKnownOverUnknown) {
    const uint32_t id = Utils::ComputeKeyID32(key);
    // A collision is only logged. The value is still stored under the shared number, in place of
    // the other key's value.
    if (const auto first = _firstKeyString.constFind(id);
        first != _firstKeyString.constEnd() && *first != key) {
        Log::Error(QStringLiteral("Key hash collision detected: '%1' vs '%2' (ID=%3). Consider renaming your "
                                  "mod key ASAP.")
                       .arg(*first, key)
                       .arg(id));
    } else {
        _firstKeyString.insert(id, key);
    }

    if (!_propertiesByID.contains(id)) {
        // Replacing an unknown entry frees its place, so it works in a full bag: 1024 entries
        // become 1023 and then 1024 again. A number that is already known skips all this and is
        // never refused.
        if (!RemoveUnknownByID(id) && CountTotal() >= MaxEntries) {
            if (!preferKnownOverUnknown || _unknownEntries.empty()) {
                Log::Warning(
                    QStringLiteral("ModProperty '%1' cannot be added because the bag is full (%2/%3).")
                        .arg(key)
                        .arg(CountTotal())
                        .arg(MaxEntries));
                return false;
            }
            _unknownEntries.erase(_unknownEntries.begin());
        }
        if (!value.isNull() && value.type()->kind == ValueType::Kind::Scratch) {
            Log::Warning(
                QStringLiteral(
                    "ModProperty '%1' value type %2 is not serializable and will be skipped on save.")
                    .arg(key, value.type()->cppName()));
        }
    }
    _propertiesByID[id] = value;
    return true;
}
