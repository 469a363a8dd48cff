// ./dev texts: how far each translation is.
#include "base/enum_names.h"
#include "command.h"
#include "folders.h"
#include "i18n/game_languages.h"
#include "joined_texts.h"
#include "text_checker.h"

#include <QFile>

#include <algorithm>
#include <cstdio>

namespace {

// Adds to each row without a mark the mark of the English text from which it was translated. Whoever brings a
// stale row up to date deletes its mark.
bool WriteMarks(const QString& code) {
    QFile file(TEXTS_FOLDER "/" + code + ".txt");
    if (!file.open(QIODevice::ReadWrite)) return false;
    QStringList lines = QString::fromUtf8(file.readAll()).split('\n');
    const TextFile english = ReadTexts("EN");
    // The rows are read from the very lines that are about to be changed, so their line numbers,
    // which start at 1, fit the list with one subtracted.
    for (const TextEntry& row : TextFile(lines.join('\n')).rows) {
        const auto model = std::find_if(english.rows.begin(), english.rows.end(),
                                        [&](const TextEntry& other) { return other.key == row.key; });
        // A row that has a mark keeps it, even when the English text has changed since: that
        // difference is what makes it stale. A key that English doesn't have gets none, as there
        // is nothing to mark it with.
        if (row.madeFrom.isEmpty() && model != english.rows.end()) {
            lines[row.line - 1] += "  # " + MarkOf(model->text);
        }
    }
    // The file is emptied first and then written anew through the same handle. When there is
    // nothing to write, this returns false too.
    return file.resize(0) && file.write(lines.join('\n').toUtf8()) > 0;
}

int Texts(const QCommandLineParser& given) {
    const QStringList words = given.positionalArguments();
    const QString task = words.value(0);
    // After "mark" the remaining words are languages; without a task all of them are. The table
    // below uses the same list in both cases.
    const QStringList arguments = task == "mark" ? words.mid(1) : words;
    if (task == "joined") {
        const auto& languages = NamesOf(GameLanguages()).values;
        const auto language = std::find_if(languages.begin(), languages.end(),
                                           [&](const auto& one) { return one.first == words.value(1); });
        // Leaves with 2, so that a wrong call can be told from faults in the texts, which give 1.
        if (language == languages.end()) return std::puts("Which language?"), 2;
        const double minutes = words.value(2, "2").toDouble();
        for (const QString& message : JoinedTexts(GameLanguages(language->second), minutes))
            std::puts(qPrintable(message));
        return 0;
    }
    // Doesn't return: the files are read again below, so the table already counts with the new
    // marks.
    if (task == "mark") {
        for (const QString& code : arguments) {
            if (!WriteMarks(code)) std::printf("%s has no file\n", qPrintable(code));
        }
    }
    const TextFile english = ReadTexts("EN");
    const Departures departures = Departures::Read();
    QStringList faults;
    std::puts("language   rows  missing  stale  faults  translator");
    for (const auto& [code, number] : NamesOf(GameLanguages()).values) {
        const TextFile texts = ReadTexts(code);
        const QStringList found = CheckTexts(texts, english, code, departures);
        // English is what the others are measured by and can't be stale against itself.
        const QStringList stale = code == QString("EN") ? QStringList() : StaleTexts(texts, english);
        QStringList missing;
        for (const TextEntry& row : english.rows) {
            if (std::none_of(texts.rows.begin(), texts.rows.end(),
                             [&](auto& own) { return own.key == row.key; })) {
                // The keys are kept and not just counted, because they are listed for a language
                // that was asked for.
                missing << row.key;
            }
        }
        std::printf("%-8s %6zu %8d %6d %7d  %s\n", code, texts.rows.size(), int(missing.size()),
                    int(stale.size()), int(found.size()), qPrintable(texts.translator));
        // The row of each language is printed before this, so arguments narrow the details and the
        // exit code but not the table. Without arguments the faults of all languages are gathered,
        // while the missing and stale keys stay mere numbers.
        if (!arguments.isEmpty() && !arguments.contains(code)) continue;
        faults += found;
        if (arguments.isEmpty()) continue;
        for (const QString& key : missing) std::printf("  missing: %s\n", qPrintable(key));
        for (const QString& key : stale) std::printf("  stale: %s\n", qPrintable(key));
    }
    for (const QString& fault : faults) std::puts(qPrintable(fault));
    return faults.isEmpty() ? 0 : 1;
}

const DevCommand kTexts(
    {.name = "texts",
     .what = "how many texts each language has, and what is wrong with them",
     .words = {{"[TASK]",
                "joined LANGUAGE [MINUTES]: messages that the game makes of several texts, as a monkey finds "
                "them; mark LANGUAGE…: notes from which English texts new rows were made"},
               {"[LANGUAGE…]", "tells each fault of these"}},
     .run = Texts});

}  // namespace
