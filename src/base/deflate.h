// Raw DEFLATE, without a zlib or gzip frame: the envelope of saves and messages.
#pragma once

#include <QByteArray>

#include <cstdint>
#include <optional>

QByteArray Deflate(const QByteArray& bytes);  // at the fastest level

// Nothing when the bytes are no complete DEFLATE stream or inflate past the limit. `end` gets the place where
// the stream ended.
std::optional<QByteArray> Inflate(const QByteArray& bytes, qsizetype limit, qsizetype* end = nullptr);

uint32_t Crc32(QByteArrayView bytes);
