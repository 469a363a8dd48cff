// Files of the active mods that are opened only when they are wanted.
#pragma once

#include <QFileInfo>

#include <vector>

namespace ModContent {

constexpr qint64 kLargestFile = 64 << 20;  // of files that are read as a whole: stores, tables, manifests

inline std::vector<QFileInfo> moddedMaps;
inline std::vector<QFileInfo> moddedVideos;      // for the main menu
inline std::vector<QFileInfo> moddedWallpapers;  // likewise

}  // namespace ModContent
