// How property bags are stored.
#include "base/log.h"
#include "core/persistence/mod_property_bag.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/stored_bytes.h"

namespace {

using Kind = ValueType::Kind;
using DataTypes = ModPropertyBag::DataTypes;
using object_stream::Cursor;
using object_stream::Sink;

// In the order of their codes, from 1.
constexpr Kind kKnownKinds[] = {Kind::Bool,   Kind::Int8,   Kind::UInt8,   Kind::Char,  Kind::Int16,
                                Kind::UInt16, Kind::Int32,  Kind::UInt32,  Kind::Int64, Kind::UInt64,
                                Kind::Float,  Kind::Double, Kind::Decimal, Kind::Text,  Kind::Guid};

// Guards the lookup in TryGetSystemType: codes come straight from stored bytes, and one outside
// the table must not become an index.
bool IsKnown(DataTypes type) {
    return type >= DataTypes::BOOL && type <= DataTypes::GUID;
}

Boxed ReadText(Cursor& at) {
    // The first byte tells null (0) from text. An empty text comes back as a non-null QString, so
    // null and empty stay apart through a round trip.
    if (!at.get<uint8_t>()) return QString();
    const QByteArray utf8 = at.getText();
    return utf8.isEmpty() ? QStringLiteral("") : QString::fromUtf8(utf8);
}

Boxed ReadGuid(Cursor& at) {
    QUuid guid;
    guid.data1 = at.get<uint32_t>();
    guid.data2 = at.get<uint16_t>();
    guid.data3 = at.get<uint16_t>();
    std::memcpy(guid.data4, at.take(sizeof guid.data4), sizeof guid.data4);
    return guid;
}

Boxed ReadDecimal(Cursor& at) {
    // Braces evaluate from left to right, so the four words are taken in stream order; arguments
    // in parentheses would give no such promise.
    const Decimal decimal{at.get<uint32_t>(), at.get<uint32_t>(), at.get<uint32_t>(), at.get<uint32_t>()};
    // The mask leaves out bits 16 to 23 and bit 31. A set bit anywhere else refuses the value, as
    // do more than 28 places.
    if (decimal.places() > 28 || decimal.flags & 0x7F00FFFF)
        throw StoredDataError("This is no decimal number.");
    return decimal;
}

}  // namespace

// Gives the code by the place in kKnownKinds: Char stands at index 3 and so gets 4. Words share
// the code of texts and come back as QString. For other kinds the result is false and the code
// BLOB.
bool ModPropertyBag::TryGetTypeCode(const ValueType& type, DataTypes& dataType) {
    const Kind kind = type.kind == Kind::Word ? Kind::Text : type.kind;
    const auto* found = std::find(std::begin(kKnownKinds), std::end(kKnownKinds), kind);
    const bool isKnown = found != std::end(kKnownKinds);
    dataType = isKnown ? DataTypes(found - kKnownKinds + 1) : DataTypes::BLOB;
    return isKnown;
}

bool ModPropertyBag::TryGetSystemType(DataTypes dataType, const ValueType*& type) {
    type = nullptr;
    if (!IsKnown(dataType)) return false;
    const Kind kind = kKnownKinds[size_t(dataType) - 1];
    if (const auto* primitive = object_stream::PrimitiveOf(kind)) {
        type = &primitive->type();
    } else {
        // Kinds without a primitive must be Text or Guid here; another such kind in the table
        // would be taken for a QUuid.
        type = kind == Kind::Text ? &ValueTypeOf<QString>() : &ValueTypeOf<QUuid>();
    }
    return true;
}

