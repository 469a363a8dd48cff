// What a rude player's program can put into a call: small on its way, and dear for whoever reads it.
#pragma once

#include "base/deflate.h"
#include "base/random.h"

#include <QtEndian>

class RudeCalls {
  public:
    explicit RudeCalls(unsigned seed) : dice_(seed) {}

    // As large as the service lets a call be.
    QByteArray Make() {
        constexpr int kMostUnpacked = 17 << 20, kMostPacked = 1'000'000;
        const int size = kMostUnpacked >> dice_.range(0, 12);
        QByteArray packed = Deflate(MakeStream(size));
        if (dice_.range(0, 10) == 0) packed.truncate(packed.size() / 2);
        packed.truncate(kMostPacked);
        return packed;
    }

  private:
    enum : char {
        kArray = 0x10,
        kNumbers = 0x0F,
        kText = 0x06,
        kReference = 0x09,
        kNull = 0x0A,
        kNulls = 0x0E
    };

    static QByteArray Number(int32_t number) {
        QByteArray bytes(sizeof number, 0);
        qToLittleEndian(number, bytes.data());
        return bytes;
    }
    QByteArray Head(char kind, int count) { return kind + Number(++last_) + Number(count); }

    // Lists that lie in each other, and in the innermost what takes longest to read.
    QByteArray MakeStream(int size) {
        last_ = 0;
        QByteArray stream = QByteArray::fromHex("0001000000FFFFFFFF0100000000000000");
        for (int depth = dice_.range(1, 32); depth > 1; --depth) stream += Head(kArray, 1);
        return stream + MakeMuch(size) + '\x0B';
    }
    QByteArray MakeMuch(int size) {
        constexpr char kPrimitives[] = {1, 2, 3, 5, 8, 13};
        switch (dice_.range(0, 5)) {
            case 0:
                return Head(kNumbers, size) + kPrimitives[dice_.range(0, std::size(kPrimitives))] +
                       QByteArray(size, dice_.range(0, 2) ? 'x' : '\0');
            case 1:
                return Head(kArray, size) + kNulls + Number(size);
            case 2:
                return Head(kArray, size) + QByteArray(size, kNull);
            case 3: {  // many refer to one
                const int count = size / 5;
                QByteArray list =
                    Head(kArray, count) + kText + Number(++last_) + '\x40' + QByteArray(64, 'x');
                const QByteArray again = kReference + Number(last_);
                return list + again.repeated(count - 1);
            }
            default: {  // short lists
                const int count = size / 15;
                QByteArray list = Head(kArray, count);
                for (int i = 0; i < count; i++) list += Head(kNumbers, 5) + '\x03' + QByteArray(5, 'x');
                return list;
            }
        }
    }

    Random dice_;
    int32_t last_ = 0;
};
