/*
 * Reads translations and permitted departures from one folder and holds each translated row
 * against the English row with the same key. CheckTexts finds that English row, puts the
 * translation through the table of rules and asks the departures before it reports a broken rule;
 * after that it searches whole lists for entries that read alike. StaleTexts works apart from the
 * rules and compares only the marks kept behind the rows.
 */
#include "text_checker.h"

#include "folders.h"

#include <QFile>
#include <QHash>
#include <QRegularExpression>

#include <algorithm>

namespace {

// The first rows must keep the order of the English texts: the search for a faction by its name reads these.
constexpr size_t kFixedOrder = 100;

// In each of these lists all entries must differ, since the player chooses by their words.
constexpr const char* kLists[] = {"eventtype-", "eventaction-", "drpdwn-IA|drpdwn-human"};

// These texts become parts of files' names.
constexpr const char* kFileNames[] = {"txt-autosave", "txt-autosave multiplayer", "txt-quicksave",
                                      "txt-scenario", "txt-turn"};

// A file that can't be opened counts as an empty one: it gives no rows, no departures and no
// fault.
QString ReadFile(const QString& name) {
    QFile file(TEXTS_FOLDER "/" + name);
    return file.open(QIODevice::ReadOnly) ? QString::fromUtf8(file.readAll()) : QString();
}

// Sorting makes the order of the matches irrelevant while their number still counts: "{0} of {1}"
// equals "{1}: {0}", but not "{0} of {0}".
QStringList All(const QString& pattern, const QString& text) {
    QStringList found;
    for (auto match = QRegularExpression(pattern).globalMatch(text); match.hasNext();) {
        found << match.next().captured();
    }
    found.sort();
    return found;
}

// The blank or line break with which a text begins or ends, if any: the game puts a name, a number or a list
// there.
QChar Joint(QChar end) {
    // Any other character gives the null character, so two ends that are neither blank nor line
    // break count as alike.
    return end == ' ' || end == '\n' ? end : QChar();
}

// The function gets one form of the translation and the first form of the English text, and
// returns true when the rule is kept.
struct Rule {
    const char* name;  // the rule's name in departures.txt
    const char* fault;
    bool (*isKept)(const QString& text, const QString& english);
};

// The first rule has to stay first, as it is the only one that CheckTexts applies to the English
// texts themselves. CheckTexts also looks for the name "same", and departures.txt uses all these
// names, so a new name has to be changed there too.
constexpr Rule kRules[] = {
    {"characters", "there is a character in it that no text may hold",
     [](const QString& text, const QString&) {
         // U+FFFD is what the decoding from UTF-8 puts in place of broken bytes, so a file in
         // another encoding shows up here.
         return All("[\\r\\t\\\\\\x{FFFD}]|~~", text).isEmpty() && text != "No translation";
     }},
    {"begin", "it has to begin as the English text does",
     [](const QString& text, const QString& english) {
         return Joint(text.front()) == Joint(english.front());
     }},
    {"end", "it has to end as the English text does",
     [](const QString& text, const QString& english) { return Joint(text.back()) == Joint(english.back()); }},
    {"lines", "it has to break its lines as the English text does",
     [](const QString& text, const QString& english) { return text.count('\n') == english.count('\n'); }},
    // {Quicksave} and the like are names of keys, which a translation may leave out.
    {"marks", "marks like <u> and {0} differ from the English text",
     [](const QString& text, const QString& english) {
         constexpr char kMarks[] = "</?[a-z]+>|\\{[^A-Z}][^}]*\\}";
         return All(kMarks, text) == All(kMarks, english);
     }},
    {"figures", "its figures differ from the English text",
     [](const QString& text, const QString& english) {
         // Where English names a month, languages of East Asia count it.
         return All("[0-9]+(?![0-9]*[月월])", text) == All("[0-9]+", english);
     }},
    {"invisible", "there is a blank or a mark in it that nobody sees",
     [](const QString& text, const QString&) {
         // This sees the text as the translator wrote it. Typeset puts in its firm blanks only
         // when the table is made, so they don't break this rule.
         return All("[\\x{A0}\\x{AD}\\x{200B}-\\x{200F}\\x{202F}\\x{FEFF}]", text).isEmpty();
     }},
    {"same", "it is still in English",
     [](const QString& text, const QString& english) {
         static const QRegularExpression places("\\{[^}]*\\}");
         // A form that equals the English one passes if no two letters stand together outside the
         // braces: "{name}: {0}" leaves only ": ", while "Turn {0}" leaves a word and is reported.
         return text != english || All("\\p{L}{2,}", QString(text).remove(places)).isEmpty();
     }},
};

}  // namespace

TextFile ReadTexts(const QString& languageCode) {
    return TextFile(ReadFile(languageCode + ".txt"));
}

Departures Departures::Read() {
    return Departures(ReadFile("departures.txt"));
}

