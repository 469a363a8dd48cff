// Numbers and texts as stored bytes, read and written one after the other.
#pragma once

#include "core/persistence/boxed.h"
#include "core/persistence/object_stream.h"

#include <QByteArray>
#include <QtEndian>

#include <cstring>

namespace object_stream {

static_assert(Q_BYTE_ORDER == Q_LITTLE_ENDIAN, "numbers are copied as they lie in memory");

// A place in the bytes. Reading past their end throws StoredDataError.
class Cursor {
  public:
    Cursor() = default;
    Cursor(const char* at, const char* end) : at_(at), end_(end) {}
    explicit Cursor(const QByteArray& bytes) : Cursor(bytes.constData(), bytes.constData() + bytes.size()) {}

    template <typename N>
    N get() {
        N number;
        std::memcpy(&number, take(sizeof number), sizeof number);
        return number;
    }
    const char* take(size_t size) {
        if (size > left()) throw StoredDataError("The object stream ends too early.");
        return std::exchange(at_, at_ + size);
    }
    // A number of things of which each takes at least so many bytes.
    size_t getCount(size_t leastSize);
    QByteArray getText();             // UTF-8, without copying it
    const Primitive& getPrimitive();  // by its code
    char16_t getChar();               // a character in UTF-8
    void skip(const Primitive& primitive);
    void skipChar();

    // The kind of the record that comes next. Libraries may stand before any record and are read over: what
    // they are called doesn't matter.
    RecordKind next() {
        for (;;) {
            const auto kind = Cursor(*this).get<RecordKind>();
            if (kind != RecordKind::Library) return kind;
            take(1 + sizeof(int32_t));
            getText();
        }
    }
    // The length of the row of nulls that starts here, read over; 0 when there is none.
    size_t takeNulls();

    const char* at() const { return at_; }
    size_t left() const { return size_t(end_ - at_); }

  private:
    const char* at_ = nullptr;
    const char* end_ = nullptr;
};

// The bytes written so far. A QByteArray would check far more at each number.
class Sink {
  public:
    template <typename N>
    void put(N number) {
        std::memcpy(take(sizeof number), &number, sizeof number);
    }
    void putBytes(const void* from, size_t size) {
        if (size) std::memcpy(take(size), from, size);
    }
    void putText(const QByteArray& utf8);
    void putGuid(const QUuid& guid);
    QByteArray finish() {
        bytes_.truncate(qsizetype(used_));
        return std::move(bytes_);
    }

  private:
    char* take(size_t size) {
        if (used_ + size > size_t(bytes_.size())) bytes_.resize(qsizetype((used_ + size) * 2));
        char* at = bytes_.data() + used_;
        used_ += size;
        return at;
    }
    QByteArray bytes_;
    size_t used_ = 0;
};

}  // namespace object_stream
