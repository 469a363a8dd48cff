#include "base/files.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QSaveFile>
#include <QStandardPaths>

namespace Files {
namespace {

QString& chosenFolder() {
    static QString folder;
    return folder;
}

}  // namespace

QString DataFolder() {
    if (!chosenFolder().isEmpty()) return chosenFolder();
    return QStandardPaths::writableLocation(QStandardPaths::AppDataLocation);
}

void SetDataFolder(const QString& folder) {
    chosenFolder() = folder;
}

QByteArray Read(const QString& path) {
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly)) throw FileError(file.errorString(), path);
    const QByteArray bytes = file.readAll();
    if (file.error() != QFileDevice::NoError) throw FileError(file.errorString(), path);
    return bytes;
}

void Write(const QString& path, const QByteArray& bytes) {
    const QString folder = QFileInfo(path).path();
    if (!QDir().mkpath(folder)) throw FileError(QStringLiteral("The folder can't be created."), folder);
    QSaveFile file(path);
    if (!file.open(QIODevice::WriteOnly) || file.write(bytes) != bytes.size() || !file.commit()) {
        throw FileError(file.errorString(), path);
    }
}

void KeepUnreadable(const QString& path) {
    if (!QFileInfo::exists(path)) return;
    const QString kept = path + ".unreadable";
    QFile::remove(kept);
    QFile file(path);
    if (!file.rename(kept)) throw FileError(file.errorString(), path);
}

QString SafeName(const QString& name) {
    QString safe;
    for (const QChar c : name) {
        const bool isRefused =
            c.unicode() < 0x20 || c.unicode() == 0x7F || QStringView(u"/\\:*?\"<>|").contains(c);
        safe += isRefused ? QChar('_') : c;
    }
    while (safe.toUtf8().size() > 200) safe.chop(1);  // systems stop at 255 bytes, the extension included
    while (safe.endsWith('.') || safe.endsWith(' ')) safe.chop(1);
    while (safe.startsWith('.')) safe.remove(0, 1);
    return safe.isEmpty() ? QStringLiteral("_") : safe;
}

}  // namespace Files
