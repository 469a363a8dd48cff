#include "core/world/unread_message.h"

#include "core/persistence/record.h"

// Programs that don't know a class refuse the whole file. So this one goes by the name of another that holds
// news; its members tell the two apart.
const RecordType& UnreadMessage::record() {
    static const RecordType type =
        RecordType::of<UnreadMessage>("Notification", RecordType::Class,
                                      {
                                          Field("Text", &UnreadMessage::text),
                                          Field("Readers", &UnreadMessage::readers),
                                          Field("Country", &UnreadMessage::country),
                                          Field("Other", &UnreadMessage::other),
                                          Field("Day", &UnreadMessage::day),
                                      });
    return type;
}

MessageKind KindOf(const UnreadMessage& message) {
    if (!message.country.isEmpty()) return MessageKind::News;
    return message.text.isEmpty() ? MessageKind::Briefing : MessageKind::Story;
}
