#include "command.h"
#include "core/persistence/boxed.h"

#include <QGuiApplication>

#include <algorithm>
#include <cstdio>

int main(int argc, char** argv) {
    qputenv("QSG_RENDER_LOOP", "basic");  // others move animations by their own clock
    QGuiApplication app(argc, argv);
    QStringList arguments = app.arguments().mid(1);
    const QString name = arguments.isEmpty() ? QString() : arguments.takeFirst();
    for (const auto* command : DevCommand::all()) {
        if (name != QLatin1String(command->name)) continue;
        try {
            return command->run(arguments);
        } catch (const StoredDataError& error) {
            std::fprintf(stderr, "%s %s\n", error.what(), qPrintable(error.cause));
            return 1;
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
            return 1;
        }
    }
    auto commands = DevCommand::all();
    std::sort(commands.begin(), commands.end(),
              [](auto* a, auto* b) { return qstrcmp(a->name, b->name) < 0; });
    std::puts("./dev COMMAND, with one of:");
    for (const auto* command : commands) std::printf("  %s %s\n", command->name, command->usage);
    return name.isEmpty() || name == "help" ? 0 : 2;
}
