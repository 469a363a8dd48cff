#include "i18n/translate.h"

#include "base/date.h"
#include "i18n/locales.h"
#include "i18n/localization_manager.h"
#include "i18n/phrases.h"

#include <QDateTime>
#include <QFileInfo>
#include <QRegularExpression>

#include <optional>

namespace {

// Built at the first miss and kept, whatever language is chosen later.
std::optional<Locale_EN> _englishFallbackLocale;

// Generated wars lie in files named after the moment when they were made.
QString TitleOfGenerated(const QString& name) {
    static const QRegularExpression pattern(R"(^New scenario - (\d\d-\d\d-\d{4} \d\dh\d\d)(.*)$)");
    const QRegularExpressionMatch found = pattern.match(name);
    const QDateTime made = QDateTime::fromString(found.captured(1), "dd-MM-yyyy HH'h'mm");
    if (!made.isValid()) return name;
    return Captioned(Translate("txt-scenario"), ShortMoment(made)) + found.captured(2);
}

// A scenario that no table knows keeps its name.
QString TitleOf(const QString& file, const QString& name) {
    const QString title = Translate(file);
    return title == file ? TitleOfGenerated(name) : title;
}

}  // namespace

QString Translate(const QString& key) {
    if (const QString* text = LocalizationManager::activeLocale.keyValuePairs.find(key)) return *text;
    if (!_englishFallbackLocale) _englishFallbackLocale.emplace();
    const QString* text = _englishFallbackLocale->keyValuePairs.find(key);
    return text ? *text : key;
}

QString LocalizedCountry(const QString& name) {
    const QString text = Translate(name);
    return text.startsWith('.') ? text.mid(1) : text;
}

QString LocalizedPlayer(const QString& name) {
    static const QRegularExpression pattern(R"(^Player(\d+)$)");
    const QRegularExpressionMatch found = pattern.match(name);
    const QString word = Translate("txt-player");  // English players read the stored name
    return found.hasMatch() && word != "Player" ? word + ' ' + found.captured(1) : name;
}

QString LocalizedScenario(const QString& name) {
    if (name.endsWith(".sav")) return TitleOf(name, QFileInfo(name).completeBaseName());
    return TitleOf(name + ".sav", name);  // which may be what its author calls it: "Winter 1939/40"
}

QString LocalizedScenario(const QFileInfo& file) {
    return TitleOf(file.fileName(), file.completeBaseName());
}

bool IsKnownScenario(const QString& name) {
    const QString file = name + ".sav";
    return Translate(file) != file;
}

QString LocalizedDate(const Date& date) {
    const QLocale culture = LocalizationManager::GetCultureInfo();
    return culture.toString(QDate(date.year(), date.month(), date.day()), PatternOfDates(date.day()));
}

QString LocalizedShortDate(const Date& date) {
    const QLocale culture = LocalizationManager::GetCultureInfo();
    const QString pattern = PatternOfDates(2);
    if (pattern.startsWith('y')) {
        return culture.toString(QDate(date.year(), date.month(), 1),
                                pattern.left(pattern.indexOf('d')).trimmed());
    }
    // Without a day many languages name the month in another form.
    return culture.standaloneMonthName(date.month()) + (pattern.contains("'de' yyyy") ? " de " : " ") +
           QString::number(date.year()).rightJustified(4, '0');
}
