// Opens, saves and play-tests maps. The editor writes only among the player's own files.
#pragma once

#include <QFileInfo>
#include <QPointF>

#include <functional>
#include <optional>

struct Map;

// The map under edit, known from the menu on, through a play-test and back.
struct EditedMap {
    static inline std::optional<QFileInfo> selectedMap;  // none until a new map is first saved
    static inline QString mapName;                       // its file's, without folder and ending
    // The editor opens a file, not a new map that it has to fill. False again after its first frame.
    static inline bool isLoadedMapEditor = false;
    // The camera's place and height as the editor opens after a play-test: those from before it.
    static inline std::optional<std::pair<QPointF, float>> view;
};

namespace MapFiles {

constexpr int kMostSide = 500;  // hexes of a new map's side

QFileInfo OwnFile(const QString& name);    // in the folder of the player's own maps
bool IsPackaged(const QFileInfo& file);    // it came with the program, and is never overwritten
QString NameProblem(const QString& name);  // why no map can be called so, or empty
// The map's title, without the name of the shipped war before it that tells rules the theatre.
QString NameOf(const Map& map);
void NameCopy(Map& map, const QString& name);
// Calls `write`, but asks the player first if that would replace another map.
void ReplaceWithConsent(const QFileInfo& file, std::function<void()> write);

// Both open the editor. When a file can't be read, or is locked, the player reads so and stays where he is.
// `prepare` is called before the editor's panels are made.
void Open(const QFileInfo& file, std::function<void()> prepare = {});
void OpenNew(const QString& name, int columns, int rows);

void SaveTheMap();
void SaveMapAs(const QString& name);
void ResetSaveToPlayableMap();  // a saved game becomes a scenario that starts with its first turn
void PlaytestMap();
void ReturnFromPlaytest();

void QuitToMainMenu();              // asks first
void QuitToMainMenuConfirmation();  // doesn't ask

}  // namespace MapFiles
