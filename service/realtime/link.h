// A player's line to rooms or chat, whatever carries it: a WebSocket, or a pair in memory.
#pragma once

#include "online/records/line_message.h"

#include <QUuid>

class Link {
  public:
    virtual ~Link() = default;
    virtual void SendText(const QByteArray& json) = 0;
    virtual void SendBytes(const QByteArray& bytes) = 0;
    virtual void Close() = 0;  // the far end hears of it; nobody here does

    template <typename M>
    void Send(const M& message) {
        SendText(LineMessage::Write(message));
    }

    // As the token says
    QUuid account;
    QString name;
    QString version;        // of the game: only players of the same meet
    QString calls;          // how it writes them: only those with the same play together
    int device = 0;         // which of the player's, as it says itself
    bool isSilent = false;  // it should have answered by now: his program hangs, or his line
};
