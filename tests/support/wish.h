// What programs say to rooms and chat, written by hand: {"join":{"room":"Mika7"}}.
#pragma once

#include "online/records/room_messages.h"

#include <QJsonDocument>

inline QByteArray WriteByHand(const char* message, const QJsonObject& content) {
    return QJsonDocument(QJsonObject{{message, content}}).toJson(QJsonDocument::Compact);
}
// As a program of today
inline QByteArray Wish(const char* message, QJsonObject content) {
    content["protocol"] = RoomMessages::kProtocol;
    return WriteByHand(message, content);
}
