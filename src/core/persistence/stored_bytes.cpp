/*
 * Reads and writes the parts of an object stream whose length varies: counts, texts, characters
 * and rows of nulls. Cursor moves forward over bytes that it doesn't own and takes them through a
 * check against their end, while Sink appends to a buffer of its own. Both put a text's length
 * before it, seven bits to a byte, the lowest first.
 */
#include "core/persistence/stored_bytes.h"

namespace object_stream {

size_t Cursor::getCount(size_t leastSize) {
    const auto count = get<int32_t>();
    // Dividing can't overflow as multiplying could. With 40 bytes left and things of at least 4
    // bytes, a count of 10 passes and 11 throws before a caller makes room for them.
    if (count < 0 || size_t(count) > left() / std::max<size_t>(leastSize, 1)) {
        throw StoredDataError("The object stream tells of more than it holds.");
    }
    return size_t(count);
}

QByteArray Cursor::getText() {
    uint32_t length = 0;
    for (int shift = 0;; shift += 7) {
        const auto byte = get<uint8_t>();
        // The fifth byte may only bring the length up to 31 bits. A set continuation bit fails
        // here too, so the loop ends.
        if (shift == 28 && byte > 0x07) throw StoredDataError("A text of the object stream has no length.");
        length |= uint32_t(byte & 0x7F) << shift;
        if (!(byte & 0x80)) break;
    }
    // The result points into the cursor's bytes and must not outlive them.
    return QByteArray::fromRawData(take(length), qsizetype(length));
}

const Primitive& Cursor::getPrimitive() {
    if (const Primitive* primitive = PrimitiveOf(get<uint8_t>())) return *primitive;
    throw StoredDataError("The object stream holds an unknown kind of number.");
}

void Cursor::skip(const Primitive& primitive) {
    if (primitive.size) {
        take(primitive.size);
    } else if (primitive.kind == ValueType::Kind::Decimal) {
        getText();
    } else {
        skipChar();
    }
}

void Cursor::skipChar() {
    const auto first = get<uint8_t>();
    take(first < 0x80 ? 0 : first < 0xE0 ? 1 : 2);
}

char16_t Cursor::getChar() {
    const char* start = at_;
    skipChar();
    const QString text = QString::fromUtf8(start, at_ - start);
    return text.size() == 1 ? text[0].unicode() : char16_t(QChar::ReplacementCharacter);
}

size_t Cursor::takeNulls() {
    const RecordKind kind = next();
    if (kind != RecordKind::Nulls && kind != RecordKind::Nulls256) return 0;
    // next() only looks at the kind, so its byte is taken here.
    take(1);
    const int32_t count = kind == RecordKind::Nulls ? get<int32_t>() : get<uint8_t>();
    if (count <= 0) throw StoredDataError("The object stream holds an empty row of nulls.");
    return size_t(count);
}

void Sink::putText(const QByteArray& utf8) {
    auto length = uint32_t(utf8.size());
    // 300 becomes 0xAC 0x02: the low seven bits, 44, with the continuation bit, then 2.
    for (; length > 0x7F; length >>= 7) put(uint8_t(length | 0x80));
    put(uint8_t(length));
    putBytes(utf8.constData(), size_t(utf8.size()));
}

void Sink::putGuid(const QUuid& guid) {
    put(guid.data1);
    put(guid.data2);
    put(guid.data3);
    putBytes(guid.data4, sizeof guid.data4);
}

}  // namespace object_stream
