#include "i18n/locale_base.h"

#include "ports/preferences.h"

#include <algorithm>

namespace {

QString Static(const char16_t* text, int length) {
    return QString::fromRawData(reinterpret_cast<const QChar*>(text), length);
}

// "Quicksave - shortcut: {Quicksave}" or "Undo ({Undo})" names the key that the player has bound to that
// action. Without one, the words that lead to it go too.
QString WithBoundKey(const QString& text) {
    const qsizetype brace = text.lastIndexOf('{');
    const qsizetype end = text.indexOf('}', brace);
    const QString action = text.mid(brace + 1, end - brace - 1);
    if (action.isEmpty() || !action.front().isUpper()) return text;  // {0} and {player} are filled in later
    const QString key = Preferences::KeyOf(action);
    if (!key.isEmpty()) return text.left(brace) + key + text.mid(end + 1);
    qsizetype lead = 0;
    for (const char16_t* mark : {u" - ", u" – ", u" — ", u"("}) {
        lead = std::max(lead, text.lastIndexOf(QString::fromUtf16(mark), brace));
    }
    return lead > 0 ? text.left(lead).trimmed() : text;  // other words in braces are for the game
}

}  // namespace

Locale_Base::Locale_Base(GameLanguages language, const char16_t* translator, std::span<const LocaleRow> rows)
    : translator(translator ? QString::fromUtf16(translator) : QString()), language(language) {
    keyValuePairs.reserve(rows.size());
    for (const LocaleRow& row : rows) {
        const QString text = Static(row.text, row.textLength);
        keyValuePairs.insert(Static(row.key, row.keyLength), text.contains('{') ? WithBoundKey(text) : text);
    }
}
