// The player's saved games, as the lists show them.
#pragma once

#include <QDateTime>
#include <QFileInfo>

#include <vector>

struct SavedGame {
    QString path;
    QString name;    // without its extension
    QString folder;  // the group's name; empty for those that lie in the saves' own folder
    QDateTime time;  // when it was written

    bool operator==(const SavedGame&) const = default;
};

QString SavesFolder();
// "Warsaw 1939, turn 8 · Germany · Campaign", also "Real-time" or "Multiplayer"; empty where the file doesn't
// tell.
QString BattleOf(const QString& path);
// The saves' own folder first, then the others by name; in each the newest first.
std::vector<SavedGame> ListSaves();
