// The settings with their keys, and the lists of saved games.
#include "base/files.h"
#include "core/persistence/file_note.h"
#include "host/host.h"
#include "menus/saves_menu.h"
#include "menus/settings_menu.h"
#include "shot.h"

#include <QDir>

namespace {

// Pictures the settings, the keys and the saved games from the main menu, and registers two panels
// for use in a battle. Each subject hands its own opening function to ShowInMainMenu, which loads
// the menu first because the openers work on instances that belong to it. The list of saves is
// filled with sample files before it opens, so it looks the same on each run apart from the dates.
int ShowInMainMenu(const std::function<int()>& take, const std::function<void()>& open) {
    OpenMainMenu();
    open();
    Host::RunFor(0.1);
    return take();
}

// The words become one search text, so "fire" and "range" search for "fire range". Without words
// the search field is left as it is.
void OpenSettings(int page, const QStringList& words) {
    SettingsMenu::instance->Show();
    SettingsMenu::instance->SelectSettingsCategory(page);
    if (!words.isEmpty()) SettingsMenu::instance->search.SetValue(words.join(' '));
}

struct SampleSave {
    const char* path;
    int minutesOld;
    FileNote note;
};
const SampleSave kSampleSaves[] = {
    {"Before the crossing of the Meuse",
     4,
     {.scenario = "Campaign of the low countries",
      .turn = 6,
      .nations = {"Nazi Germany"},
      .isOfCampaign = true}},
    {"Autosave 3", 11, {.scenario = "Europe 1939", .turn = 17, .nations = {"Great Britain"}}},
    {"Autosave 2", 19, {.scenario = "Europe 1939", .turn = 16, .nations = {"Great Britain"}}},
    {"Quicksave - Poland 1939 - Turn 4 (23-12-2026  11h06)",
     74,
     {.scenario = "Poland 1939", .turn = 4, .nations = {"Poland"}}},
    {"Winter war, Mannerheim line", 1502, {}},  // written by an older program
    {"Autosave 1", 2900, {.scenario = "Europe 1939", .turn = 15, .nations = {"Great Britain"}}},
    {"Multiplayer/Autosave - Multiplayer 1",
     6200,
     {.scenario = "Battle of Anzio", .turn = 3, .isOfRoom = true, .nations = {"Nazi Germany", "USA"}}},
    {"Multiplayer/Mika against Jonas",
     9800,
     {.scenario = "Poland 1939", .turn = 9, .nations = {"Nazi Germany", "Poland"}}},
};

void OpenSaves() {
    for (const SampleSave& sample : kSampleSaves) {
        const QString path = SavesFolder() + '/' + sample.path + ".sav";
        // A note whose turn is zero counts as none. Such a file holds just the sample text and the
        // 11 blanks, and so stands for a save without a note.
        const QByteArray note = sample.note.turn ? sample.note.ToBytes() : QByteArray();
        Files::Write(path, "a sample" + note + QByteArray(11, ' '));  // the check sum's place
        QFile file(path);
        // ReadWrite keeps what was just written, where WriteOnly alone would empty the file. The
        // time is set after writing, because writing makes the file new again: 74 minutes become
        // 4440 seconds before now.
        if (file.open(QFile::ReadWrite)) {
            file.setFileTime(QDateTime::currentDateTime().addSecs(-60 * sample.minutesOld),
                             QFile::FileModificationTime);
        }
    }
    LoadMenu::instance->Show();
    // Needs at least four saves in the list, which is why the samples are written first.
    LoadMenu::instance->SetSaveChoice(ListSaves()[3].path);
}

const ShotSubject settings("settings", "[PAGE from 0 on] [WORDS to search for]: the settings",
                           [](GameWindow&, const QStringList& words, const std::function<int()>& take) {
                               return ShowInMainMenu(
                                   take, [&] { OpenSettings(words.value(0).toInt(), words.mid(1)); });
                           });
const ShotSubject keys("keys", "[WORDS to search for]: which key does what",
                       [](GameWindow&, const QStringList& words, const std::function<int()>& take) {
                           return ShowInMainMenu(take,
                                                 [&] { OpenSettings(int(AllSettings().size()) - 1, words); });
                       });
const ShotSubject saves("saves", "the list of saved games",
                        [](GameWindow&, const QStringList&, const std::function<int()>& take) {
                            return ShowInMainMenu(take, OpenSaves);
                        });
const ShotPanel inBattle[] = {
    {"saves", [] { SaveMenu::instance->Show(); }},
    {"settings", [] { SettingsMenu::instance->Show(); }},
};

}  // namespace
