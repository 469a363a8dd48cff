// What the game asks of the system around it. The window installs most of it.
#pragma once

#include "ports/port.h"

namespace Desktop {

bool OpenLink(const QString& address);   // in the browser; false for anything but a web address
bool OpenFolder(const QString& folder);  // false when there is none
inline Port<void(const QString& folder)> ShowFolder{"Desktop::ShowFolder"};  // an existing one

inline Port<bool(const QString& mailto)> OpenMail{"Desktop::OpenMail"};  // false when no program took it

inline Port<QString()> ReadClipboard{"Desktop::ReadClipboard"};
inline Port<void(const QString& text)> WriteClipboard{"Desktop::WriteClipboard"};

struct FileQuestion {
    QString title;
    QString confirm;      // the button's caption; empty for the system's own
    QString kind;         // what files with these endings are called, such as "Images"
    QStringList endings;  // such as ".png"; empty for all
    QString folder;       // where to begin
    bool isFolder = false;
    bool isToSave = false;
};
// Hears the chosen path, empty when the player chose none.
inline Port<void(const FileQuestion& question, std::function<void(const QString& path)> answer)> AskForFile{
    "Desktop::AskForFile",
    [](const FileQuestion&, std::function<void(const QString&)> answer) { answer({}); }};

}  // namespace Desktop
