#include "ui/localization_ui.h"

#include "base/enum_names.h"
#include "core/settings/player_settings.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/scene_translator.h"
#include "ports/sounds.h"

static const InScene<LocalizationUI> kInScene({Scene::MainMenu}, {.creation = 10});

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
    const auto language = int32_t(PlayerSettings::Instance().Language);
    for (const auto& [code, number] : NamesOf(GameLanguages()).values) {
        if (number == language) _activeLocaleIcon_image.SetPath(GetLocaleIcon(code));
    }
    _translator_text = Markup::Escape(LocalizationManager::GetActiveLocaleTranslator());
}

void LocalizationUI::ManageLanguagesPanel() {
    Sounds::PlayUISound("Click");
    _languageSelectionMenu.visible() ? _languageSelectionMenu.SetVisible(false) : OpenLanguageMenu();
}

void LocalizationUI::OpenLanguageMenu() {
    _languages_container.Clear();
    for (const auto& [code, number] : NamesOf(GameLanguages()).values) {
        _languages_container.Add([&](LanguageSlotUI& slot) {
            const QString name = code;
            slot.image.SetPath(GetLocaleIcon(name));
            slot.button.SetText(LocalizationManager::Translate("language." + name));
            slot.button.onClick = [this, name] { SelectLanguage(name); };
        });
    }
    _languageSelectionMenu.SetVisible(true);
}

void LocalizationUI::SelectLanguage(const QString& languageISOcode) {
    Sounds::PlayUISound("Click");
    for (const auto& [code, number] : NamesOf(GameLanguages()).values) {
        if (languageISOcode == code) PlayerSettings::Instance().SetLanguage(GameLanguages(number));
    }
    UpdateActiveLocaleInfos();
    _languageSelectionMenu.SetVisible(false);
}
