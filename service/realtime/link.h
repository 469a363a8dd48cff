// A player's line to rooms or chat, whatever carries it: a WebSocket, or a pair in memory.
#pragma once

#include <QJsonDocument>
#include <QJsonObject>
#include <QUuid>

class Link {
  public:
    virtual ~Link() = default;
    virtual void SendText(const QByteArray& json) = 0;
    virtual void SendBytes(const QByteArray& bytes) = 0;
    virtual void Close() = 0;  // the far end hears of it; nobody here does

    // {"left":{"why":"…"}}: one member, named like the message.
    void Send(const char* message, const QJsonObject& content) { SendText(Write(message, content)); }
    static QByteArray Write(const char* message, const QJsonObject& content) {
        return QJsonDocument(QJsonObject{{message, content}}).toJson(QJsonDocument::Compact);
    }

    // As the token says
    QUuid account;
    QString name;
    QString version;        // of the game: only players of the same meet
    QString calls;          // how it writes them: only those with the same play together
    int device = 0;         // which of the player's, as it says itself
    bool isSilent = false;  // it should have answered by now: his program hangs, or his line
};
