// Finding and naming save files.
#pragma once

#include <QFileInfo>
#include <QString>

#include <optional>

struct GameData;

namespace Utils {

// The file of a save with that name: in Saves, or in Saves/Multiplayer for games with peers.
QString PathOfSave(const GameData& game, const QString& name);
std::optional<QFileInfo> GetMostRecentSaveFile();  // what "Continue" offers; games with peers don't count
QString GetFileNameWithoutExtension(const QFileInfo& file);  // without the last four characters

}  // namespace Utils
