/*
 * Runs the main menu's language picker: a press on the button opens or closes a list built from
 * OfferedLanguages(), and a choice there goes into PlayerSettings, after which flag and translator
 * are refreshed and the list is hidden.
 */
#include "ui/localization_ui.h"

#include "core/settings/player_settings.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/offered_languages.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/sounds.h"

static const InScene<LocalizationUI> kLocalizationUIInScene({Scene::MainMenu},
                                                            {.creation = Creation::OnTheMap});

namespace {

QString GetLocaleIcon(const QString& code) {
    return "UI/Localization/Flags/" + code;
}

}  // namespace

void LocalizationUI::OnCreate() {
    _languageSelectionMenu.SetVisible(false);
    LocalizeTooltip(languages, "txt-language");
    languages.onClick = [this] { ManageLanguagesPanel(); };
}

void LocalizationUI::UpdateActiveLocaleInfos() {
    // The setting holds a language but the flag's path needs its code; without a match the
    // previous flag stays.
    for (const OfferedLanguage& one : OfferedLanguages()) {
        if (one.language == PlayerSettings::Instance().Language)
            _activeLocaleIcon_image.SetPath(GetLocaleIcon(one.code));
    }
    _translator_text = Markup::Escape(LocalizationManager::GetActiveLocaleTranslator());
}

void LocalizationUI::ManageLanguagesPanel() {
    Sounds::PlayUISound("Click");
    IsListOpen() ? _languageSelectionMenu.SetVisible(false) : OpenLanguageMenu();
}

void LocalizationUI::OpenLanguageMenu() {
    // Rows are made anew at each opening, so their names follow the language of that moment.
    _languages_container.Clear();
    for (const OfferedLanguage& one : OfferedLanguages()) {
        _languages_container.Add([&](LanguageSlotUI& slot) {
            slot.image.SetPath(GetLocaleIcon(one.code));
            slot.button.SetText(Translate("language." + one.code));
            // The code is copied because the press comes after the loop's `one` is gone.
            slot.button.onClick = [this, code = one.code] { SelectLanguage(code); };
        });
    }
    _languageSelectionMenu.SetVisible(true);
}

void LocalizationUI::SelectLanguage(const QString& languageISOcode) {
    Sounds::PlayUISound("Click");
    for (const OfferedLanguage& one : OfferedLanguages()) {
        // An unknown code changes no setting, yet the list still closes.
        if (one.code == languageISOcode) PlayerSettings::Instance().SetLanguage(one.language);
    }
    // Must follow SetLanguage, since it finds the flag by the stored language.
    UpdateActiveLocaleInfos();
    _languageSelectionMenu.SetVisible(false);
}
