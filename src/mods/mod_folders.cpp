/*
 * Names the folders inside a mod and lists the files they hold. The names in both lists are
 * relative to a mod's own folder, while Location() is the folder above all mods, so a caller joins
 * the parts with slashes before it asks FilesIn(). Each list is built on first use and then shared
 * by all callers.
 */
#include "mods/mod_folders.h"

#include "base/files.h"

#include <QDirIterator>

const QStringList& ModFolders::ModHierarchy() {
    // A name added here is created in each new mod by Create(), and its presence alone makes the
    // import accept a folder as a mod.
    static const QStringList folders{LIBRARIES,
                                     MAPS,
                                     VIDEOS,
                                     WALLPAPERS,
                                     MUSICS,
                                     GRAPHICS,
                                     "Graphics/UI",
                                     "Graphics/Tiles",
                                     "Graphics/Units",
                                     "Graphics/Heroes",
                                     "Graphics/Flags",
                                     CUSTOM_TILES,
                                     CUSTOM_UNITS,
                                     MODIFIED_BASE_UNITS,
                                     MODIFIED_BASE_TILES,
                                     CUSTOM_COUNTRIES,
                                     CUSTOM_HEROES,
                                     SOUNDS,
                                     "Sounds/Attack",
                                     "Sounds/Movement",
                                     CSV};
    return folders;
}

const QStringList& ModFolders::GameplayDataFolders() {
    // Mod::ComputeContentSignature() hashes what lies in these folders. Changing the set changes
    // the signature of a mod that has files there, so two installations with different sets no
    // longer match.
    static const QStringList folders{LIBRARIES,           CSV,          CUSTOM_UNITS,
                                     MODIFIED_BASE_UNITS, CUSTOM_TILES, MODIFIED_BASE_TILES,
                                     CUSTOM_COUNTRIES,    CUSTOM_HEROES};
    return folders;
}

QString ModFolders::Location() {
    return Files::DataFolder() + "/MODS";
}

std::vector<QFileInfo> ModFolders::FilesIn(const QString& folder, Depth depth) {
    std::vector<QFileInfo> files;
    const auto flags = depth == AnyDepth ? QDirIterator::Subdirectories : QDirIterator::NoIteratorFlags;
    for (QDirIterator found(folder, QDir::Files | QDir::Hidden, flags); found.hasNext();) {
        const QFileInfo file = found.nextFileInfo();
        // Only the file's own name is tested: "Flags/.Rome/flag.png" stays, although its folder
        // begins with a dot.
        if (!file.fileName().startsWith('.') && file.isFile()) files.push_back(file);
    }
    // The iterator's order depends on the file system.
    std::sort(files.begin(), files.end(),
              [](const QFileInfo& one, const QFileInfo& other) { return one.filePath() < other.filePath(); });
    return files;
}