// The value must be of the type that TryGetTypeCode matched to the code, because numbers are
// copied by the size of the value's own type. DeserializeKnown has to mirror each branch.
QByteArray ModPropertyBag::SerializeKnown(DataTypes dataType, const Boxed& value) {
    if (!IsKnown(dataType)) throw StoredDataError("Not a known type.");
    Sink payload;
    if (dataType == DataTypes::STRING) {
        const auto text = value.to<QString>();
        payload.put(!text.isNull());
        if (!text.isNull()) payload.putText(text.toUtf8());
    } else if (dataType == DataTypes::GUID) {
        payload.putGuid(value.to<QUuid>());
    } else if (dataType == DataTypes::CHAR) {
        return value.type()->text(value.data()).toUtf8();
    } else {  // numbers, as they lie in memory
        payload.putBytes(value.data(), value.type()->size);
    }
    return payload.finish();
}

Boxed ModPropertyBag::DeserializeKnown(DataTypes dataType, const QByteArray& payload) {
    const ValueType* type = nullptr;
    if (!TryGetSystemType(dataType, type)) throw StoredDataError("Not a known type.");
    Cursor at(payload);
    switch (dataType) {
        case DataTypes::BOOL:
            // Any byte but 0 counts as true; copying it raw into a bool would be undefined for
            // values above 1.
            return at.get<uint8_t>() != 0;
        case DataTypes::CHAR:
            return at.getChar();
        case DataTypes::DECIMAL:
            return ReadDecimal(at);
        case DataTypes::STRING:
            return ReadText(at);
        case DataTypes::GUID:
            return ReadGuid(at);
        default: {
            const auto number = type->create();
            // Copied rather than cast, since a payload may start at an address that isn't aligned
            // for the number.
            std::memcpy(number.get(), at.take(type->size), type->size);
            return Boxed(*type, number);
        }
    }
}

// False means either that the bytes are no object stream or that they hold null; the value is null
// in both cases.
bool ModPropertyBag::TryDeserializeCustom(const QByteArray& blob, Boxed& value) {
    try {
        value = Utils::BlobToObject(blob);
    } catch (const StoredDataError&) {
        value = Boxed();
    }
    return !value.isNull();
}

// The name is part of the stored format: Reader::readRecord looks for a member called so and
// refuses the stream without it. A null reference there arrives in read() as empty bytes.
const RecordType::Block& ModPropertyBag::storedBlock() {
    static const RecordType::Block block{
        "blob", [](const void* bag) { return static_cast<const ModPropertyBag*>(bag)->write(); },
        [](void* bag, const QByteArray& blob) { static_cast<ModPropertyBag*>(bag)->read(blob); }};
    return block;
}

// The known entries that can be stored and fit.
std::vector<ModPropertyBag::DTO> ModPropertyBag::knownEntries(int64_t& total) const {
    std::vector<DTO> entries;
    for (const auto& [id, value] : _propertiesByID) {
        // BLOB stands for a value without a type too, as TryGetTypeCode isn't called for it.
        DTO entry{id, DataTypes::BLOB, {}};
        try {
            const bool isKnown = value.type() && TryGetTypeCode(*value.type(), entry.type);
            entry.blob = isKnown ? SerializeKnown(entry.type, value) : Utils::ObjectToBlob(value);
        } catch (const StoredDataError& error) {
            Log::Error(QStringLiteral("Could not serialize ModProperty ID=%1: %2").arg(id).arg(error.text()));
            continue;
        } catch (const std::exception& error) {
            Log::Error(QStringLiteral("Unexpected error serializing ModProperty ID=%1: %2")
                           .arg(id)
                           .arg(QString::fromUtf8(error.what())));
            continue;
        }
        // Tested before the running total, so that one huge value is skipped and doesn't end the
        // loop. With a limit of 100 and sizes 60, 120, 30 and 20, the second is skipped, the third
        // makes 90, and the fourth would make 110 and stops it.
        if (entry.blob.size() > MaxTotalSize) {
            Log::Error(QStringLiteral("Skipping ModProperty ID=%1 (payload too large: %2 bytes)")
                           .arg(id)
                           .arg(entry.blob.size()));
            continue;
        }
        if (total + entry.blob.size() > MaxTotalSize) {
            Log::Error(QStringLiteral("Stopping ModPropertyBag write: total payload exceeds %1 bytes.")
                           .arg(MaxTotalSize));
            break;
        }
        total += entry.blob.size();
        entries.push_back(std::move(entry));
    }
    return entries;
}

