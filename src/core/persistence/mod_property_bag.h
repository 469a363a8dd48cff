// Data that mods attach to a game or to the player's settings: values of any stored type under text keys.
#pragma once

#include "core/persistence/boxed.h"

namespace Utils {

// The number of a key in stored bags: the same for every spelling of its letters and outer blanks.
uint32_t ComputeKeyID32(const QString& key);
uint64_t ComputeKeyID64(const QString& key);

}  // namespace Utils

class ModPropertyBag {
  public:
    static const RecordType& record();
    static const RecordType::Block& storedBlock();

    static constexpr int32_t MaxEntries = 1024;
    static constexpr int32_t MaxTotalSize = 4194304;  // bytes in a stored bag, and in one value

    enum class DataTypes : uint8_t {
        BOOL = 1,
        SBYTE = 2,
        BYTE = 3,
        CHAR = 4,
        SHORT = 5,
        USHORT = 6,
        INT = 7,
        UINT = 8,
        LONG = 9,
        ULONG = 10,
        FLOAT = 11,
        DOUBLE = 12,
        DECIMAL = 13,
        STRING = 14,
        GUID = 15,
        BLOB = 99
    };
    // An entry that this program can't decode. It is kept and written back as it came.
    struct DTO {
        uint32_t key;
        DataTypes type;
        QByteArray blob;
    };

    int32_t CountKnowns() const { return int32_t(_propertiesByID.size()); }
    int32_t CountUnknowns() const { return int32_t(_unknownEntries.size()); }
    int32_t CountTotal() const { return CountKnowns() + CountUnknowns(); }
    bool IsEmpty() const { return CountTotal() == 0; }
    // By the numbers of their keys.
    const OrderedMap<uint32_t, Boxed>& knowns() const { return _propertiesByID; }
    const std::vector<DTO>& unknowns() const { return _unknownEntries; }

    bool HasKey(const QString& key, bool includeUnknowns) const;
    bool Remove(const QString& key);
    bool RemoveUnknownByID(uint32_t id);
    void Clear();

    // False, with the value at its default, when the key is missing or holds another type.
    template <typename T>
    bool TryGet(const QString& key, T& value) const {
        const Boxed* entry = _propertiesByID.find(Utils::ComputeKeyID32(key));
        const bool isFound = entry && entry->is<T>();
        value = isFound ? entry->to<T>() : T();
        return isFound;
    }
    // False only when the bag is full. An entry that can't be decoded may have to make room.
    bool TrySet(const QString& key, const Boxed& value, bool preferKnownOverUnknown = false);

    // How it is stored
    static bool TryGetTypeCode(const ValueType& type, DataTypes& dataType);
    static bool TryGetSystemType(DataTypes dataType, const ValueType*& type);
    static QByteArray SerializeKnown(DataTypes dataType, const Boxed& value);
    static Boxed DeserializeKnown(DataTypes dataType, const QByteArray& payload);
    static bool TryDeserializeCustom(const QByteArray& blob, Boxed& value);

  private:
    QByteArray write() const;
    void read(const QByteArray& blob);
    void readEntry(const DTO& entry);
    std::vector<DTO> knownEntries(int64_t& total) const;

    OrderedMap<uint32_t, Boxed> _propertiesByID;
    std::vector<DTO> _unknownEntries;
    QHash<uint32_t, QString> _firstKeyString;  // to tell when two keys have one number
};
