/*
 * Shows printable keys as their capital character and others by name, split into words; None gives
 * an empty text.
 */
#include "host/key_label.h"

#include <QRegularExpression>

QString KeyLabel(KeyCode key) {
    const int code = int(key);
    if (code > int(KeyCode::Space) && code < int(KeyCode::Delete)) return QString(QChar(code)).toUpper();
    // Matches a place, not a letter, so a space is put in and nothing is lost.
    static const QRegularExpression kWordStart("(?<=[a-z])(?=[A-Z0-9])");
    return key == KeyCode::None ? QString() : KeyName(key).replace(kWordStart, " ");
}
