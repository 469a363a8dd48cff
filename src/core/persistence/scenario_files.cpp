/*
 * Gathers .sav files from the program's content folder, the player's data folder and the list of
 * modded maps, and picks single scenarios out of them by file name, title or place in a series.
 * The lists are gathered again at each call, so a new file is found at once. Where several files
 * share a name, the first in the list wins, which makes the sorting part of the result and not
 * just a matter of display.
 */
#include "core/persistence/scenario_files.h"

#include "base/files.h"
#include "core/content/mod_files.h"
#include "core/persistence/file_note.h"
#include "core/persistence/save_files.h"
#include "host/assets.h"
#include "i18n/translate.h"

#include <QDirIterator>
#include <QSet>

namespace {

using Found = std::vector<QFileInfo>;

// Adds to what `files` already holds, so that several folders can go into one list. A folder that
// doesn't exist adds nothing.
void Collect(Found& files, const QString& folder, QDirIterator::IteratorFlag depth) {
    for (QDirIterator found(folder, {"*.sav"}, QDir::Files, depth); found.hasNext();) {
        files.emplace_back(found.next());
    }
}

QStringList Roots() {
    return {Assets::ContentFolder(), Files::DataFolder()};
}

std::optional<QFileInfo> FindNamed(const Found& files, const QString& name) {
    const auto found = std::find_if(files.begin(), files.end(), [&](const QFileInfo& file) {
        return Utils::GetFileNameWithoutExtension(file) == name;
    });
    return found == files.end() ? std::nullopt : std::optional(*found);
}

}  // namespace

QString Utils::MapsFolder() {
    return Files::DataFolder() + "/Maps";
}

std::vector<QFileInfo> Utils::GetAllCampaignMaps() {
    Found files;
    for (const QString& root : Roots()) Collect(files, root + "/Campaigns", QDirIterator::Subdirectories);
    // QDirIterator promises no order, so without sorting the first match for a name could differ
    // between devices.
    std::sort(files.begin(), files.end(),
              [](const QFileInfo& a, const QFileInfo& b) { return a.filePath() < b.filePath(); });
    return files;
}

std::vector<QFileInfo> Utils::GetAllCustomUserMadeMaps() {
    Found files;
    for (const QString& root : Roots()) {
        Collect(files, root + "/Standalone Scenarios", QDirIterator::NoIteratorFlags);
        Collect(files, root + "/Maps", QDirIterator::Subdirectories);
    }
    files.insert(files.end(), ModContent::moddedMaps.begin(), ModContent::moddedMaps.end());
    // False sorts before true, so files lying directly in "Maps" come last. Maps/Desert/b.sav
    // gives (false, "Desert", "b.sav") and so stands before Maps/a.sav with (true, "Maps",
    // "a.sav").
    const auto place = [](const QFileInfo& file) {
        const QString folder = file.dir().dirName();
        return std::tuple(folder == "Maps", folder, file.fileName());
    };
    // Being stable, it leaves files with equal folder and file names in the order of gathering:
    // content folder, data folder, mods.
    std::stable_sort(files.begin(), files.end(),
                     [&](const QFileInfo& a, const QFileInfo& b) { return place(a) < place(b); });
    return files;
}

QString Utils::AuthorsTitle(const QFileInfo& scenario) {
    const QString name = scenario.completeBaseName();
    // The note is read from disk only when the name isn't that of a known scenario.
    const auto note = IsKnownScenario(name) ? std::nullopt : FileNote::Read(scenario.filePath());
    return note && note->file == name ? LocalizedScenario(QString(note->scenario).replace('_', ' '))
                                      : QString();
}

int Utils::PlaceAmongFirstBattles(const QFileInfo& scenario) {
    const auto note = FileNote::Read(scenario.filePath());
    return note ? note->firstBattle : 0;
}

std::optional<QFileInfo> Utils::FindNextFirstBattle(const QString& present) {
    Found files = GetAllCustomUserMadeMaps();
    const auto won = FindNamed(files, present);
    const int place = won ? PlaceAmongFirstBattles(*won) : 0;
    if (place == 0) return std::nullopt;
    // As `place` is at least 1 here, this also drops the files that are no first battles and have
    // 0. With 0, 1, 2 and 4 in the list and 2 just played, 4 remains, so gaps in the numbering do
    // no harm.
    std::erase_if(files, [&](const QFileInfo& file) { return PlaceAmongFirstBattles(file) <= place; });
    const auto next = std::ranges::min_element(files, {}, PlaceAmongFirstBattles);
    return next == files.end() ? std::nullopt : std::optional(*next);
}

std::optional<QFileInfo> Utils::FindNextOfficialCampaignScenario(const QString& name, Symbol nation,
                                                                 const QString& present) {
    // For .../Campaigns/NATION/FRONT/YEAR a count of 1 gives "NATION" and a count of 2 gives
    // "NATION/FRONT".
    const auto folders = [](const QFileInfo& file, int count) {
        return file.path().section("/Campaigns/", -1).section('/', 0, count - 1);
    };
    Found files = GetAllCampaignMaps();
    std::erase_if(files, [&](const QFileInfo& file) { return folders(file, 1) != nation.text(); });
    QSet<QString> fronts;
    for (const QFileInfo& file : files) {
        if (GetFileNameWithoutExtension(file) == present) fronts << folders(file, 2);
    }
    // Moves the files on the present scenario's fronts forward without dropping the others: a
    // scenario that lies only on another front is still found.
    std::stable_partition(files.begin(), files.end(),
                          [&](const QFileInfo& file) { return fronts.contains(folders(file, 2)); });
    return FindNamed(files, name);
}

std::optional<QFileInfo> Utils::FindNextCustomCampaignScenario(const QString& name) {
    const Found files = GetAllCustomUserMadeMaps();
    // An empty name ends here, since AuthorsTitle gives an empty text for many files and a search
    // by title might take one of those.
    if (const auto named = FindNamed(files, name); named || name.isEmpty()) return named;
    const auto titled =
        std::ranges::find(files, LocalizedScenario(QString(name).replace('_', ' ')), AuthorsTitle);
    return titled == files.end() ? std::nullopt : std::optional(*titled);
}
