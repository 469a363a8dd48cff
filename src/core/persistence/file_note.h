// A few words about a stored game, written behind its compressed stream: lists show them without reading the
// game.
#pragma once

#include "core/persistence/how_far.h"

#include <QByteArray>
#include <QStringList>

#include <optional>

struct GameData;

struct FileNote {
    QString scenario;            // the file that the game began with, or its title if the texts have none
    QString file;                // if `scenario` is the author's title: the file's name when it was written
    int turn = 0, lastTurn = 0;  // `lastTurn` is 0 in a game without a limit
    int units = 0;               // on the map
    int firstBattle = 0;         // its place among those with which new players do well to begin, or 0
    bool isOfRoom = false;       // played by friends at the same time
    HowFar reached;              // for such a game: each of the friends has saves of it
    int32_t war = 0;             // tells apart the games that began with one scenario; 0 for none
    double played = 0;           // milliseconds that this war has taken
    QString leftAs;              // the save that keeps the game when the player leaves it, by its name
    QString openTurn;            // which turn of the online service is played there
    QString unsavedMap;          // of which map the editor keeps unsaved work there, by its name

    // The nations that people lead, by country; empty when they are too many. Of an online game only the
    // nation of this device's player.
    QStringList nations;
    bool isOfCampaign = false;

    bool IsOfSameWar(const FileNote& other) const {
        return war == other.war && scenario == other.scenario && isOfRoom == other.isOfRoom;
    }

    // The session of the online service; none for other games. A session's turns open one after the other.
    QString Session() const { return openTurn.section(' ', 0, 0); }
    QString TurnOwner() const { return openTurn.section(' ', 1, 1); }
    QString SessionAndPlayer() const { return openTurn.section(' ', 0, 1); }
    QString TurnOpened() const { return openTurn.section(' ', 2); }
    bool IsOthersTurn() const;  // the turn is of another account than the last one to log in here

    static FileNote Of(const GameData& game);
    static std::optional<FileNote> Read(const QString& path);  // none of older files and other programs'
    QByteArray ToBytes() const;                                // to put between the stream and the check sum
};