// Known entries get the space first; unknown ones fill what is left, up to the first that doesn't
// fit. Of five, if the third is too much, two are kept and three reported as trimmed.
QByteArray ModPropertyBag::write() const {
    int64_t total = 0;
    std::vector<DTO> entries = knownEntries(total);
    size_t taken = 0;
    for (; taken < _unknownEntries.size(); ++taken) {
        total += _unknownEntries[taken].blob.size();
        if (total > MaxTotalSize) break;
        entries.push_back(_unknownEntries[taken]);
    }
    if (taken < _unknownEntries.size()) {
        Log::Warning(QStringLiteral("Trimmed %1 unknown entries to fit %2 bytes.")
                         .arg(_unknownEntries.size() - taken)
                         .arg(MaxTotalSize));
    }
    // Sorting makes the order independent of that in the map. It is stable, so a known entry stays
    // before an unknown one with the same key.
    std::stable_sort(entries.begin(), entries.end(),
                     [](const DTO& a, const DTO& b) { return a.key < b.key; });

    Sink blob;
    blob.put(int32_t(entries.size()));
    for (const DTO& entry : entries) {
        blob.put(entry.key);
        blob.put(entry.type);
        blob.put(int32_t(entry.blob.size()));
        blob.putBytes(entry.blob.constData(), size_t(entry.blob.size()));
    }
    return blob.finish();
}

void ModPropertyBag::read(const QByteArray& blob) {
    Clear();
    if (blob.isEmpty()) return;
    Cursor at(blob);
    const auto count = at.get<int32_t>();
    if (count < 0 || count > MaxEntries) throw StoredDataError("Corrupted ModPropertyBag: invalid count.");
    int64_t total = 0;
    for (int32_t i = 0; i < count; ++i) {
        DTO entry{at.get<uint32_t>(), at.get<DataTypes>(), {}};
        const auto length = at.get<int32_t>();
        // The sign is tested first, because a negative length cast to size_t would turn into a
        // huge one.
        if (length < 0 || size_t(length) > at.left()) {
            throw StoredDataError("Corrupted ModPropertyBag: invalid payload length.");
        }
        total += length;
        if (total > MaxTotalSize) throw StoredDataError("Corrupted ModPropertyBag: total payload too large.");
        // This constructor copies the bytes, so an entry that is kept as unknown doesn't depend on
        // the blob.
        entry.blob = QByteArray(at.take(size_t(length)), length);
        readEntry(entry);
    }
}

// An entry ends up either as a property or, with its type and bytes unchanged, among the unknown
// ones, so that write() can store it again.
void ModPropertyBag::readEntry(const DTO& entry) {
    Boxed value;
    const ValueType* type = nullptr;
    if (!TryGetSystemType(entry.type, type)) {
        if (TryDeserializeCustom(entry.blob, value)) {
            _propertiesByID[entry.key] = value;
            return;
        }
        Log::Error(QStringLiteral("Could not deserialize ModProperty ID=%1").arg(entry.key));
        _unknownEntries.push_back(entry);
        return;
    }
    try {
        value = DeserializeKnown(entry.type, entry.blob);
    } catch (const StoredDataError&) {
        // The bytes are too few for the type: perhaps they hold an object after all.
        if (!TryDeserializeCustom(entry.blob, value)) {
            Log::Error(QStringLiteral("Could not deserialize ModProperty with ID=%1").arg(entry.key));
        }
        // An object of another type than the code names isn't taken as the property; the raw entry
        // is kept instead.
        if (value.isNull() || value.type() != type) {
            _unknownEntries.push_back(entry);
            return;
        }
    }
    _propertiesByID[entry.key] = value;
}
