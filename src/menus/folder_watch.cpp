/*
 * Reduces the names and times below a folder to one digest and compares it with that of the last
 * call.
 */
#include "menus/folder_watch.h"

#include "base/hash.h"

#include <QDateTime>
#include <QDirIterator>

bool FolderWatch::HasChanged() {
    QStringList files;
    const auto all = QDir::Files | QDir::Dirs | QDir::NoDotAndDotDot;
    for (QDirIterator found(folder_, all, QDirIterator::Subdirectories); found.hasNext();) {
        const QFileInfo file = found.nextFileInfo();
        // Folders count by name alone.
        const qint64 time = file.isDir() ? 0 : file.lastModified().toMSecsSinceEpoch();
        files << file.filePath() + '\n' + QString::number(time);
    }
    // The iterator promises no order, and another order would look like a change.
    files.sort();
    const QByteArray now = Sha256(files.join('\n').toUtf8());
    return std::exchange(seen_, now) != now;
}
