// What players write in the chat: a JSON text of the clients' own, which the service hands on.
#pragma once

#include <QString>

class RecordType;

struct ChatMessageData {
    static const RecordType& record();

    QString senderNickname;
    QString content;
    QString timeSent;  // UTC, "1939-11-30 06:50:00"
    QString hardwareID;
    QString userID;

    static ChatMessageData Write(const QString& content);  // by this player, now
    // "08:50 Mika: hello", in the reader's time and language, for a label.
    QString GenerateMessageContentForUIDisplay() const;
    bool Mentions(const QString& name) const;  // "@Mika"
};

// The language to which a text belongs that somebody wants to say in English: its players' own words for
// where to say it, or nothing.
QString FindOtherChannel(const QString& text);
