// What a reply allows the client to do next: send a large body, or change to a WebSocket.
#pragma once

#include "online/records/web_message.h"

#include <QUuid>

struct Admission {
    QUuid account;
    qint64 mostBody = 0;  // bytes that the client may send now

    // For a client that changes to a WebSocket
    enum Place { Rooms, Chat } place = Rooms;
    QString name;
    QString version, calls;  // of the client's game, and the form in which it writes calls
    QString token;
};

struct FrontReply : WebReply {
    FrontReply(WebReply reply, Admission admission = {})
        : WebReply(std::move(reply)), admission(std::move(admission)) {}
    Admission admission;
};
