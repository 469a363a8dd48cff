// A player's line to rooms or chat, whatever carries it: a WebSocket, or a pair in memory.
#pragma once

#include "online/records/line_message.h"

#include <QUuid>

class Link {
  public:
    virtual ~Link() = default;
    virtual void SendText(const QByteArray& json) = 0;
    virtual void SendBytes(const QByteArray& bytes) = 0;
    virtual void Close() = 0;  // what the client still says is ignored; Lose is called later

    template <typename M>
    void Send(const M& message) {
        SendText(LineMessage::Write(message));
    }

    // As the token says
    QUuid account;
    QString name;
    QString version;        // of the game: only players of the same meet
    QString calls;          // the form in which it writes calls: only devices with the same play together
    int device = 0;         // tells the devices of one player apart
    bool isSilent = false;  // the client should have answered by now: the program hangs, or the line
};
