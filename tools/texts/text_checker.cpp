#include "text_checker.h"

#include <QFile>
#include <QHash>
#include <QRegularExpression>

#include <algorithm>

namespace {

// The search for a faction by what the player typed reads no further.
constexpr size_t kFixedOrder = 100;

QStringList All(const QString& pattern, const QString& text) {
    QStringList found;
    for (auto match = QRegularExpression(pattern).globalMatch(text); match.hasNext();) {
        found << match.next().captured();
    }
    found.sort();
    return found;
}

QStringList Figures(const QString& text) {
    return All("[0-9]+", text);
}

// Names in braces are left out: a translation may name no key.
QStringList Markup(const QString& text) {
    return All("<[^>]*>|\\{[0-9]\\}", text);
}

// What a text ends in or begins with when a name, a number or a list stands there.
QChar Joint(QChar end) {
    return end.isSpace() ? end : QChar();
}

QString Compare(const QString& text, const QString& english) {
    if (english.isEmpty()) return text.isEmpty() ? "" : "this text has to be empty";
    if (text.isEmpty()) return "no text may be empty";
    if (text.contains('\r') || text.contains('\t') || text.contains('\\') || text.contains("~~")) {
        return "there is a character in it that no text may hold";
    }
    if (Joint(text.front()) != Joint(english.front())) return "it has to begin as the English text does";
    if (Joint(text.back()) != Joint(english.back())) return "it has to end as the English text does";
    if (Markup(text) != Markup(english)) return "the marks <u>, </u> and {0} differ from the English text";
    if (Figures(text) != Figures(english)) return "its figures differ from the English text";
    return {};
}

}  // namespace

TextFile ReadTexts(const QString& languageCode) {
    QFile file(TEXTS_FOLDER "/" + languageCode + ".txt");
    return TextFile(file.open(QIODevice::ReadOnly) ? QString::fromUtf8(file.readAll()) : QString());
}

QStringList CheckTexts(const TextFile& texts, const TextFile& english, const QString& languageCode) {
    QStringList faults;
    const auto fault = [&](const TextRow& row, const QString& what) {
        faults << QString("%1.txt:%2: %3 (\"%4\")").arg(languageCode).arg(row.line).arg(what, row.key);
    };
    for (const QString& unreadable : texts.faults) faults << languageCode + ".txt:" + unreadable;

    QHash<QString, size_t> places;
    for (size_t i = 0; i < english.rows.size(); ++i) places[english.rows[i].key] = i;
    size_t last = 0;
    for (size_t i = 0; i < texts.rows.size(); ++i) {
        const TextRow& row = texts.rows[i];
        const auto place = places.constFind(row.key);
        if (place == places.constEnd()) {
            fault(row, "the game has no such text");
            continue;
        }
        if (std::min(i, *place) < kFixedOrder && i > 0 && *place < last) {
            fault(row, "the first hundred texts have to stand in the order of the English ones");
        }
        last = *place;
        const QString difference = Compare(row.text, english.rows[*place].text);
        if (!difference.isEmpty()) fault(row, difference);
    }
    return faults;
}
