#include "long_texts.h"

#include "i18n/localization_manager.h"

namespace {

constexpr double kMore = 0.4;

// Vowels are drawn out, so that words grow as they do in Finnish or German. Marks and places for values stay.
QString DrawnOut(const QString& text) {
    QString result;
    double owed = 0;
    int depth = 0;
    QChar vowel = 'e';
    const auto pay = [&](QChar letter) {
        for (; owed >= 1; --owed) result += letter;
    };
    for (const QChar letter : text) {
        if (letter == '<' || letter == '{') ++depth;
        if (depth == 0 && letter == '\n') owed = 0;
        result += letter;
        if (depth == 0 && !letter.isSpace()) owed += kMore;
        if (depth == 0 && QStringView(u"aeiouy").contains(letter)) pay(vowel = letter);
        if (letter == '>' || letter == '}') depth = std::max(0, depth - 1);
    }
    if (!text.isEmpty() && text.back().isLetterOrNumber()) pay(vowel);
    return result;
}

}  // namespace

Locale_Base LongTexts() {
    Locale_Base locale = LocalizationManager::GetLocale(GameLanguages::EN);
    for (auto& [key, text] : locale.keyValuePairs) {
        if (!key.startsWith("language.")) text = DrawnOut(text);  // languages' own names stay
    }
    return locale;
}
