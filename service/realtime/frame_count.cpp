/*
 * Walks over the bytes that are new on the socket, gathers each frame's head byte by byte and
 * skips the content, while rest_ and head_ carry an unfinished frame over to the next call.
 */
#include "service/realtime/frame_count.h"

#include <QtEndian>

namespace {

// Size of a frame's head, as far as its first two bytes tell.
qsizetype HeadSize(const QByteArray& head) {
    constexpr int kMasked = 0x80, kSize = 0x7F;
    if (head.size() < 2) return 2;
    const int size = head[1] & kSize;
    // A masked frame with size 126 has a head of 2 + 2 + 4 = 8 bytes.
    return 2 + (size == 126 ? 2 : size == 127 ? 8 : 0) + (head[1] & kMasked ? 4 : 0);
}

quint64 ContentSize(const QByteArray& head) {
    const int size = head[1] & 0x7F;
    if (size == 126) return qFromBigEndian<quint16>(head.constData() + 2);
    if (size == 127) return qFromBigEndian<quint64>(head.constData() + 2);
    return quint64(size);
}

}  // namespace

FrameCount::Heard FrameCount::Count(QTcpSocket& wire) {
    Heard heard;
    const qint64 there = wire.bytesAvailable();
    const auto fresh = quint64(std::max<qint64>(0, there - unread_));
    if (fresh <= rest_) {
        rest_ -= fresh;
        return heard;
    }
    // Peeking leaves the bytes for the WebSocket to read.
    const QByteArray bytes = wire.peek(there);
    for (qsizetype at = bytes.size() - qsizetype(fresh - rest_); at < bytes.size();) {
        head_ += bytes[at++];
        // HeadSize asks for 2 bytes at first, and for more once those tell the length.
        if (head_.size() < HeadSize(head_)) continue;
        const quint64 size = ContentSize(head_), left = quint64(bytes.size() - at);
        ++heard.frames;
        heard.bytes += double(size);
        rest_ = size > left ? size - left : 0;
        at += qsizetype(std::min(size, left));
        head_.clear();
    }
    return heard;
}