// Each entry joins language, rule and key with single blanks, as in "DE lines info-confirm game
// deletion". Allow builds the same string, so the two must change together.
Departures::Departures(const QString& content) {
    static const QRegularExpression quoted("\"([^\"]*)\"");
    QString rule;
    for (const QString& line : content.split('\n')) {
        if (line.startsWith('#')) continue;
        // A long list of keys goes on in further lines, which are indented.
        if (!line.startsWith(' ')) rule = line.section('"', 0, 0).simplified();
        for (auto keys = quoted.globalMatch(line); keys.hasNext();) {
            known_.insert(rule + ' ' + keys.next().captured(1));
        }
    }
}

// The English texts can be checked against themselves with the code "EN".
QStringList CheckTexts(const TextFile& texts, const TextFile& english, const QString& languageCode,
                       const Departures& departures) {
    QStringList faults;
    const auto fault = [&](const TextEntry& row, const QString& what) {
        faults << QString("%1.txt:%2: %3 (\"%4\")").arg(languageCode).arg(row.line).arg(what, row.key);
    };
    for (const QString& unreadable : texts.faults) faults << languageCode + ".txt:" + unreadable;

    QHash<QString, size_t> places;
    for (size_t i = 0; i < english.rows.size(); ++i) places[english.rows[i].key] = i;
    const bool isEnglish = languageCode == "EN";
    // The English place of the latest row whose key was found.
    size_t last = 0;
    for (size_t i = 0; i < texts.rows.size(); ++i) {
        const TextEntry& row = texts.rows[i];
        const auto place = places.constFind(row.key);
        if (place == places.constEnd()) {
            // An allowed extra row has no English text to be compared with, but the search of the
            // lists below still includes it.
            if (!departures.Allow(languageCode, "extra", row.key)) fault(row, "the game has no such text");
            continue;
        }
        // The smaller number covers both a row that stands among the first hundred and one that
        // belongs there but stands further down. Gaps are allowed, only steps back are not.
        if (std::min(i, *place) < kFixedOrder && i > 0 && *place < last) {
            fault(row, "the first hundred texts have to stand in the order of the English ones");
        }
        // This is set after a fault as well, so one misplaced row doesn't bring faults on all that
        // follow: with the places 0, 7, 2, 3 only the 2 is reported.
        last = *place;
        const QString& model = english.rows[*place].text;
        if (row.text.isEmpty() != model.isEmpty()) {
            fault(row, model.isEmpty() ? "this text has to be empty" : "no text may be empty");
            continue;
        }
        if (model.isEmpty()) continue;
        for (const Rule& rule : kRules) {
            // Held against itself, nearly every English text would be reported as still in
            // English. The later tests of titles, files' names and lists do apply to English.
            if (isEnglish && rule.isKept != kRules[0].isKept) break;
            // A fixed wording may equal the English one, but the other rules still hold for it.
            if (row.madeFrom == "fixed" && qstrcmp(rule.name, "same") == 0) continue;
            // A text may have one form for one thing and another for several: each is checked.
            const QStringList forms = row.text.split('|');
            // Every form is compared with the first English one, so a language may have more or
            // fewer forms than English. However many forms break a rule, the row gets one fault
            // for it.
            const bool isKept = std::all_of(forms.begin(), forms.end(), [&](const QString& form) {
                return rule.isKept(form, model.section('|', 0, 0));
            });
            if (!isKept && !departures.Allow(languageCode, rule.name, row.key)) fault(row, rule.fault);
        }
        // Neither this test nor the next one asks the departures, so no line there can lift them.
        if (row.key.endsWith(".sav") && (row.text == row.key || !All("[._/]", row.text).isEmpty())) {
            fault(row, "a scenario's title may hold no full stop, slash or underscore");
        }
        if (std::any_of(std::begin(kFileNames), std::end(kFileNames),
                        [&](const char* name) { return row.key == name; }) &&
            !All("[<>:\"/\\\\|?*.]", row.text).isEmpty()) {
            fault(row, "a file's name can't hold this text");
        }
    }

    // Beginnings joined by | make up one list. Each list starts with an empty set, so the same
    // words may stand in two different lists.
    for (const char* list : kLists) {
        const QStringList beginnings = QString(list).split('|');
        QSet<QString> seen;
        for (const TextEntry& row : texts.rows) {
            if (std::none_of(beginnings.begin(), beginnings.end(),
                             [&](const QString& beginning) { return row.key.startsWith(beginning); })) {
                continue;
            }
            if (seen.contains(row.text)) fault(row, "another entry of the same list reads alike");
            seen.insert(row.text);
        }
    }
    return faults;
}

QStringList StaleTexts(const TextFile& texts, const TextFile& english) {
    QHash<QString, QString> marks;
    for (const TextEntry& row : english.rows) marks[row.key] = MarkOf(row.text);
    QStringList stale;
    for (const TextEntry& row : texts.rows) {
        // A row without a mark is listed too, since an empty mark equals none of the computed
        // ones. Keys that English lacks are passed over.
        if (row.madeFrom != "fixed" && marks.contains(row.key) && row.madeFrom != marks[row.key]) {
            stale << row.key;
        }
    }
    return stale;
}
