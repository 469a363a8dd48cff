// Finding, naming and reading save files.
#pragma once

#include <QFileInfo>
#include <QString>

#include <memory>
#include <optional>

struct GameData;

namespace Utils {

// The file of a save with that name: in Saves, or in Saves/Multiplayer for games with peers.
QString PathOfSave(const GameData& game, const QString& name);
std::optional<QFileInfo> GetMostRecentSaveFile();  // what "Continue" offers
// Beside the running game, whose place it can take by GameData::SetData when no scene shows that any more.
// Fails for a game that nobody could play.
std::shared_ptr<GameData> ReadGame(const QString& path);
QString GetFileNameWithoutExtension(const QFileInfo& file);  // without the last four characters

}  // namespace Utils
