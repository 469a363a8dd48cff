// ./dev texts: how far each translation is.
#include "base/enum_names.h"
#include "command.h"
#include "i18n/game_languages.h"
#include "text_checker.h"

#include <algorithm>
#include <cstdio>

namespace {

// The table covers every language, and a key is missing when no row of the language has it. The
// code arguments don't shorten the table: they only choose whose faults are printed below it, and
// with them the exit code, which is 1 as soon as one such fault is left.
int Texts(const QStringList& arguments) {
    const TextFile english = ReadTexts("EN");
    QStringList faults;
    std::puts("language   rows  missing  faults  translator");
    for (const auto& [code, number] : NamesOf(GameLanguages()).values) {
        const TextFile texts = ReadTexts(code);
        const QStringList found = CheckTexts(texts, english, code);
        const auto missing = std::count_if(english.rows.begin(), english.rows.end(), [&](const TextRow& row) {
            return std::none_of(texts.rows.begin(), texts.rows.end(),
                                [&](auto& own) { return own.key == row.key; });
        });
        std::printf("%-8s %6zu %8d %7d  %s\n", code, texts.rows.size(), int(missing), int(found.size()),
                    qPrintable(texts.translator));
        // With DE as the only argument, a fault in another language still counts in that
        // language's row, but is neither listed nor turns the result to 1.
        if (arguments.isEmpty() || arguments.contains(code)) faults += found;
    }
    for (const QString& fault : faults) std::puts(qPrintable(fault));
    return faults.isEmpty() ? 0 : 1;
}

const DevCommand command("texts",
                         "[LANGUAGE…]: how many texts each language has, and what is wrong with them", Texts);

}  // namespace
