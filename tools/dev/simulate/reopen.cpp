/*
 * Writes the running game as bytes, either to shorten them to a digest or to compare them before
 * and after a save is loaded. Both ways put the game on record first, then use the same writer, so
 * they agree on what belongs to the state.
 */
#include "reopen.h"

#include "base/hash.h"
#include "battle/saving.h"
#include "battle/turn/computers_turn.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/save_files.h"
#include "core/world/map.h"
#include "inspect.h"
#include "open_scenario.h"

#include <QTemporaryDir>

#include <cstdio>

// The game without the time played, and without its news: opening a save marks some of them as read.
static QByteArray WriteState() {
    // Both members are emptied just for the writing and put back after it.
    GameData& game = GameData::Instance();
    const auto news = std::exchange(game.map->Notifications, {});
    const float timePlayed = std::exchange(game.map->timePlayed, 0);
    const QByteArray state = Utils::ObjectToBlob(game);
    game.map->Notifications = news;
    game.map->timePlayed = timePlayed;
    return state;
}

QString DigestOfGame() {
    PutOnRecord();
    return Sha256(WriteState()).toHex().left(12);
}

void Reopen() {
    PutOnRecord();
    const QTemporaryDir folder;
    const QString save = folder.filePath("middle.sav");
    // Taken before loading, as OpenGame replaces the running game.
    const QByteArray before = WriteState();
    GameData::Instance().SaveData(save);
    OpenGame(Utils::ReadGame(save), Opening::Resumed);
    // The computers' turn has to be started anew after opening, as at the start of a war.
    ComputersTurn::now().startAITurn = true;
    const QByteArray after = WriteState();
    if (before == after) return;
    const int differences =
        PrintDifference(Utils::ConvertByteArrayToObject(before), Utils::ConvertByteArrayToObject(after));
    std::printf("reopened: %d members differ\n", differences);
}
