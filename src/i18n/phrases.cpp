/*
 * Puts names, clauses, numbers, dates and marks together in the way of the player's language. The
 * functions ask LocalizationManager for the language or its culture at each call, so a change
 * shows at the next call, while texts already composed stay as they were. HasBlanks splits the
 * languages into two groups, and the choice between Western and full-width marks hangs on it.
 */
#include "i18n/phrases.h"

#include "i18n/localization_manager.h"
#include "i18n/translate.h"

#include <QCollator>
#include <QDateTime>
#include <QRegularExpression>

namespace {

constexpr QChar kFirmBlank(0xa0);  // no line ends there

bool IsFrench() {
    return LocalizationManager::CurrentLanguage() == GameLanguages::FR;
}

// Korean falls under the default, as it writes blanks between words.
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

QString JoinAll(const QStringList& names) {
    // Qt's English list has a comma before the last "and": "Poland, France, and Norway" loses it
    // here.
    return LocalizationManager::GetCultureInfo().createSeparatedList(names).replace(", and ", " and ");
}

QString JoinClauses(const QStringList& clauses) {
    return clauses.join(HasBlanks() ? "; " : "；");
}

QString JoinSentences(const QStringList& sentences) {
    QStringList said;
    for (const QString& sentence : sentences) {
        // Outer blanks go first, so that a sentence with a blank at its end doesn't double the
        // gap.
        if (const QString words = sentence.trimmed(); !words.isEmpty()) said << words;
    }
    return said.join(WordGap());
}

QString CloseGaps(QString words) {
    // Takes a blank between a Chinese or Japanese character and a following Han or Hiragana one,
    // and any blank after a full-width mark. The lookarounds match the blank alone, so its
    // neighbours stay.
    static const QRegularExpression gap(
        R"((?<=[\p{Han}\p{Hiragana}\p{Katakana}ー]) (?=[\p{Han}\p{Hiragana}])|(?<=[：，。！]) )");
    return HasBlanks() ? words : words.remove(gap);
}

QString FullStop() {
    return HasBlanks() ? "." : "。";
}

QString InQuotes(const QString& name) {
    // French sets its quotation marks off with a blank; a firm one keeps them on the same line as
    // the name.
    const QString gap = IsFrench() ? QString(kFirmBlank) : QString();
    return LocalizationManager::GetCultureInfo().quoteString(gap + name + gap);
}

QString InFigures(double number) {
    QLocale culture = LocalizationManager::GetCultureInfo();
    culture.setNumberOptions(QLocale::OmitGroupSeparator);
    // Up to seven significant digits without group marks: 1234567 stays as it is, and 2.5 becomes
    // "2,5" in German.
    return culture.toString(number, 'g', 7);
}

QString Percent(const QString& number) {
    switch (LocalizationManager::CurrentLanguage()) {
        case GameLanguages::TR:
            return '%' + number;
        case GameLanguages::FR:
        case GameLanguages::ES:
        case GameLanguages::FI:
            return number + kFirmBlank + '%';
        default:
            return number + '%';
    }
}

namespace {

// Gives the index of the plural form. In Russian and Ukrainian 21 takes form 0, 22 form 1, and 11,
// 12 and 25 form 2. Polish keeps form 0 for 1 alone, so 21 takes form 2 there, and Czech has form
// 1 just for 2 to 4. Elsewhere 0 counts as plural.
int FormFor(int number) {
    const int last = number % 10;
    const bool isTeen = number % 100 / 10 == 1;
    const bool areFew = last >= 2 && last <= 4 && !isTeen;
    switch (LocalizationManager::CurrentLanguage()) {
        case GameLanguages::RU:
        case GameLanguages::UA:
            return last == 1 && !isTeen ? 0 : areFew ? 1 : 2;
        case GameLanguages::PL:
            return number == 1 ? 0 : areFew ? 1 : 2;
        case GameLanguages::CZ:
            return number == 1 ? 0 : number > 1 && number < 5 ? 1 : 2;
        default:
            return number == 1 ? 0 : 1;
    }
}

}  // namespace

QString Counted(const char* key, int number) {
    const QStringList forms = Translate(key).split('|');
    // A text may have fewer forms than the language asks for, such as an English fallback with two
    // forms in Russian: form 2 then becomes 1, the last one. Splitting gives at least one part,
    // even for an empty text.
    QString words = forms[std::min<qsizetype>(FormFor(number), forms.size() - 1)];
    return words.replace("{0}", QString::number(number));
}

QString Colon() {
    return IsFrench() ? kFirmBlank + QString(": ") : " : ";
}

QString Captioned(const QString& caption, const QString& value) {
    // Outside French, Colon also puts a blank before its mark, so a caption can't use it there.
    return caption + (IsFrench() ? Colon() : HasBlanks() ? ": " : "：") + value;
}

QString AsQuestion(const QString& words) {
    if (IsFrench()) return words + kFirmBlank + '?';
    const bool isGreek = LocalizationManager::CurrentLanguage() == GameLanguages::GR;
    // The Greek question mark looks like a semicolon.
    return words + (isGreek ? ";" : HasBlanks() ? "?" : "？");
}

bool ComesBefore(const QString& one, const QString& other) {
    // Kept between calls, so that sorting a list sets the locale once and not at each comparison.
    static QCollator collator;
    collator.setNumericMode(true);  // "Road 2" before "Road 10"
    if (const QLocale culture = LocalizationManager::GetCultureInfo(); collator.locale() != culture)
        collator.setLocale(culture);
    return collator.compare(one, other) < 0;
}

// A Turkish word may begin with a capital of i that has a dot, a foreign name with one that has none.
bool IsFoundBy(const QString& typed, const QString& text) {
    const QLocale culture = LocalizationManager::GetCultureInfo();
    // The first test ignores case without regard to the language, the second compares capitals
    // made by the culture's rules. An empty search finds every text.
    return text.contains(typed, Qt::CaseInsensitive) ||
           culture.toUpper(text).contains(culture.toUpper(typed));  // where Greek has no accents
}

// The day matters in French alone, where the first is "1er". Words in single quotes are literal; a
// bare "de" would have its d read as the day. ShortMoment and LocalizedShortDate take these
// patterns apart by their first letter, "MMMM", "d" and "'de' yyyy", so a change here must suit
// them too.
QString PatternOfDates(int day) {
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
        case GameLanguages::ES:
        case GameLanguages::PT:
        case GameLanguages::BR:
            return "d 'de' MMMM 'de' yyyy";
        case GameLanguages::FR:
            return day == 1 ? "d'er' MMMM yyyy" : "d MMMM yyyy";
        case GameLanguages::CA:
            return "d MMMM 'de' yyyy";  // Catalan: the month's name brings the first "de" or "d'"
        default:
            return "d MMMM yyyy";
    }
}

QString ShortMoment(const QDateTime& moment) {
    const QString day = PatternOfDates(moment.date().day()).replace("MMMM", "MMM");
    // A pattern that begins with the year is Chinese, Japanese or Korean and takes a blank before
    // the time instead of a comma.
    return LocalizationManager::GetCultureInfo().toString(moment,
                                                          day + (day.startsWith('y') ? " HH:mm" : ", HH:mm"));
}

namespace {

// Some locales write the part of the day (B), which Qt would print as a letter.
QString WithoutDayParts(QString pattern) {
    // "Bh:mm" becomes "HH:mm": without the part of the day, a twelve-hour figure would be
    // ambiguous.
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
