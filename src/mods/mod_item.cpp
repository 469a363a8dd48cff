/*
 * Measures, lists, creates and deletes the folders of mods without making any of them active. An
 * item is a snapshot of a folder's name, path and size, while Content() opens the folder anew at
 * each call. Create() builds a mod from the same folder lists and stores that loading and signing
 * use, so what it writes has to fit them.
 */
#include "mods/mod_item.h"

#include "base/files.h"
#include "core/content/mod_stores.h"
#include "core/core_helpers.h"
#include "core/world/database.h"
#include "host/assets.h"
#include "i18n/phrases.h"
#include "mods/mod.h"
#include "mods/mod_folders.h"
#include "mods/mod_manifest.h"
#include "mods/mod_readme.h"

#include <QDir>
#include <QDirIterator>

namespace {

qint64 SizeOf(const QString& folder) {
    qint64 bytes = 0;
    // Files whose names begin with a dot count here, though ModFolders::FilesIn() leaves them out:
    // they take up space all the same.
    for (QDirIterator files(folder, QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
         files.hasNext();)
        bytes += files.nextFileInfo().size();
    return bytes;
}

void MakeFolder(const QString& path) {
    if (!QDir().mkpath(path)) throw FileError("The folder can't be created.", path);
}

// Nations of other eras begin with a dot, and so do the folders of their pictures.
QString FolderOf(const QString& country) {
    return (country.startsWith('.') ? "." : "") + Files::SafeName(country);
}

}  // namespace

ModItem ModItem::At(const QString& folder) {
    // The size comes from a walk through the whole folder and isn't updated later, so listing all
    // mods walks through each of them.
    return {QFileInfo(folder).fileName(), folder,
            Utils::Truncate(float(double(SizeOf(folder)) / Utils::MB), 1)};
}

std::vector<ModItem> ModItem::ListAll() {
    std::vector<ModItem> mods;
    const QDir folder(ModFolders::Location());
    // Hidden folders aren't asked for. Where a leading dot hides a folder, the ".importing" of an
    // unfinished import stays out of the list.
    for (const QString& name : folder.entryList(QDir::Dirs | QDir::NoDotAndDotDot))
        mods.push_back(At(folder.filePath(name)));
    return mods;
}

QString ModItem::DisplayName() const {
    return name + " - " + InFigures(double(installSize)) + " MB";
}

std::vector<std::pair<const char*, int>> ModItem::Content() const {
    // A temporary record, gone when the method returns. A store that fails to load doesn't keep
    // the others from being counted.
    Mod mod(name, installPath);
    mod.VisitStores([this](auto& store) {
        try {
            store.Load(store.PathIn(installPath));
        } catch (const std::exception&) {  // told when the mod is loaded
        }
    });
    const auto files = [this](const QString& folder) {
        return int(ModFolders::FilesIn(installPath + '/' + folder, ModFolders::AnyDepth).size());
    };
    // Custom and modified records are added up: 3 custom units and 2 modified ones give 5 under
    // "txt-tag units".
    std::vector<std::pair<const char*, int>> content{
        {"txt-tag units", int(mod.CustomUnits.ListOfCustomUnits.size() + mod.ModifiedBaseUnits.Units.size())},
        {"txt-tag tiles", int(mod.CustomTiles.ListOfCustomTiles.size() + mod.ModifiedBaseTiles.tiles.size())},
        {"txt-countries", int(mod.CustomCountries.ListOfCustomCountries.size())},
        {"txt-heroes", int(mod.ModdedHeroes.heroes.size())},
        {"txt-csv tables", files(ModFolders::CSV)},
        {"txt-tag maps", files(ModFolders::MAPS)},
        {"txt-tag graphics", files(ModFolders::GRAPHICS)},
        {"txt-tag sounds", files(ModFolders::SOUNDS)},
        {"txt-tag musics", files(ModFolders::MUSICS)},
        {"txt-tag wallpapers", files(ModFolders::WALLPAPERS)},
        {"txt-tag videos", files(ModFolders::VIDEOS)},
    };
    // Only what the mod has is told, so an empty mod gives an empty list.
    std::erase_if(content, [](const auto& part) { return part.second == 0; });
    return content;
}

void ModItem::EnsureManifest() const {
    const QString path = installPath + '/' + ModManifest::FILENAME;
    // An existing manifest is never touched. The new one has only the defaults, so its modName is
    // "None" and not the folder's name.
    if (QFileInfo(installPath).isDir() && !QFileInfo::exists(path))
        Files::Write(path, ModManifest().ToJson());
}

void ModItem::Delete() const {
    // removeRecursively() on a link would empty the folder to which it leads, so a link is removed
    // as a file. A folder that is already gone counts as removed.
    const bool isGone = QFileInfo(installPath).isSymLink() ? QFile::remove(installPath)
                                                           : QDir(installPath).removeRecursively();
    if (!isGone) throw FileError("The folder can't be removed.", installPath);
}

QString ModFolders::Sanitize(const QString& name) {
    // Names of nothing but spaces all end up as "ModFolder".
    return name.trimmed().isEmpty() ? "ModFolder" : Files::SafeName(name);
}

void ModFolders::Create(const QString& name) {
    // The folder gets the sanitized name, while the manifest keeps the name as it was typed.
    const QString mod = Location() + '/' + Sanitize(name);
    MakeFolder(mod);
    Files::Write(mod + '/' + ModManifest::FILENAME, ModManifest(name).ToJson());
    // Folders come before the stores and pictures that are written into the mod. mkpath() accepts
    // those that exist, so "Graphics" and then "Graphics/UI" is no conflict.
    for (const QString& folder : ModHierarchy()) MakeFolder(mod + '/' + folder);
    for (const Symbol country : Database::Countries()) {
        if (country == "None") continue;
        // Three folders for each country: with 10 countries besides "None" that makes 30.
        for (const char* kind : {FLAGS, UNITS, HEROES})
            MakeFolder(mod + "/Graphics/" + kind + '/' + FolderOf(country));
    }
    for (const Symbol season : Database::seasons) MakeFolder(mod + "/Graphics/Tiles/" + season.text());
    // The stores of a fresh record are saved as they are, which gives a new mod its empty files.
    // The record needs no name for that.
    Mod("", mod).VisitStores([&mod](auto& store) { store.Save(store.PathIn(mod)); });
    // A missing manual or thumbnail doesn't keep the mod from being created.
    if (const QByteArray manual = ModReadme::GetLatestManual(); !manual.isNull())
        Files::Write(mod + '/' + ModReadme::FILENAME, manual);
    if (const QByteArray thumbnail = Assets::ReadData("Modding/Thumbnail.jpg"); !thumbnail.isNull())
        Files::Write(mod + "/Thumbnail.jpg", thumbnail);
}
