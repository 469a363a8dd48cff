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
    QDateTime entered;  // the last time

    // The save with which the player left the battle, or the last autosave if his program was killed. As long
    // as nobody has played on with it, the room can tell it what has happened since, as after a lost line.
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
    static void Forget();  // nothing waits there any more
};
