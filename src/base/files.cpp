#include "base/files.h"

#include <QDateTime>
#include <QDir>
#include <QDirIterator>
#include <QFile>
#include <QFileInfo>
#include <QRandomGenerator>
#include <QSaveFile>
#include <QStandardPaths>

#include <filesystem>

namespace Files {
namespace {

QString& chosenFolder() {
    static QString folder;
    return folder;
}

// Seconds. A younger unfinished file may belong to a second program that is writing it now.
constexpr int kLongestWrite = 600;

// A full disk takes a part of the bytes first; only the next write fails and tells why.
bool WriteAll(QIODevice& file, QByteArrayView bytes) {
    while (!bytes.isEmpty()) {
        const qint64 written = file.write(bytes.data(), bytes.size());
        if (written <= 0) return false;
        bytes = bytes.sliced(written);
    }
    return true;
}

}  // namespace

void Rename(const QString& from, const QString& to) {
    std::error_code error;
    std::filesystem::rename(QFileInfo(from).filesystemFilePath(), QFileInfo(to).filesystemFilePath(), error);
    if (!error) return;
    QFile::remove(from);
    throw FileError(QString::fromStdString(error.message()), to);
}

QString DataFolder() {
    if (!chosenFolder().isEmpty()) return chosenFolder();
    return QStandardPaths::writableLocation(QStandardPaths::AppDataLocation);
}

void SetDataFolder(const QString& folder) {
    chosenFolder() = folder;
}

QByteArray Read(const QString& path, qint64 most) {
    const QFileInfo target(path);
    if (target.exists() && !target.isFile()) throw FileError(QStringLiteral("This is no file."), path);
    if (target.size() > most) throw FileError(QStringLiteral("The file is too large."), path);
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly)) throw FileError(file.errorString(), path);
    const QByteArray bytes = file.readAll();
    if (file.error() != QFileDevice::NoError) throw FileError(file.errorString(), path);
    return bytes;
}

void Write(const QString& path, const QByteArray& bytes) {
    const QFileInfo old(path);
    if (!QDir().mkpath(old.path())) {
        throw FileError(QStringLiteral("The folder can't be created."), old.path());
    }
    if (old.exists() && !old.isWritable()) throw FileError(QStringLiteral("The file is protected."), path);
    const QString target = old.exists() ? old.canonicalFilePath() : path;  // the file behind a link
    const QString unfinished =
        target + '.' + QString::number(QRandomGenerator::global()->generate(), 36) + kUnfinished;
    QSaveFile file(unfinished);
    // Without a buffer: commit() would write out what is left in it, and report success on a full disk.
    if (!file.open(QIODevice::WriteOnly | QIODevice::Unbuffered) || !WriteAll(file, bytes) ||
        !file.commit()) {
        throw FileError(file.errorString(), path);
    }
    Rename(unfinished, target);
}

void RemoveUnfinished() {
    const QString written = "*" + kUnfinished;
    // QSaveFile adds six letters until it is done.
    const QStringList names{written, written + '.' + QString("[A-Za-z]").repeated(6)};
    const QDateTime longAgo = QDateTime::currentDateTime().addSecs(-kLongestWrite);
    QDirIterator files(DataFolder(), names, QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        const QFileInfo file = files.nextFileInfo();
        if (file.lastModified() < longAgo) QFile::remove(file.filePath());
    }
}

void KeepUnreadable(const QString& path) {
    if (!QFileInfo::exists(path)) return;
    QString kept = path + ".unreadable";
    for (int copy = 2; QFileInfo::exists(kept); ++copy) kept = path + QString(".%1.unreadable").arg(copy);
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
