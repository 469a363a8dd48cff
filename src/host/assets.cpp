#include "host/assets.h"

#include "base/files.h"

#include <QCoreApplication>
#include <QDirIterator>
#include <QHash>

#include <algorithm>

namespace {

const QStringList kPictures = {"png", "jpg", "svg"};
const QStringList kSounds = {"ogg", "mp3", "wav"};
const QStringList kTexts = {"txt", "csv", "json"};

QString folder_;

// Packaged paths with the endings of their files, read once: maps ask for thousands of pictures.
const QHash<QString, QStringList>& Index() {
    static QString indexed;
    static QHash<QString, QStringList> index;
    const QString folder = Assets::ContentFolder();
    if (folder == indexed) return index;
    indexed = folder;
    index.clear();
    const QDir content(folder);
    for (QDirIterator files(folder, QDir::Files, QDirIterator::Subdirectories); files.hasNext();) {
        const QString path = content.relativeFilePath(files.next());
        const QString ending = files.fileInfo().suffix();
        if (!ending.isEmpty()) index[path.chopped(ending.size() + 1)] << ending;
    }
    return index;
}

// Only what the index lists is ever opened, so no path leads out of the folder.
QString FileOf(const QString& path, const QStringList& endings) {
    for (const QString& ending : Index().value(path)) {
        if (endings.contains(ending)) return Assets::ContentFolder() + '/' + path + '.' + ending;
    }
    return {};
}

Asset Find(const QString& path, const QStringList& endings) {
    const QString file = FileOf(path, endings);
    return file.isEmpty() ? Asset() : Asset{path.section('/', -1), file};
}

}  // namespace

namespace Assets {

Sprite FindSprite(const QString& path) {
    return Find(path, kPictures);
}
SoundClip FindSound(const QString& path) {
    return Find(path, kSounds);
}
QByteArray ReadData(const QString& path) {
    const QString ending = path.section('/', -1).section('.', 1).section('.', -1);
    const QString file =
        ending.isEmpty() ? FileOf(path, kTexts) : FileOf(path.chopped(ending.size() + 1), {ending});
    return file.isEmpty() ? QByteArray() : Files::Read(file);
}
QString ReadText(const QString& path) {
    const QByteArray bytes = ReadData(path);
    return bytes.isNull() ? QString() : QString::fromUtf8(bytes);
}
QStringList List(const QString& folder) {
    QStringList found;
    for (auto path = Index().keyBegin(); path != Index().keyEnd(); ++path) {
        if (path->startsWith(folder + '/')) found << *path;
    }
    found.sort();
    return found;
}

QString ContentFolder() {
    return folder_.isEmpty() ? QCoreApplication::applicationDirPath() + "/content" : folder_;
}
void SetContentFolder(const QString& folder) {
    folder_ = folder;
}

}  // namespace Assets
