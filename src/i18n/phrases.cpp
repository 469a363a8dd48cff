#include "i18n/phrases.h"

#include "i18n/localization_manager.h"

#include <QCollator>
#include <QDateTime>

namespace {

bool HasBlanks() {
    switch (LocalizationManager::CurrentLanguage()) {
        case GameLanguages::CNS:
        case GameLanguages::CNT:
        case GameLanguages::JP:
            return false;
        default:
            return true;
    }
}

}  // namespace

QString WordGap() {
    return HasBlanks() ? " " : "";
}

QString JoinNames(const QStringList& names) {
    return names.join(HasBlanks() ? ", " : "、");
}

QString JoinClauses(const QStringList& clauses) {
    return clauses.join(HasBlanks() ? "; " : "；");
}

QString JoinSentences(const QStringList& sentences) {
    QStringList said;
    for (const QString& sentence : sentences) {
        if (const QString words = sentence.trimmed(); !words.isEmpty()) said << words;
    }
    return said.join(WordGap());
}

QString FullStop() {
    return HasBlanks() ? "." : "。";
}

QString Percent(const QString& number) {
    return LocalizationManager::CurrentLanguage() == GameLanguages::TR ? '%' + number : number + '%';
}

bool ComesBefore(const QString& one, const QString& other) {
    static QCollator collator;
    if (const QLocale culture = LocalizationManager::GetCultureInfo(); collator.locale() != culture)
        collator.setLocale(culture);
    return collator.compare(one, other) < 0;
}

QString PatternOfDates() {
    switch (LocalizationManager::CurrentLanguage()) {
        case GameLanguages::CNS:
        case GameLanguages::CNT:
        case GameLanguages::JP:
            return "yyyy年M月d日";
        case GameLanguages::KR:
            return "yyyy년 M월 d일";
        case GameLanguages::CZ:
        case GameLanguages::DE:
        case GameLanguages::FI:
        case GameLanguages::NO:
            return "d. MMMM yyyy";
        default:
            return "d MMMM yyyy";
    }
}

QString ShortMoment(const QDateTime& moment) {
    const QString day = PatternOfDates().replace("MMMM", "MMM");
    return LocalizationManager::GetCultureInfo().toString(moment,
                                                          day + (day.startsWith('y') ? " HH:mm" : ", HH:mm"));
}

namespace {

// Qt writes the signs of a day's parts, which some locales use, as they stand.
QString WithoutDayParts(QString pattern) {
    return pattern.replace("Bh", "HH");
}

}  // namespace

QString ClockTime(const QDateTime& moment) {
    const QLocale culture = LocalizationManager::GetCultureInfo();
    return culture.toString(moment, WithoutDayParts(culture.timeFormat(QLocale::ShortFormat)));
}

QString ShortestMoment(const QDateTime& moment) {
    const QLocale culture = LocalizationManager::GetCultureInfo();
    return culture.toString(moment, WithoutDayParts(culture.dateTimeFormat(QLocale::ShortFormat)));
}
