/*
 * Builds the fonts that screens ask for by size, weight and language, and writes captions in the
 * player's language. The single Fonts object announces a change of language, while text and
 * heading go by the language they are passed.
 */
#include "app/fonts.h"

#include "i18n/localization_manager.h"
#include "i18n/phrases.h"

#include <QHash>

namespace {

// The regional set of the font that draws Han characters in this language.
QString Region(const QString& language) {
    // Languages without an entry, CNS among them, get the simplified set "SC".
    static const QHash<QString, QString> regions = {{"CNT", "TC"}, {"JP", "JP"}, {"KR", "KR"}};
    return regions.value(language, "SC");
}

bool IsHan(const QString& language) {
    return language == "CNS" || language == "CNT" || language == "JP" || language == "KR";
}

QFont Set(const QStringList& families, int pixels, int weight) {
    QFont font;
    font.setFamilies(families);
    // Qt refuses a pixel size of zero or less, which a strongly reduced scale could round to.
    font.setPixelSize(std::max(1, pixels));
    font.setWeight(QFont::Weight(weight));
    return font;
}

}  // namespace

Fonts& Fonts::instance() {
    static Fonts fonts;
    return fonts;
}

void Fonts::SetLanguage(const QString& language) {
    // Setting the same language again sends no signal, so bindings to it aren't worked out anew.
    if (language == language_) return;
    language_ = language;
    Q_EMIT languageChanged();
}

QFont Fonts::text(int pixels, int weight, const QString& language) const {
    // The Han font has no weight between normal and bold: letters and figures beside it follow.
    if (weight == QFont::Medium && IsHan(language)) weight = QFont::Normal;
    // Qt takes each character from the first family that has it: Latin letters from Roboto, Han
    // characters for JP from "Noto Sans CJK JP", and DejaVu stands in for the rest.
    return Set({"Roboto Condensed", "Noto Sans CJK " + Region(language), "DejaVu Sans Condensed"}, pixels,
               weight);
}

QFont Fonts::heading(int pixels, int weight, const QString& language) const {
    return Set({"Roboto Slab", "Noto Serif CJK " + Region(language), "DejaVu Serif"}, pixels, weight);
}

QString Fonts::capitals(const QString& words) const {
    return LocalizationManager::GetCultureInfo().toUpper(words);
}

QString Fonts::captioned(const QString& caption, const QString& value) const {
    return Captioned(caption, value);
}
