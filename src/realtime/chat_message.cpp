/*
 * Writes a chat message in this player's name, turns a message into a line for a label, looks for
 * mentions in it and picks advice for text in another script. The time travels as UTC text and
 * becomes local time only when the line is built for its reader. The four functions share no state
 * beyond the message itself.
 */
#include "realtime/chat_message.h"

#include "core/persistence/record.h"
#include "core/settings/player_settings.h"
#include "host/controls/markup.h"
#include "host/device.h"
#include "i18n/phrases.h"

#include <QDateTime>
#include <QTimeZone>

// Both writing and parsing use this format, with the C locale, so the text doesn't depend on the
// device's language. A time in another form is shown as TIME_ERROR.
static constexpr char kTime[] = "yyyy-MM-dd HH:mm:ss";

const RecordType& ChatMessageData::record() {
    static const RecordType type =
        RecordType::of<ChatMessageData>("ChatMessageData", RecordType::Structure,
                                        {
                                            Field("senderNickname", &ChatMessageData::senderNickname),
                                            Field("content", &ChatMessageData::content),
                                            Field("timeSent", &ChatMessageData::timeSent),
                                            Field("hardwareID", &ChatMessageData::hardwareID),
                                            Field("userID", &ChatMessageData::userID),
                                        });
    return type;
}

ChatMessageData ChatMessageData::Write(const QString& content) {
    const PlayerSettings& settings = PlayerSettings::Instance();
    return {.senderNickname = settings.Username,
            .content = content,
            .timeSent = QLocale::c().toString(QDateTime::currentDateTimeUtc(), kTime),
            .hardwareID = Device::UniqueId(),
            .userID = settings.UserId.toString(QUuid::WithoutBraces)};
}

QString ChatMessageData::GenerateMessageContentForUIDisplay() const {
    QDateTime time = QLocale::c().toDateTime(timeSent, kTime);
    // The parsed text names no zone, so Qt takes it for local time. This keeps the clock reading
    // and declares it UTC; without it, toLocalTime would change nothing.
    time.setTimeZone(QTimeZone::utc());
    const QString when = time.isValid() ? ClockTime(time.toLocalTime()) : QString("TIME_ERROR");
    // One call of arg fills all three places at once, so a "%1" typed by a player stays as it is.
    return QString("<color=#8d948f>%1</color> <b>%2:</b> %3")
        .arg(when, Markup::Escape(senderNickname), Markup::Escape(content));
}

bool ChatMessageData::Mentions(const QString& name) const {
    const auto isOfName = [](QChar letter) {
        return letter.isLetterOrNumber() || letter == '_' || letter == '-';
    };
    const QString mark = '@' + name;
    // An empty name would leave a bare "@" as the mark, so it never matches. After a longer name
    // the search goes on: for "Mika" in "@Mikado @Mika", the hit at 0 is followed by "d", and the
    // hit at 8 ends with the text and counts.
    for (qsizetype at = content.indexOf(mark); !name.isEmpty() && at >= 0;
         at = content.indexOf(mark, at + 1)) {
        const qsizetype end = at + mark.size();
        if (end == content.size() || !isOfName(content[end])) return true;
    }
    return false;
}

QString FindOtherChannel(const QString& text) {
    struct Script {
        char16_t first, last;
        const char* hint;
    };
    static constexpr Script kScripts[] = {
        {0x0410, 0x044F, "Пожалуйста, используйте «русский» канал для отправки сообщений на русском языке."},
        {0xAC00, 0xD7A3, "한국어로 메시지를 보내시려면 '한국어' 채널을 이용해주세요."},
        {0x4E00, 0x9FFF, "请使用“中文”频道发送中文消息。"},
        {0x3040, 0x30FF, "日本語でメッセージを送信するには「日本語」チャンネルを使用してください。"},
    };
    for (const Script& script : kScripts) {
        // One letter within the range, both ends included, is enough: "ok да" gets the Russian
        // advice.
        const bool isWritten = std::any_of(text.begin(), text.end(), [&](QChar letter) {
            return letter >= script.first && letter <= script.last;
        });
        if (isWritten) return QString::fromUtf8(script.hint);
    }
    return {};
}
