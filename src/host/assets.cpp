/*
 * Finds packaged files by their path without the ending and reads them. A lookup goes through an
 * index of the content folder, which is built at the first need and again when the folder changes;
 * the ending then decides between a picture, a sound and a text of the same path. Pictures in
 * sheets stand in the same index as loose ones, and the sheets themselves stay loaded in a shared
 * cache until they are dropped.
 */
#include "host/assets.h"

#include "base/files.h"

#include <QCoreApplication>
#include <QDirIterator>
#include <QHash>

#include <algorithm>
#include <mutex>

namespace {

const QString kSheet = "atlas";  // also the folder of the sheets
const QStringList kPictures = {kSheet, "png", "jpg", "svg"};
const QStringList kSounds = {"ogg", "mp3", "wav"};
const QStringList kTexts = {"txt", "csv", "json"};

QString folder_;

// Every packaged file by its path without the ending, every picture of a sheet by its own. Read once: maps
// ask for thousands of pictures.
using Index = QMultiHash<QString, Asset>;

// Opens every sheet below atlas/ to list its pictures, which also puts those sheets in the cache.
Index ReadIndex(const QString& folder) {
    Index index;
    const QDir content(folder);
    for (QDirIterator files(folder, QDir::Files, QDirIterator::Subdirectories); files.hasNext();) {
        const QString file = files.next();
        const QString ending = files.fileInfo().suffix();
        const QString path = content.relativeFilePath(file).chopped(ending.size() + 1);
        if (ending != kSheet) index.insert(path, {path.section('/', -1), file, {}});
        if (ending != kSheet || !path.startsWith(kSheet + '/')) continue;
        const auto sheet = Assets::Sheet(file);
        if (!sheet) continue;
        for (auto one = sheet->entries().keyBegin(); one != sheet->entries().keyEnd(); ++one) {
            // The sheet atlas/Units/Finland.atlas with the picture "Sissi" gives the path
            // "Units/Finland/Sissi", just as a loose Units/Finland/Sissi.png would.
            index.insert(path.mid(kSheet.size() + 1) + '/' + *one, {one->section('/', -1), file, *one});
        }
    }
    return index;
}

const Index& CurrentIndex() {
    static std::mutex mutex;  // screens load pictures in threads of their own
    static QString indexed;
    static Index index;
    // Held while ReadIndex runs, which takes sheetsMutex in turn. Code that holds sheetsMutex must
    // therefore not ask for the index, or two threads could block each other.
    const std::lock_guard lock(mutex);
    if (const QString folder = Assets::ContentFolder(); folder != indexed) {
        index = ReadIndex(folder);
        indexed = folder;
    }
    return index;
}

// Only what the index lists is ever opened, so no path leads out of the folder.
Asset Find(const QString& path, const QStringList& endings) {
    const auto [from, to] = CurrentIndex().equal_range(path);
    const auto found =
        std::find_if(from, to, [&](const Asset& one) { return endings.contains(one.file.section('.', -1)); });
    return found == to ? Asset() : *found;
}

std::mutex sheetsMutex;
QHash<QString, std::shared_ptr<const Atlas>> sheets;

}  // namespace

namespace Assets {

Sprite FindSprite(const QString& path) {
    return Find(path, kPictures);
}
// Turns a lookup round: "Sissi" in content/atlas/Units/Finland.atlas becomes "Units/Finland/Sissi"
// again, without the atlas folder and the ending.
QString PathOf(const Sprite& sprite) {
    if (!sprite) return {};
    const QString path = QDir(ContentFolder()).relativeFilePath(sprite.file);
    // A relative path that begins with ".." leads out of the content folder, so the file belongs
    // to a mod.
    const bool isPackaged = !path.startsWith("..");
    if (sprite.inSheet.isEmpty()) return isPackaged ? path.section('.', 0, -2) : sprite.file;
    const QString sheet = isPackaged ? path.section('/', 1).section('.', 0, -2) : sprite.file;
    return sheet + '/' + sprite.inSheet;
}
SoundClip FindSound(const QString& path) {
    return Find(path, kSounds);
}
QByteArray ReadData(const QString& path) {
    // Taking what follows the first dot before the last piece leaves the ending empty for a name
    // without a dot; otherwise "README" would be its own ending.
    const QString ending = path.section('/', -1).section('.', 1).section('.', -1);
    const Asset text =
        ending.isEmpty() ? Find(path, kTexts) : Find(path.chopped(ending.size() + 1), {ending});
    return text ? Files::Read(text.file) : QByteArray();
}
QString ReadText(const QString& path) {
    const QByteArray bytes = ReadData(path);
    return bytes.isNull() ? QString() : QString::fromUtf8(bytes);
}
std::shared_ptr<const Atlas> Sheet(const QString& file) {
    const std::lock_guard lock(sheetsMutex);
    auto& sheet = sheets[file];
    // A sheet that failed to load stays null in the cache and is tried again at the next call.
    if (!sheet) sheet = Atlas::load(file);
    return sheet;
}
void DropUnusedSheets() {
    const std::lock_guard lock(sheetsMutex);
    // A count of 1 means that only the cache holds the sheet. Sheet() hands out its copies under
    // the same lock, so none can appear in between.
    sheets.removeIf([](const auto& entry) { return entry.value().use_count() == 1; });
}
QImage Pixels(const Sprite& sprite) {
    if (sprite.inSheet.isEmpty()) return QImage(sprite.file);
    const auto sheet = Sheet(sprite.file);
    return sheet ? sheet->picture(sprite.inSheet) : QImage();
}
QStringList List(const QString& folder) {
    QStringList found;
    for (const QString& path : CurrentIndex().uniqueKeys()) {
        // The slash keeps "Units" from matching a folder such as "UnitsOld".
        if (path.startsWith(folder + '/')) found << path;
    }
    found.sort();
    return found;
}

QString ContentFolder() {
    if (!folder_.isEmpty()) return folder_;
    // Qt knows the program's folder only while there is an application; tests have none.
    const QString program = QCoreApplication::instance()
                                ? QCoreApplication::applicationDirPath()
                                : QFileInfo(QFile::symLinkTarget("/proc/self/exe")).path();
    return program + "/content";
}
void SetContentFolder(const QString& folder) {
    // The next lookup notices the new folder and reads the index again.
    folder_ = folder;
}

}  // namespace Assets
