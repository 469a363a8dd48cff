#include "core/persistence/save_files.h"

#include "base/files.h"
#include "base/log.h"
#include "core/persistence/game_data.h"
#include "ports/peers.h"

#include <QDateTime>
#include <QDirIterator>

namespace Utils {

QString PathOfSave(const GameData& game, const QString& name) {
    const bool hasPeers = game.isPBEM || Peers::IsRealtimeMultiplayer();
    return Files::DataFolder() + (hasPeers ? "/Saves/Multiplayer/" : "/Saves/") + Files::SafeName(name) +
           GameData::EXTENSION_NAME;
}

std::optional<QFileInfo> GetMostRecentSaveFile() {
    const QString folder = Files::DataFolder() + "/Saves";
    if (!QFileInfo(folder).isDir()) throw FileError("The folder of saves is missing.", folder);
    std::optional<QFileInfo> newest;
    for (QDirIterator files(folder, QDir::Files, QDirIterator::Subdirectories); files.hasNext();) {
        const QFileInfo file = files.nextFileInfo();
        if (file.suffix() != "sav" || file.fileName().contains("multiplayer")) continue;
        if (!newest || file.lastModified() > newest->lastModified()) newest = file;
    }
    return newest;
}

QString GetFileNameWithoutExtension(const QFileInfo& file) {
    const QString name = file.fileName();
    if (name.isEmpty()) {
        Log::Error("FileInfo is null.");
        return QStringLiteral("FILEINFO IS NULL");
    }
    if (name.size() < 4) throw std::invalid_argument("a file name without an extension");
    return name.chopped(4);
}

}  // namespace Utils
