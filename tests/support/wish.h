// What programs say to rooms and chat, written by hand: {"join":{"room":"Mika7"}}.
#pragma once

#include "base/hash.h"
#include "online/records/room_messages.h"

#include <QJsonDocument>

#include <string>

inline QByteArray WriteByHand(const char* message, const QJsonObject& content) {
    return QJsonDocument(QJsonObject{{message, content}}).toJson(QJsonDocument::Compact);
}
// As a program of today, which keeps only the lock of the password that others type
inline QByteArray Wish(const char* message, QJsonObject content) {
    const QString password = content["password"].toString();
    if (message == std::string("create") && !password.isEmpty()) content["password"] = LockOf(password);
    content["protocol"] = RoomMessages::kProtocol;
    return WriteByHand(message, content);
}
