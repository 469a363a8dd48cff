// A command of ./dev. Define one as a static in a file of its own; the door finds it.
#pragma once

#include <QStringList>

#include <vector>

struct DevCommand {
    using Run = int (*)(const QStringList& arguments);  // gives the exit code

    DevCommand(const char* name, const char* usage, Run run) : name(name), usage(usage), run(run) {
        all().push_back(this);
    }

    const char* name;
    const char* usage;  // what follows the name, and what the command does
    Run run;

    static std::vector<const DevCommand*>& all() {
        static std::vector<const DevCommand*> commands;
        return commands;
    }
};
