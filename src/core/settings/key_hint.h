// What a button does, and the key that does the same: "Undo the last move of the unit (U)".
#pragma once

#include "core/settings/player_settings.h"
#include "i18n/key_label.h"
#include "i18n/localization_manager.h"
#include "i18n/scene_translator.h"

inline QString WithKey(const QString& textKey, KeyCode PlayerSettings::*key) {
    const QString text = LocalizationManager::Translate(textKey);
    const QString label = key ? KeyLabel(PlayerSettings::Instance().*key) : QString();
    return label.isEmpty() ? text : text + " (" + label.toHtmlEscaped() + ')';
}

// For a button that stays: its tooltip follows the language.
inline void ExplainWithKey(Control& control, const char* textKey, KeyCode PlayerSettings::*key = nullptr) {
    LocalizeTooltip(control, [textKey, key] { return WithKey(textKey, key); });
}
