// The room whose battle this device has shown last. It lies on the disk as soon as the battle stands, so that
// a player who is thrown out before there is a save finds back to his seat.
#pragma once

#include "core/persistence/file_note.h"
#include "realtime/battle_calls.h"

#include <QDateTime>
#include <QFileInfo>

#include <optional>

struct LastRoom {
    QString name, scenario;
    int32_t war = 0;    // as in FileNote: friends may host it again
    QDateTime since;    // the first time that the player came to this battle
    QDateTime entered;  // the last time that the player came to it

    // The save with which the player left the battle, or the last autosave if his program was killed. Unless
    // that file has changed since, the room can tell the game what it has missed, as after a lost line.
    struct Game {
        QFileInfo save;
        QDateTime written;
        BattleCalls::Kept calls;
    };
    std::optional<Game> game;

    static std::optional<LastRoom> Find();  // of the player who has logged in last
    static std::optional<Game> FindGame(const QString& room);
    static void KeepGame(const std::optional<Game>& game);
    static QFileInfo SetAside(const QString& save);  // copies it to where the list of saves doesn't show it
    static void Keep(const QString& name, const FileNote& battle);
    static void Forget();  // when the player has nothing to come back to there
};
