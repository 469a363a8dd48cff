#include "i18n/locale_base.h"

#include "i18n/key_label.h"
#include "ports/preferences.h"

#include <QRegularExpression>

#include <algorithm>

namespace {

QString Static(const char16_t* text, int length) {
    return QString::fromRawData(reinterpret_cast<const QChar*>(text), length);
}

// A key at the end of a text that isn't bound: the words that lead to it go too.
QString WithoutKey(const QString& text, qsizetype brace) {
    qsizetype lead = 0;
    for (const char16_t* mark : {u" - ", u" – ", u" — ", u"("}) {
        lead = std::max(lead, text.lastIndexOf(QString::fromUtf16(mark), brace));
    }
    return lead > 0 ? text.left(lead).trimmed() : text;  // other words in braces are for the game
}

// "Quicksave - shortcut: {Quicksave}", "Undo ({Undo})" and "Move with {MoveCameraUp} and {MoveCameraDown}."
// name the keys that the player has bound to these actions. {0} and {player} are filled in later.
QString WithBoundKeys(QString text, const Translation& translate) {
    static const QRegularExpression kAction("\\{([A-Z]\\w*)\\}");
    QRegularExpressionMatch action;
    for (qsizetype at = 0; text.indexOf(kAction, at, &action) >= 0;) {
        const qsizetype brace = action.capturedStart(), end = action.capturedEnd();
        QString key = KeyLabel(Preferences::KeyOf(action.captured(1)), translate);
        if (key.isEmpty() && end >= text.size() - 1) return WithoutKey(text, brace);
        if (key.isEmpty()) key = QChar(0x2013);
        text.replace(brace, end - brace, key);
        at = brace + key.size();
    }
    return text;
}

}  // namespace

Locale_Base::Locale_Base(GameLanguages language, const char16_t* translator, std::span<const LocaleRow> rows)
    : translator(translator ? QString::fromUtf16(translator) : QString()), language(language) {
    keyValuePairs.reserve(rows.size());
    for (const LocaleRow& row : rows) {
        keyValuePairs.insert(Static(row.key, row.keyLength), Static(row.text, row.textLength));
    }
    // This table isn't the active one yet.
    const Translation translate = [this](const QString& key) { return keyValuePairs.value(key, key); };
    for (auto& [key, text] : keyValuePairs) {
        if (text.contains('{')) text = WithBoundKeys(text, translate);
    }
}
