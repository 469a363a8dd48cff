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
    void NoteUnread(const QTcpSocket& wire) { unread_ = wire.bytesAvailable(); }  // after it has read

  private:
    qint64 unread_ = 0;  // bytes that were counted, and lie there still
    quint64 rest_ = 0;   // of the last frame, still to come
    QByteArray head_;    // of the next one, as far as it is here
};
