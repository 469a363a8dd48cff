/*
 * Packs object graphs into DEFLATE streams and unpacks them, on top of ObjectToBlob and
 * BlobToObject, which handle the plain stream. Reading tests the check sum first if there is one,
 * then tries the bytes as compressed and after that as plain. The functions share no state.
 */
#include "core/persistence/object_blob.h"

#include "base/deflate.h"

namespace Utils {
namespace {

constexpr qsizetype kMaxInflated = 256 << 20;  // some twenty times the largest map

// Behind the check sum at the end of a file. An object stream can't end so.
constexpr const char* kCheckSumMark = "CRC";

// Always 11 bytes: eight hex digits, padded with zeros, and the mark. A sum of 0x1A2B gives
// "00001a2bCRC". RefuseDamage relies on the fixed length to cut the tail off.
QByteArray CheckSumOf(QByteArrayView bytes) {
    return QByteArray::number(Crc32(bytes), 16).rightJustified(8, '0') + kCheckSumMark;
}

}  // namespace

void RefuseDamage(const QByteArray& bytes) {
    const qsizetype size = CheckSumOf({}).size();
    if (bytes.endsWith(kCheckSumMark) && bytes.size() > size &&
        bytes.last(size) != CheckSumOf(QByteArrayView(bytes).chopped(size))) {
        throw StoredDataError("The data is damaged: its check sum differs.");
    }
}

QByteArray ConvertObjectToByteArray(const Boxed& object) {
    return Compress(ObjectToBlob(object));
}

Boxed ConvertByteArrayToObject(const QByteArray& bytes) {
    RefuseDamage(bytes);
    try {
        return BlobToObject(Decompress(bytes));
    } catch (const StoredDataError&) {
        // Settings and data stores aren't compressed.
    }
    try {
        return BlobToObject(bytes);
    } catch (const StoredDataError& error) {
        throw StoredDataError("The save is neither a valid DEFLATE stream nor a valid raw object stream.",
                              error);
    }
}

QByteArray Compress(const QByteArray& bytes) {
    return Deflate(bytes);
}

QByteArray WithCheckSum(const QByteArray& compressed) {
    return compressed + CheckSumOf(compressed);
}

QByteArray Decompress(const QByteArray& bytes) {
    auto inflated = Inflate(bytes, kMaxInflated);
    if (!inflated) throw StoredDataError("The data is no valid DEFLATE stream.");
    return *std::move(inflated);
}

}  // namespace Utils
