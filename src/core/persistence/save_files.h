// Finding, naming and reading save files.
#pragma once

#include <QDateTime>
#include <QFileInfo>
#include <QString>

#include <memory>
#include <optional>
#include <vector>

struct FileNote;
struct GameData;

namespace Utils {

// Waits for the saves that are being written beside the game. Whoever looks at the files of saves does so
// first.
void FinishSaves();

// The file of a save with that name: in Saves, or in Saves/Multiplayer for games with peers.
QString PathOfSave(const GameData& game, const QString& name);
std::optional<QFileInfo> GetMostRecentSaveFile();  // what "Continue" offers: of a war that goes on
// The later, the greater, also after the clock was set back.
using TimeOfSave = std::pair<bool, QDateTime>;
TimeOfSave WhenWritten(const QFileInfo& save);
bool IsWhole(const QFileInfo& save);  // nothing has damaged it
// Its saves stay in their list. A war that is saved later goes on, for who has lost it may try again.
void RememberEndOfWar(const FileNote& war);
bool HasEnded(const QFileInfo& save);
// Of a game of the online service that remembers the end of the player's turn, and of all before it, whenever
// they are saved.
bool HasTurnEnded(const FileNote& war);
void OpenTurnAgain(const FileNote& war);

// A name that no save has yet: "Europe 1939 (2)". `taken` is kept for another game.
QString FreeNameOfSave(const GameData& game, const QString& title, const QString& taken = {});

// The saves in which games were left, the newest first. What the player has renamed or copied is none.
std::vector<QFileInfo> SavesOfLeftGames(const GameData& likeThis);
// The name of the save that keeps this game when it is left: "Autosave - Europe 1939 (2)". It may take the
// place of the same war, unless that one had gone on longer; `taken` is kept for another game.
QString ChooseNameWhenLeft(const GameData& game, const QString& title, const QString& taken);

// Beside the running game, whose place it can take by GameData::SetData when no scene shows that any more.
// Fails for a game that nobody could play.
std::shared_ptr<GameData> ReadGame(const QString& path);
QString GetFileNameWithoutExtension(const QFileInfo& file);  // without the last four characters

}  // namespace Utils
