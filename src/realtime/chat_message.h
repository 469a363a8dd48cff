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

// For a text in another script that is about to be sent to the English channel: the advice, in that text's
// language, to use the channel of that language. Empty for all other texts.
QString FindOtherChannel(const QString& text);
