// Counts the frames of a WebSocket as they come in. The WebSocket itself tells of messages and pongs, but
// neither of pings, which it answers, nor of pieces, which it keeps.
#pragma once

#include <QTcpSocket>

class FrameCount {
  public:
    struct Heard {
        int frames = 0;
        double bytes = 0;  // as the heads of the frames announce them
    };
    Heard Count(QTcpSocket& wire);  // counts what has come, before the WebSocket reads it
    // Called after the WebSocket has read.
    void NoteUnread(const QTcpSocket& wire) { unread_ = wire.bytesAvailable(); }

  private:
    qint64 unread_ = 0;  // bytes that were counted, and lie there still
    quint64 rest_ = 0;   // bytes of the last frame that are still to come
    QByteArray head_;    // the head of the next frame, as far as it has come
};
