// What a button does, and the key that does the same: "Undo the last move of the unit (U)".
#pragma once

#include "core/settings/player_settings.h"
#include "i18n/key_label.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"

// Some texts name their key by themselves: "Undo (U)", "Select next unit - shortcut: Tab".
inline bool EndsWithKey(QString text, const QString& label) {
    if (text.endsWith(')')) text.chop(1);
    return text.endsWith(' ' + label) || text.endsWith('(' + label);
}

inline QString WithKey(const QString& textKey, KeyCode PlayerSettings::*key) {
    const QString text = Translate(textKey);
    QString label = key ? KeyLabel(PlayerSettings::Instance().*key) : QString();
    if (label.isEmpty() || EndsWithKey(text, label)) return text;
    label.replace(' ', QChar::Nbsp);  // no line ends within a key
    return text + " (" + label.toHtmlEscaped() + ')';
}

// For a button that stays: its tooltip follows changes of the language.
inline void ExplainWithKey(Control& control, const char* textKey, KeyCode PlayerSettings::*key = nullptr) {
    LocalizeTooltip(control, [textKey, key] { return WithKey(textKey, key); });
}
