#include "i18n/localization_manager.h"

#include "base/date.h"
#include "i18n/locales.h"
#include "i18n/offered_languages.h"
#include "i18n/phrases.h"
#include "ports/preferences.h"

#include <QDateTime>
#include <QFileInfo>
#include <QRegularExpression>

#include <array>
#include <optional>

namespace {

struct Language {
    Locale_Base (*make)();
    const char* culture;
    QLocale::Language device;  // the device's language that chooses it; AnyLanguage when none does
};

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
    const auto number = static_cast<size_t>(language);
    return kLanguages[number < kLanguages.size() ? number : 0];
}

// Built at the first miss and kept, whatever language is chosen later.
std::optional<Locale_EN> _englishFallbackLocale;

// Generated wars lie in files named after the moment when they were made.
QString TitleOfGenerated(const QString& name) {
    static const QRegularExpression pattern(R"(^New scenario - (\d\d-\d\d-\d{4} \d\dh\d\d)(.*)$)");
    const QRegularExpressionMatch found = pattern.match(name);
    const QDateTime made = QDateTime::fromString(found.captured(1), "dd-MM-yyyy HH'h'mm");
    if (!made.isValid()) return name;
    return Captioned(LocalizationManager::Translate("txt-scenario"), ShortMoment(made)) + found.captured(2);
}

// A scenario that no table knows is called like its file.
QString TitleOf(const QString& file) {
    const QString title = LocalizationManager::Translate(file);
    return title == file ? TitleOfGenerated(QFileInfo(file).completeBaseName()) : title;
}

}  // namespace

Locale_Base LocalizationManager::activeLocale;

QString LocalizationManager::Translate(const QString& key) {
    if (const QString* text = activeLocale.keyValuePairs.find(key)) return *text;
    if (!_englishFallbackLocale) _englishFallbackLocale.emplace();
    const QString* text = _englishFallbackLocale->keyValuePairs.find(key);
    return text ? *text : key;
}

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
    if (spoken == QLocale::Chinese && device.script() == QLocale::TraditionalHanScript)
        return GameLanguages::CNT;
    if (spoken == QLocale::NorwegianNynorsk) return GameLanguages::NO;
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
    return QLocale(Of(CurrentLanguage()).culture);
}

QString LocalizationManager::GetLocalizedDate(const Date& date) {
    return GetCultureInfo().toString(QDate(date.year(), date.month(), date.day()),
                                     PatternOfDates(date.day()));
}

QString LocalizationManager::GetLocalizedShortDate(const Date& date) {
    const QString pattern = PatternOfDates(2);
    if (pattern.startsWith('y')) {
        return GetCultureInfo().toString(QDate(date.year(), date.month(), 1),
                                         pattern.left(pattern.indexOf('d')).trimmed());
    }
    // Without a day many languages name the month in another form.
    return GetCultureInfo().standaloneMonthName(date.month()) +
           (pattern.contains("'de' yyyy") ? " de " : " ") +
           QString::number(date.year()).rightJustified(4, '0');
}

QString LocalizationManager::GetLocalizedCampaignSide(const QString& country) {
    const bool axis = country == "Nazi Germany" || country == "Japan";
    return Translate(axis ? "txt-axis side" : "txt-allies side");
}

QString LocalizationManager::GetLocalizedScenario(const QString& name) {
    return TitleOf(name.endsWith(".sav") ? name : name + ".sav");
}

QString LocalizationManager::GetLocalizedScenario(const QFileInfo& file) {
    return TitleOf(file.fileName());
}
