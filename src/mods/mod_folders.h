// The folders of a mod.
#pragma once

#include <QFileInfo>

#include <vector>

namespace ModFolders {

inline constexpr const char* LIBRARIES = "Libraries";
inline constexpr const char* MAPS = "Maps";
inline constexpr const char* SOUNDS = "Sounds";
inline constexpr const char* MUSICS = "Musics";
inline constexpr const char* VIDEOS = "Videos";
inline constexpr const char* CUSTOM_HEROES = "Custom heroes";
inline constexpr const char* CUSTOM_UNITS = "Custom units";
inline constexpr const char* CUSTOM_COUNTRIES = "Custom countries";
inline constexpr const char* CUSTOM_TILES = "Custom tiles";
inline constexpr const char* WALLPAPERS = "Wallpapers";
inline constexpr const char* GRAPHICS = "Graphics";
inline constexpr const char* ATTACK = "Attack";
inline constexpr const char* TILES = "Tiles";
inline constexpr const char* UNITS = "Units";
inline constexpr const char* FLAGS = "Flags";
inline constexpr const char* HEROES = "Heroes";
inline constexpr const char* MOVEMENT = "Movement";
inline constexpr const char* MODIFIED_BASE_UNITS = "Modified base units";
inline constexpr const char* MODIFIED_BASE_TILES = "Modified base tiles";
inline constexpr const char* CSV = "CSV";

const QStringList& ModHierarchy();         // of a complete mod
const QStringList& GameplayDataFolders();  // whose files change rules: they make up the signature

QString Location();  // where all mods lie

// The files of a folder, by path. Those whose names begin with a dot belong to the system or its programs: a
// mod has none of them. A link counts as the file to which it leads; links to folders and devices are left
// out.
enum Depth { Directly, AnyDepth };
std::vector<QFileInfo> FilesIn(const QString& folder, Depth depth);

}  // namespace ModFolders
