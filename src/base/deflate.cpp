/*
 * Packs and unpacks whole buffers in memory through libdeflate, which needs the room for its
 * output up front: packing asks for an upper bound, while unpacking guesses and tries again with
 * more room.
 */
#include "base/deflate.h"

#include <libdeflate.h>
#include <memory>

QByteArray Deflate(const QByteArray& bytes) {
    const std::unique_ptr<libdeflate_compressor, decltype(&libdeflate_free_compressor)> compressor(
        libdeflate_alloc_compressor(1), &libdeflate_free_compressor);
    const auto size = static_cast<size_t>(bytes.size());
    // With room for the worst case, compression can't fail for lack of space; the surplus is cut
    // off afterwards.
    QByteArray packed(qsizetype(libdeflate_deflate_compress_bound(compressor.get(), size)),
                      Qt::Uninitialized);
    packed.truncate(qsizetype(libdeflate_deflate_compress(
        compressor.get(), bytes.constData(), size, packed.data(), static_cast<size_t>(packed.size()))));
    return packed;
}

std::optional<QByteArray> Inflate(const QByteArray& bytes, qsizetype limit, qsizetype* end) {
    const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> decompressor(
        libdeflate_alloc_decompressor(), &libdeflate_free_decompressor);
    QByteArray room;
    // Each try starts again from the first byte. With a limit of 10000, 100 bytes get 4096, then
    // 10000 bytes of room, and then the answer is nothing.
    for (qsizetype size = std::max<qsizetype>(bytes.size() * 8, 4096);; size *= 4) {
        size = std::min(size, limit);
        room.resize(size);
        size_t read = 0, written = 0;
        const auto result = libdeflate_deflate_decompress_ex(decompressor.get(), bytes.constData(),
                                                             static_cast<size_t>(bytes.size()), room.data(),
                                                             static_cast<size_t>(size), &read, &written);
        if (result == LIBDEFLATE_SUCCESS) {
            room.truncate(qsizetype(written));
            // Bytes after the stream are no error; this count lets the caller find them.
            if (end) *end = qsizetype(read);
            return room;
        }
        if (result != LIBDEFLATE_INSUFFICIENT_SPACE || size >= limit) return std::nullopt;
    }
}

uint32_t Crc32(QByteArrayView bytes) {
    return libdeflate_crc32(0, bytes.data(), size_t(bytes.size()));
}
