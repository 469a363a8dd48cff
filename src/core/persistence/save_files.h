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

// Waits for the saves that are being written in the background. Call it before looking at the files of saves.
void FinishSaves();

// The file of a save with that name: in Saves, or in Saves/Multiplayer for games with peers.
QString PathOfSave(const GameData& game, const QString& name);
// What "Continue" offers: the newest save of a war that goes on.
std::optional<QFileInfo> GetMostRecentSaveFile();
// The later a save was written, the greater, also after the clock was set back.
using TimeOfSave = std::pair<bool, QDateTime>;
TimeOfSave WhenWritten(const QFileInfo& save);
bool IsWhole(const QFileInfo& save);  // nothing has damaged it
// From now on "Continue" passes over the war's saves, which stay in their list. A save that is written later
// goes on: a player who has lost may try again.
void RememberEndOfWar(const FileNote& war);
bool HasEnded(const QFileInfo& save);
// Whether the note's turn of an online game has ended: RememberEndOfWar ends that turn and all before it,
// whenever they are saved.
bool HasTurnEnded(const FileNote& war);
void OpenTurnAgain(const FileNote& war);

// A name that no save has yet: "Europe 1939 (2)". `taken` is kept for another game.
QString FreeNameOfSave(const GameData& game, const QString& title, const QString& taken = {});

// The saves in which games were left, the newest first, without those that the player has renamed or copied.
std::vector<QFileInfo> SavesOfLeftGames(const GameData& likeThis);
// The name of the save that keeps this game when it is left: "Autosave - Europe 1939 (2)". It may replace an
// earlier save of the same war, unless that one had gone on longer; `taken` is kept for another game.
QString ChooseNameWhenLeft(const GameData& game, const QString& title, const QString& taken);

// Reads a game beside the running one, whose place it can take by GameData::SetData when no scene shows that
// any more. Fails for a game that can't be played.
std::shared_ptr<GameData> ReadGame(const QString& path);
QString GetFileNameWithoutExtension(const QFileInfo& file);  // without the last four characters

}  // namespace Utils
