#include "core/persistence/object_blob.h"

#include "base/deflate.h"

namespace Utils {
namespace {

constexpr qsizetype kMaxInflated = 256 << 20;  // some twenty times the largest map

}  // namespace

QByteArray ConvertObjectToByteArray(const Boxed& object) {
    return Compress(ObjectToBlob(object));
}

Boxed ConvertByteArrayToObject(const QByteArray& bytes) {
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

QByteArray Decompress(const QByteArray& bytes) {
    auto inflated = Inflate(bytes, kMaxInflated);
    if (!inflated) throw StoredDataError("The data is no valid DEFLATE stream.");
    return *std::move(inflated);
}

}  // namespace Utils
