#include "i18n/locale_base.h"

#include "ports/preferences.h"

namespace {

QString Static(const char16_t* text, int length) {
    return QString::fromRawData(reinterpret_cast<const QChar*>(text), length);
}

// "Quicksave - shortcut: {Quicksave}" names the key that the player has bound to that action, if there is
// one.
QString WithBoundKey(const QString& text) {
    const qsizetype brace = text.lastIndexOf('{');
    const QString action = text.mid(brace + 1, text.size() - brace - 2);
    if (action == "0") return text;
    const QString key = Preferences::KeyOf(action);
    return key.isEmpty() ? text.section(" - ", 0, -2) : text.left(brace) + key;
}

}  // namespace

Locale_Base::Locale_Base(GameLanguages language, const char16_t* translator, std::span<const LocaleRow> rows)
    : translator(translator ? QString::fromUtf16(translator) : QString()), language(language) {
    keyValuePairs.reserve(rows.size());
    for (const LocaleRow& row : rows) {
        const QString text = Static(row.text, row.textLength);
        keyValuePairs.insert(Static(row.key, row.keyLength), text.endsWith('}') ? WithBoundKey(text) : text);
    }
}
