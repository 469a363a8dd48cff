// Files in the player's data folder.
#pragma once

#include <QByteArray>
#include <QString>

#include <limits>
#include <stdexcept>

// A file that can't be read or written.
class FileError : public std::runtime_error {
  public:
    FileError(const QString& message, const QString& path)
        : std::runtime_error(message.toStdString()), message(message), path(path) {}
    QString message;
    QString path;
};

namespace Files {

QString DataFolder();                       // without a slash at its end
void SetDataFolder(const QString& folder);  // for tests and tools; an empty one restores the player's own

constexpr qint64 kAnySize = std::numeric_limits<qint64>::max();
// Refuses devices, which may never end, and files larger than `most`.
QByteArray Read(const QString& path, qint64 most = kAnySize);
// Makes the folder, writes beside the old file and renames over it: the file is whole, old or new.
void Write(const QString& path, const QByteArray& bytes);
// Replaces an existing `to` in one step. If that fails, `from` is deleted and `to` is unchanged.
void Rename(const QString& from, const QString& to);
// Ends the name of a file that isn't whole yet.
inline const QString kUnfinished = ".unfinished";
// Clears from the data folder what a killed program was writing; for the start of the program.
void RemoveUnfinished();

// Keeps a file whose content makes no sense under another name, so that a new one can take its place.
void KeepUnreadable(const QString& path);

// A name that can't leave its folder and that every system takes.
QString SafeName(const QString& name);

}  // namespace Files
