/*
 * Splits a message once into name and content, so that `as` can try several record types on it.
 */
#include "online/records/line_message.h"

#include <QJsonDocument>
#include <QJsonObject>

LineMessage::LineMessage(const QByteArray& text) {
    const QJsonObject message = QJsonDocument::fromJson(text).object();
    // Broken JSON and texts that are no object end here too, with an empty name.
    if (message.isEmpty()) return;
    name_ = message.begin().key();
    content_ = message.begin().value();
}
