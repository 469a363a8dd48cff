/*
 * Collects the .sav files below the data folder, grouped and sorted for the lists, from their
 * names and times alone. What a battle is about comes separately, from the note read out of one
 * file at a time.
 */
#include "menus/saves_folder.h"

#include "base/files.h"
#include "core/persistence/file_note.h"
#include "core/persistence/save_files.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"

#include <QDir>
#include <QDirIterator>

QString SavesFolder() {
    return Files::DataFolder() + "/Saves";
}

QString BattleOf(const QString& path) {
    const auto note = FileNote::Read(path);
    if (!note) return {};
    // The turn goes in before the scenario, so a "{1}" within a scenario's name stays as it is.
    QStringList facts(Translate("txt-battle and turn")
                          .replace("{1}", QString::number(note->turn))
                          .replace("{0}", LocalizedScenario(note->scenario)));
    QStringList nations;
    for (const QString& country : note->nations) nations << LocalizedCountry(country);
    if (!nations.isEmpty()) facts << JoinNames(nations);
    if (note->isOfRoom) facts << Translate("btn-realtime");
    if (!note->openTurn.isEmpty()) facts << Translate("btn-multiplayer");
    if (note->isOfCampaign) facts << Translate("txt-campaign");
    return facts.join(" · ");
}

std::vector<SavedGame> ListSaves() {
    Utils::FinishSaves();
    std::vector<SavedGame> saves;
    for (QDirIterator files(SavesFolder(), QDir::Files, QDirIterator::Subdirectories); files.hasNext();) {
        const QFileInfo file = files.nextFileInfo();
        if (file.suffix() != "sav") continue;
        // The innermost folder alone names the group: Saves/A/B/x.sav comes under "B".
        const QString folder = file.dir().dirName();
        saves.push_back({file.filePath(), Utils::GetFileNameWithoutExtension(file),
                         folder == "Saves" ? QString() : folder, file.lastModified()});
    }
    std::stable_sort(saves.begin(), saves.end(), [](const SavedGame& one, const SavedGame& other) {
        const int order = one.folder.localeAwareCompare(other.folder);
        // Any difference of folder decides; the time counts within one folder only.
        return order ? order < 0 : one.time > other.time;
    });
    return saves;
}
