// A subject of `./dev shot`. Define one as a static in a file of its own; the command finds it.
#pragma once

#include <QMap>
#include <QStringList>

#include <algorithm>
#include <functional>
#include <vector>

class GameWindow;

struct ShotSubject {
    // Shows the subject in the window, calls `take` while all that it shows is alive, and gives an exit code.
    // The words are what stood between the subject's name and the picture's path.
    using Show = int (*)(GameWindow& window, const QStringList& words, const std::function<int()>& take);

    ShotSubject(const char* name, const char* usage, Show show, QStringList choices = {})
        : name(name), usage(usage), show(show), choices(std::move(choices)) {
        all().push_back(this);
    }

    static inline QMap<QString, QString> options;  // such as "zoom", where the command's user gave them

    const char* name;
    const char* usage;  // the words it takes, and what it shows
    Show show;
    QStringList choices;  // for the first word

    static std::vector<const ShotSubject*>& all() {
        static std::vector<const ShotSubject*> subjects;
        return subjects;
    }
    static const ShotSubject* find(const QString& name) {  // or none
        const auto found = std::ranges::find(all(), name, &ShotSubject::name);
        return found == all().end() ? nullptr : *found;
    }
};

// Shows Europe in 1939, as Germany unless `--nation` names another.
int ShowEurope(GameWindow& window, const std::function<int()>& take);
void OpenMainMenu();
// Changes to the language of `--language DE`. Call it once the settings are as the subject needs them.
void SpeakLanguage();

// What `--open NAME` opens in a running battle. Define one as a static beside other pictures of its kind.
struct ShotPanel {
    using Open = void (*)();

    ShotPanel(const char* name, Open open) { all().insert(name, open); }

    static QMap<QString, Open>& all() {
        static QMap<QString, Open> panels;
        return panels;
    }
};
