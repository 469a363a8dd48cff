/*
 * Runs one command of a developer's tool. The first argument picks it from the registered
 * commands, and the rest goes to a parser built from the form that the command declares. The same
 * form supplies the list, the usage line and the help text, so a change to it reaches all three.
 * The exit code is the command's own result, 1 after an exception, and 2 when the command is
 * unknown or its words don't fit.
 */
#include "command.h"
#include "core/persistence/boxed.h"

#include <QGuiApplication>

#include <algorithm>
#include <cstdio>

namespace {

using Form = DevCommand::Form;

QString Usage(const Form& form) {
    QStringList words{form.name};
    for (const auto& word : form.words) words << word.name;
    return words.join(' ');
}

int ListCommands() {
    auto commands = DevCommand::all();
    std::sort(commands.begin(), commands.end(),
              [](auto* a, auto* b) { return qstrcmp(a->form.name, b->form.name) < 0; });
    std::puts("./dev COMMAND, with one of these; --help behind it tells its options:");
    for (const auto* command : commands)
        std::printf("  %s: %s\n", qPrintable(Usage(command->form)), command->form.what);
    return 0;
}

void Declare(QCommandLineParser& parser, const Form& form) {
    parser.setApplicationDescription(form.what);
    for (const auto& word : form.words) parser.addPositionalArgument(word.name, word.what);
    parser.addOption({"help", "tells this"});
    for (QCommandLineOption option : form.options) {
        // The first default goes behind the description in brackets: "how long" with the default
        // 10 becomes "how long (10)". The loop copies each option for this, as the form is const.
        const QString value = option.defaultValues().value(0);
        if (!value.isEmpty()) option.setDescription(option.description() + " (" + value + ')');
        parser.addOption(option);
    }
}

// A name that begins with '[' marks a word that may be left out, and '…' one that may be repeated.
// With "file" and "[more…]" one argument or more will do; with "file" alone it has to be exactly
// one.
bool HasItsWords(const Form& form, qsizetype given) {
    const auto isNeeded = [](const DevCommand::Word& word) { return word.name[0] != '['; };
    const auto mayBeMany = [](const DevCommand::Word& word) { return QString(word.name).contains(u'…'); };
    const auto& words = form.words;
    return given >= std::count_if(words.begin(), words.end(), isNeeded) &&
           (given <= qsizetype(words.size()) || std::any_of(words.begin(), words.end(), mayBeMany));
}

int Run(const Form& form, const QStringList& arguments) {
    QCommandLineParser parser;
    Declare(parser, form);
    // The parser takes the first entry for the program's name, so the command's name fills that
    // place and isn't counted among the words.
    const bool isClear = parser.parse(QStringList(form.name) + arguments);
    if (isClear && parser.isSet("help")) {
        const QString program = QCoreApplication::arguments().first();
        std::fputs(qPrintable(parser.helpText().replace(program, QString("./dev ") + form.name)), stdout);
        return 0;
    }
    if (isClear && HasItsWords(form, parser.positionalArguments().size())) return form.run(parser);
    if (!isClear) std::fprintf(stderr, "%s\n", qPrintable(parser.errorText()));
    std::fprintf(stderr, "./dev %s\n", qPrintable(Usage(form)));
    return 2;
}

}  // namespace

int main(int argc, char** argv) {
    qputenv("QSG_RENDER_LOOP", "basic");  // other render loops move animations by a clock of their own
    QGuiApplication app(argc, argv);
    const QStringList arguments = app.arguments().mid(1);
    // Without arguments the name falls back to "help", so a bare call lists the commands and gives
    // 0.
    const QString name = arguments.value(0, "help");
    if (name == "help") return ListCommands();
    for (const auto* command : DevCommand::all()) {
        if (name != QLatin1String(command->form.name)) continue;
        try {
            return Run(command->form, arguments.mid(1));
        } catch (const StoredDataError& error) {
            std::fprintf(stderr, "%s %s\n", error.what(), qPrintable(error.cause));
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
        }
        return 1;
    }
    std::fprintf(stderr, "./dev has no command %s: ./dev help lists them\n", qPrintable(name));
    return 2;
}
