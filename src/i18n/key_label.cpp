/*
 * Turns a key into the text that the player reads: character keys become their own capital, keypad
 * keys a translated pattern with a sign put in, and the rest a translated name or, failing that,
 * the key's own name split into words.
 */
#include "i18n/key_label.h"

#include <QRegularExpression>

namespace {

QString KeypadLabel(KeyCode key, const Translation& translate) {
    // The signs follow the key codes from Keypad0 on, so a code 11 above it gives "/".
    constexpr char kSigns[] = "0123456789./*-+ =";
    const QString sign = key == KeyCode::KeypadEnter
                             ? translate("key.Return")
                             : QString(QLatin1Char(kSigns[int(key) - int(KeyCode::Keypad0)]));
    return translate("key.keypad").replace("{0}", sign);
}

}  // namespace

QString KeyLabel(KeyCode key, const Translation& translate) {
    if (key == KeyCode::None) return {};
    if (key > KeyCode::Space && key < KeyCode::Delete) return QString(QChar(int(key))).toUpper();
    if (int(key) > kOtherLetters) return QChar(int(key) - kOtherLetters).toUpper();
    if (key >= KeyCode::Keypad0 && key <= KeyCode::KeypadEquals) return KeypadLabel(key, translate);
    const QString textKey = "key." + KeyName(key);
    const QString name = translate(textKey);
    if (name != textKey) return name;
    static const QRegularExpression kWordStart("(?<=[a-z])(?=[A-Z0-9])");
    return KeyName(key).replace(kWordStart, " ");  // "F5" and "Scroll Lock" are called so everywhere
}
