// A command of ./dev. Define one as a static in a file of its own. ./dev finds it, reads its words and
// options, and writes its help:
//
//     const DevCommand kSounds({.name = "sounds",
//                               .what = "every sound, and a table of length, loudness and peak",
//                               .words = {{"FOLDER", "where they go"}},
//                               .run = Sounds});
#pragma once

#include <QCommandLineParser>

#include <vector>

struct DevCommand {
    struct Word {
        const char* name;  // in brackets when it may be missing, with "…" when there may be more of it
        const char* what;
    };
    struct Form {
        const char* name;
        const char* what;
        std::vector<Word> words = {};
        QList<QCommandLineOption> options = {};
        int (*run)(const QCommandLineParser& given) = nullptr;  // gives the exit code
    };

    explicit DevCommand(Form given) : form(std::move(given)) { all().push_back(this); }

    const Form form;

    static std::vector<const DevCommand*>& all() {
        static std::vector<const DevCommand*> commands;
        return commands;
    }
};
