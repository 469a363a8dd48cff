/*
 * Holds the active table of texts and links the number of each language to its table, its culture
 * and the device language that chooses it. SetLanguage builds a new table and replaces the active
 * one whole. It leaves the settings alone, and CurrentLanguage asks those first, so the stored
 * choice and the texts shown change separately.
 */
#include "i18n/localization_manager.h"

#include "i18n/locales.h"
#include "i18n/offered_languages.h"
#include "i18n/translate.h"
#include "ports/preferences.h"

#include <array>

namespace {

struct Language {
    Locale_Base (*make)();
    const char* culture;
    QLocale::Language device;  // the device's language that chooses it; AnyLanguage when none does
};

// One function for each language, so that kLanguages can hold plain pointers. The result is cut
// down to Locale_Base, which loses nothing as long as the derived tables add no fields.
template <typename Table>
Locale_Base Make() {
    return Table();
}

// By the number of the language. Devices in Japanese start in English, those in Brazil in the Portuguese of
// Portugal: both are the player's own choice.
constexpr std::array<Language, 22> kLanguages = {{
    {Make<Locale_EN>, "en_US", QLocale::English},
    {Make<Locale_FR>, "fr_FR", QLocale::French},
    {Make<Locale_DE>, "de_DE", QLocale::German},
    {Make<Locale_RU>, "ru_RU", QLocale::Russian},
    {Make<Locale_ES>, "es_ES", QLocale::Spanish},
    {Make<Locale_IT>, "it_IT", QLocale::Italian},
    {Make<Locale_PL>, "pl_PL", QLocale::Polish},
    {Make<Locale_PT>, "pt_PT", QLocale::Portuguese},
    {Make<Locale_CZ>, "cs_CZ", QLocale::Czech},
    {Make<Locale_CNS>, "zh_Hans_CN", QLocale::Chinese},
    {Make<Locale_CNT>, "zh_Hant_TW", QLocale::AnyLanguage},
    {Make<Locale_TR>, "tr_TR", QLocale::Turkish},
    {Make<Locale_FI>, "fi_FI", QLocale::Finnish},
    {Make<Locale_JP>, "ja_JP", QLocale::AnyLanguage},
    {Make<Locale_SE>, "sv_SE", QLocale::Swedish},
    {Make<Locale_KR>, "ko_KR", QLocale::Korean},
    {Make<Locale_GR>, "el_GR", QLocale::Greek},
    {Make<Locale_NL>, "nl_NL", QLocale::Dutch},
    {Make<Locale_NO>, "nb_NO", QLocale::NorwegianBokmal},
    {Make<Locale_CA>, "ca_ES", QLocale::Catalan},
    {Make<Locale_BR>, "pt_BR", QLocale::AnyLanguage},
    {Make<Locale_UA>, "uk_UA", QLocale::Ukrainian},
}};

const Language& Of(GameLanguages language) {
    // A negative number would become a huge one here, so a single comparison sends whatever is out
    // of range to row 0, English.
    const auto number = static_cast<size_t>(language);
    return kLanguages[number < kLanguages.size() ? number : 0];
}

}  // namespace

Locale_Base LocalizationManager::activeLocale;

void LocalizationManager::SetLanguage(GameLanguages language) {
    SetActiveLocale(GetLocale(language));
}

GameLanguages LocalizationManager::CurrentLanguage() {
    return Preferences::Language().value_or(activeLocale.language);
}

Locale_Base LocalizationManager::GetLocale(GameLanguages language) {
    return Of(language).make();
}

void LocalizationManager::SetActiveLocale(Locale_Base locale) {
    activeLocale = std::move(locale);
}

GameLanguages LocalizationManager::GetSupportedLanguageCode() {
    const GameLanguages spoken = GetSupportedLanguageCode(QLocale::system());
    return IsOffered(spoken) ? spoken : GameLanguages::EN;
}

GameLanguages LocalizationManager::GetSupportedLanguageCode(const QLocale& device) {
    const QLocale::Language spoken = device.language();
    // Qt has one Chinese language for both scripts, so the script must be asked before the loop,
    // where the CNS row takes all other Chinese.
    if (spoken == QLocale::Chinese && device.script() == QLocale::TraditionalHanScript)
        return GameLanguages::CNT;
    if (spoken == QLocale::NorwegianNynorsk) return GameLanguages::NO;
    // The rows of CNT, JP and BR hold AnyLanguage. Without the second test a device that reports
    // AnyLanguage would match the first of them and start in CNT.
    for (size_t i = 0; i < kLanguages.size(); ++i) {
        if (kLanguages[i].device == spoken && spoken != QLocale::AnyLanguage)
            return static_cast<GameLanguages>(i);
    }
    return GameLanguages::EN;
}

QString LocalizationManager::GetActiveLocaleTranslator() {
    if (activeLocale.translator.isEmpty()) return Translate("txt-unknown translator");
    return Translate("txt-translator") + activeLocale.translator;
}

QLocale LocalizationManager::GetCultureInfo() {
    // Follows the settings rather than activeLocale, so dates and capitals change as soon as the
    // stored language does.
    return QLocale(Of(CurrentLanguage()).culture);
}
