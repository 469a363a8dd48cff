/*
 * Turns phrases into a string of marked words, and that string back into text in the reader's
 * language. WriteWords puts a separator and a kind letter before each word, so strings written one
 * after the other still form one readable string. ReadWords and ReadEachWord both go through
 * FindWords, which splits such a string or hands one without the leading separator to
 * FindFormerWords. Read then renders each word by its kind. No state is kept between calls.
 */
#include "core/units/kept_words.h"

#include "base/date.h"
#include "core/units/unit.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"

#include <QDate>

namespace {

using Words = std::vector<KeptWord>;

constexpr QChar kNextWord(0x1e);  // the old sign between records, which nobody types
constexpr int kMostNamed = 5;

// Takes only the first ten characters, yyyy-MM-dd, so a time behind the date does no harm.
QDate ReadDay(const QString& isoText) {
    return QDate::fromString(isoText.left(10), Qt::ISODate);
}

// Older texts are lines whose order says what they are. Texts of authors have lines too: they stay as they
// are.
Words FindFormerWords(const QString& written, KeptWord::Kind kind) {
    const QStringList lines = written.split('\n');
    const QString& key = lines.front();
    // Past this line there are at least two lines, so lines[1] exists.
    if (kind != KeptWord::Key || lines.size() == 1) return {{kind, written}};
    if (lines.size() == 4 && lines[1].startsWith("history-"))
        return WordsOfHistory(key, lines[1], lines[2], lines[3]);
    if (!key.startsWith("relationship-") && !key.startsWith("notif-")) return {{kind, written}};
    if (key == "relationship-capitulated") return {{KeptWord::Nation, lines[1]}, " ", {KeptWord::Key, key}};
    // The names carry no kind of their own, so the key decides it. Nation is the fallback, and
    // ReadWords joins a row of nations into a list.
    const KeptWord::Kind named = key == "relationship-joined faction" ? KeptWord::Faction
                                 : key == "notif-policy lost"         ? KeptWord::Key
                                                                      : KeptWord::Nation;
    Words words = {{key.endsWith("enemies") ? KeptWord::Caption : KeptWord::Key, key}};
    for (const QString& name : lines.mid(1)) words.emplace_back(named, name);
    if (key == "relationship-support 1") words.emplace_back("relationship-support 2");
    return words;
}

Words FindWords(const QString& written, KeptWord::Kind kind) {
    if (!written.startsWith(kNextWord)) return FindFormerWords(written, kind);
    Words words;
    for (const QString& word : written.mid(1).split(kNextWord)) {
        // An empty part has no kind letter to take. A letter that no Kind has is kept, and Read
        // then gives the bare text.
        if (!word.isEmpty()) words.emplace_back(KeptWord::Kind(word.front().toLatin1()), word.mid(1));
    }
    return words;
}

QString Read(const KeptWord& word) {
    switch (word.kind) {
        case KeptWord::Key:
        case KeptWord::Faction:
            return Translate(word.text);
        case KeptWord::Caption:
            return Captioned(Translate(word.text), {});
        case KeptWord::Day: {
            const QDate day = ReadDay(word.text);
            return day.isValid() ? LocalizedDate({day.year(), day.month(), day.day()}) : word.text;
        }
        case KeptWord::Colon:
            return Colon();
        case KeptWord::Nation:
            return LocalizedCountry(word.text);
        case KeptWord::Unit:
            return Unit::ReadName(word.text);
        case KeptWord::Text:
            break;
    }
    return word.text;
}

// Six names are still listed in full, since 6 - 5 leaves one other. Seven become five names and a
// count of 2, so the count is never 1.
QString ListNations(const QStringList& names) {
    const int others = int(names.size()) - kMostNamed;
    return others < 2 ? JoinAll(names)
                      : JoinAll(names.first(kMostNamed) << Counted("relationship-others", others));
}

}  // namespace

Words WordsOfHistory(const QString& day, const QString& text, const QString& name, const QString& place) {
    const KeptWord key(KeptWord::Key, text), named(KeptWord::Unit, name);
    if (text == "history-commissioned" || text == "history-got hero")
        return {{KeptWord::Day, day}, KeptWord::Colon, named, key};
    return {{KeptWord::Day, day}, key, named, {KeptWord::Key, place}};
}

QString WriteWords(const Words& words) {
    QString written;
    for (const KeptWord& word : words) {
        // A separator inside a name would begin a false word on reading, so it is taken out.
        written += kNextWord + QLatin1Char(word.kind) + QString(word.text).remove(kNextWord);
    }
    return written;
}

QStringList ReadEachWord(const QString& written) {
    QStringList read;
    // The kind Text keeps a string without separators in one piece, even if it has several lines.
    for (const KeptWord& word : FindWords(written, KeptWord::Text)) read << Read(word);
    return read;
}

// The added separator makes a match end where a word ends, also at the end of the string. The
// first copy goes, without the separator behind it, which belongs to the next word.
QString RemoveSurplus(QString written, const QString& text, qsizetype most) {
    const QString all = written + kNextWord, one = text + kNextWord;  // others may begin like it
    return all.count(one) > most ? written.remove(all.indexOf(one), text.size()) : written;
}

QString ReadWords(const QString& written, KeptWord::Kind isOtherwise) {
    QString text;
    QStringList nations;
    const Words words = FindWords(written, isOtherwise);
    for (size_t i = 0; i < words.size(); ++i) {
        if (words[i].kind != KeptWord::Nation) {
            text += Read(words[i]);
            continue;
        }
        nations << Read(words[i]);
        const bool goesOn = i + 1 < words.size() && words[i + 1].kind == KeptWord::Nation;
        // The exchange empties the list, so a later row of nations starts anew.
        if (!goesOn) text += ListNations(std::exchange(nations, {}));
    }
    return CloseGaps(text);
}
