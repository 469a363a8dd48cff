#include "core/persistence/object_blob.h"

#include "base/deflate.h"

namespace Utils {
namespace {

constexpr qsizetype kMaxInflated = 256 << 20;  // some twenty times the largest map

}  // namespace

QByteArray ObjectToBlob(const Boxed&) {
    throw StoredDataError("Writing isn't there yet.");
}

Boxed BlobToObject(const QByteArray&) {
    throw StoredDataError("Reading isn't there yet.");
}

QByteArray ConvertObjectToByteArray(const Boxed& object) {
    return Compress(ObjectToBlob(object));
}

Boxed ConvertByteArrayToObject(const QByteArray& bytes) {
    return BlobToObject(bytes);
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
