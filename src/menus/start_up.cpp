/*
 * Prepares the program before the menus: game data is reset, then settings, folders, shipped files
 * and mods follow in a fixed order. The folders are made before files are written. A step that
 * throws is logged and its plain reason returned, and the next steps still run, so they can't rely
 * on its success.
 */
#include "menus/start_up.h"

#include "base/files.h"
#include "base/log.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/persistence/reason.h"
#include "core/settings/player_settings.h"
#include "mods/mods_manager.h"

#include <QDir>

namespace {

void CreateFolder(const QString& path) {
    if (!QDir().mkpath(path)) throw FileError("The folder can't be created: " + path, path);
}

void CreateAllDirectories() {
    const QString data = Files::DataFolder();
    for (const char* folder : {"/Maps", "/Saves", "/MODS", "/Screenshots", "/Standalone Scenarios"})
        CreateFolder(data + folder);
    // Five countries, two fronts and seven years make 70 folders; mkpath creates the parents and
    // accepts folders that exist.
    for (const char* country : {"Nazi Germany", "Soviet Union", "Great Britain", "USA", "Japan"}) {
        for (const char* front : {"Eastern", "Western"}) {
            for (int year = 1939; year <= 1945; ++year)
                CreateFolder(QString("%1/Campaigns/%2/%3/%4").arg(data, country, front).arg(year));
        }
    }
}

// Those of older versions. What a player may have put there waits in the system's bin.
void RemoveOldFolders() {
    for (const char* folder : {"/Campaign", "/Official Maps"}) {
        const QString path = Files::DataFolder() + folder;
        const QFileInfo old(path);
        // For a link, exists() asks about its target, so a broken link needs the second test. A
        // link is removed itself, its target untouched.
        if (!old.exists() && !old.isSymLink()) continue;
        if (old.isSymLink() ? !QFile::remove(path) : !QFile::moveToTrash(path))
            throw FileError("The folder can't be removed: " + path, path);
    }
}

// What mods change, as long as they stay loaded between two games
void ApplyMods() {
    if (ModBase::activeMods.empty()) return;
    ModsManager::ApplyModdedUnitsChanges();
    ModsManager::ApplyModdedTilesChanges();
}

}  // namespace

QStringList StartUp() {
    GameData::Instance().ResetData();
    QStringList problems;
    for (const auto step :
         {PlayerSettings::Load, CreateAllDirectories, RemoveOldFolders, WriteAllFilesToDisk, ApplyMods}) {
        try {
            step();
        } catch (const std::exception& error) {
            Log::Error(QString::fromUtf8(error.what()));
            problems << PlainReasonOf(error);
        }
    }
    return problems;
}
