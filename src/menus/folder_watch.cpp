#include "menus/folder_watch.h"

#include "base/hash.h"

#include <QDateTime>
#include <QDirIterator>

bool FolderWatch::HasChanged() {
    QStringList files;
    for (QDirIterator found(folder_, QDir::Files, QDirIterator::Subdirectories); found.hasNext();) {
        const QFileInfo file = found.nextFileInfo();
        files << file.filePath() + '\n' + QString::number(file.lastModified().toMSecsSinceEpoch());
    }
    files.sort();
    const QByteArray now = Sha256(files.join('\n').toUtf8());
    return std::exchange(seen_, now) != now;
}
