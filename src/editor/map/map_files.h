// Into the map editor and out of it.
#pragma once

#include <QFileInfo>

#include <optional>

// What is edited, from the menu on, through a play-test and back.
struct EditedMap {
    static inline std::optional<QFileInfo> selectedMap;  // none until a new map is first saved
    static inline QString mapName;                       // without folder and ending
    // The scene opens a file and doesn't fill a new map. It holds until the editor's first frame.
    static inline bool isLoadedMapEditor = false;
};

// Both open the editor. A file that can't be read is told of, and everything stays as it is.
void OpenInEditor(const QFileInfo& file);
void OpenNewMap(const QString& name, int columns, int rows);

void ReturnToEditor();    // from a play-test
void LeaveForMainMenu();  // without asking
