// What client and service say by a line to rooms or chat: a record below its name, {"left":{"why":"…"}}.
//
//     const QByteArray text = LineMessage::Write(RoomMessages::Left{.why = why});
//     if (const auto left = LineMessage(text).as<RoomMessages::Left>()) ...
#pragma once

#include "online/records/json.h"

#include <QJsonValue>

#include <optional>

class LineMessage {
  public:
    explicit LineMessage(const QByteArray& text);

    // None if this is another message, or a member is of the wrong kind. Members that the text lacks are as
    // in a new one.
    template <typename M>
    std::optional<M> as() const {
        M message;
        if (name_ != QLatin1String(M::record().storedName())) return {};
        if (!json::Read(ValueTypeOf<M>(), &message, content_)) return {};
        return message;
    }

    template <typename M>
    static QByteArray Write(const M& message) {
        return "{\"" + QByteArray(M::record().storedName()) + "\":" + ToJson(message) + '}';
    }

  private:
    QString name_;
    QJsonValue content_;
};
