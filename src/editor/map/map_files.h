// The files of the map editor: into it, out of it, and what it writes, always among the player's own.
#pragma once

#include <QFileInfo>
#include <QPointF>

#include <functional>
#include <optional>

struct Map;

// What is edited, from the menu on, through a play-test and back.
struct EditedMap {
    static inline std::optional<QFileInfo> selectedMap;  // none until a new map is first saved
    static inline QString mapName;                       // without folder and ending
    // The scene opens a file and doesn't fill a new map. It holds until the editor's first frame.
    static inline bool isLoadedMapEditor = false;
    // Where the editor begins to look, and from which height: where the author left the map for a play-test.
    static inline std::optional<std::pair<QPointF, float>> view;
};

namespace MapFiles {

constexpr int kMostSide = 500;  // hexes of a new map's side

QFileInfo OwnFile(const QString& name);    // in the folder of the player's own
bool IsPackaged(const QFileInfo& file);    // it came with the program, which keeps it as it is
QString NameProblem(const QString& name);  // why no map can be called so, or nothing
QString NameOf(const Map& map);            // that of a shipped war, in which rules read the theatre, left out
void NameCopy(Map& map, const QString& name);
// At once, unless there is another map of that name: then the player is asked.
void ReplaceWithConsent(const QFileInfo& file, std::function<void()> write);

// Both open the editor. A file that can't be read, or isn't to be, is told of, and everything stays as it is.
void Open(const QFileInfo& file);
void OpenNew(const QString& name, int columns, int rows);

void SaveTheMap();
void SaveMapAs(const QString& name);
void ResetSaveToPlayableMap();  // a saved game becomes a scenario that starts with its first turn
void PlaytestMap();
void ReturnFromPlaytest();

void QuitToMainMenu();              // asks
void QuitToMainMenuConfirmation();  // doesn't

}  // namespace MapFiles
