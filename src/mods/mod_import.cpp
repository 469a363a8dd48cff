/*
 * Imports a mod in steps that a caller can spread over time. Refusal() comes first; then Begin()
 * lists the source, CopyNext() takes one entry per call while HasFiles() holds, and Finish() puts
 * a new mod in its place. After an exception Cancel() cleans up. Whether copy_ equals target_
 * tells all steps if the files go over a mod that is there already or into a side folder.
 */
#include "mods/mod_import.h"

#include "base/files.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "mods/mod_folders.h"
#include "mods/mod_item.h"
#include "mods/mod_manifest.h"

#include <QDir>
#include <QDirIterator>

#include <filesystem>

// Whether the folder has a manifest or at least one of the folders that the game reads.
static bool HoldsMod(const QString& folder) {
    const auto isThere = [&folder](const QString& name) { return QFileInfo::exists(folder + '/' + name); };
    return isThere(ModManifest::FILENAME) || std::ranges::any_of(ModFolders::ModHierarchy(), isThere);
}

// The order of the members matters: target_ is made from source_, and copy_ from target_. Begin()
// may still change copy_.
ModImport::ModImport(const QString& folder)
    : source_(QDir(folder).absolutePath()),
      target_(ModFolders::Location() + '/' + ModFolders::Sanitize(QDir(source_).dirName())),
      copy_(target_) {}

bool ModImport::IsThere() const {
    return QFileInfo::exists(target_);
}

QString ModImport::Refusal() const {
    // Canonical paths see through links, and the slash at the end keeps "/data/MODS2" from
    // counting as a part of "/data/MODS".
    const QString from = QFileInfo(source_).canonicalFilePath() + '/';
    const QString mods = QFileInfo(ModFolders::Location()).canonicalFilePath() + '/';
    // Else the copy would hold itself, or a mod would be copied over itself.
    if (mods.startsWith(from) || from.startsWith(mods)) return "error-import from mods";
    return HoldsMod(source_) ? "" : "error-import without mod";
}

void ModImport::Begin() {
    if (!IsThere()) copy_ = ModFolders::Location() + "/.importing";
    // Remains of an import that broke off would otherwise become part of the new mod.
    if (copy_ != target_) QDir(copy_).removeRecursively();
    const QDir source(source_);
    const auto all = QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot | QDir::NoSymLinks;
    // A folder is listed before what it holds. CopyNext() needs that, since copying a file doesn't
    // create its folder.
    for (QDirIterator found(source_, all, QDirIterator::Subdirectories); found.hasNext();)
        files_ << source.relativeFilePath(found.next());
    // All names are checked before anything is written, so a mod that is there already stays as it
    // was when this throws.
    for (const QString& name : files_) {
        if (QFileInfo(copy_ + '/' + name).isSymLink() && QFileInfo(source_ + '/' + name).isDir())
            throw FileError("A folder of the mod is a link and could lead anywhere.", copy_ + '/' + name);
    }
    if (!QDir().mkpath(copy_)) throw FileError("The folder can't be created.", copy_);
}

void ModImport::CopyNext() {
    // The index moves on before the work is done: a call after a failure would take the next
    // entry, not the same one again.
    const QString& name = files_[next_++];
    const QString from = source_ + '/' + name, to = copy_ + '/' + name;
    if (QFileInfo(from).isDir()) {
        if (!QDir().mkpath(to)) throw FileError("The folder can't be created.", to);
        return;
    }
    // Beside the old file, which stays whole when the disk is full
    const QString unfinished = to + Files::kUnfinished;
    // QFile::copy() refuses to overwrite a file.
    QFile::remove(unfinished);
    QFile file(from);
    if (!file.copy(unfinished)) throw FileError(file.errorString(), from);
    Files::Rename(unfinished, to);
}

void ModImport::Finish() {
    // Files that went over an existing mod are in place already.
    if (copy_ != target_ && !QDir().rename(copy_, target_))
        throw FileError("The folder can't be renamed.", target_);
}

std::vector<QFileInfo> ModImport::Maps() const {
    std::vector<QFileInfo> maps = ModFolders::FilesIn(target_ + '/' + ModFolders::MAPS, ModFolders::AnyDepth);
    // The comparison minds the case: "Alps.sav" is kept, "Alps.SAV" isn't.
    std::erase_if(maps, [](const QFileInfo& file) { return file.suffix() != "sav"; });
    return maps;
}

bool ModImport::IsMap(const QFileInfo& file) {
    // The whole game is read only when there is no note, as that takes longer.
    if (FileNote::Read(file.filePath())) return true;  // the game has written it
    try {
        Utils::ReadGame(file.filePath());
        return true;
    } catch (const std::exception&) {  // the log tells more
        return false;
    }
}

void ModImport::Cancel() {
    // Before Begin(), or with a mod that was there already, the two are equal and nothing is
    // deleted; such a mod keeps the files copied so far.
    if (copy_ != target_) QDir(copy_).removeRecursively();
}
