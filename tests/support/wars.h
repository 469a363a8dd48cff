// Wars that are played by hand: who is next counts, not what happens.
#pragma once

#include "core/persistence/object_blob.h"
#include "online/records/session_records.h"
#include "support/world.h"

#include <QCryptographicHash>

// The 32 bytes of the hash become 44 characters of Base64.
inline QString HashOf(const QByteArray& bytes) {
    return QString::fromLatin1(QCryptographicHash::hash(bytes, QCryptographicHash::Sha256).toBase64());
}
// The game is built anew from the bytes, so callers may change it while the bytes stay as they
// were.
inline std::shared_ptr<GameData> Open(const QByteArray& game) {
    return Utils::ConvertByteArrayToObject(game).to<std::shared_ptr<GameData>>();
}

// A war that the first nation opens. A nation with "*" is the computer's.
inline QByteArray MakeWar(const QStringList& nations) {
    // This replaces the running game until the function returns, so what is handed out is the
    // stored form. The names must differ and there must be at least one: a repeated name adds no
    // player, and the star would then count for the last one added.
    World world(3, 3);
    for (const QString& name : nations) {
        world.nation(qPrintable(QString(name).remove('*')));
        world.game.listOfPlayers.back()->IsComputer = name.endsWith('*');
    }
    world.game.listOfPlayers.front()->IsPlayingFirst = world.game.listOfPlayers.front()->IsPlaying = true;
    world.map().turnCount = 1;
    world.game.isPBEM = true;
    return Utils::ConvertObjectToByteArray(Boxed::borrow(world.game));
}

// What a player's device makes of it: his turn, and those of the computers around.
inline QByteArray PlayTurn(const QByteArray& game) {
    const auto played = Open(game);
    auto& players = played->listOfPlayers;
    // One nation has to be marked as playing, since the search has no other end.
    size_t at = 0;
    while (!players[at]->IsPlaying) at++;
    // The round goes up when the turn reaches the nation that opens it.
    const auto pass = [&] {
        players[at]->IsPlaying = false;
        at = (at + 1) % players.size();
        players[at]->IsPlaying = true;
        played->map->turnCount += players[at]->IsPlayingFirst;
    };
    while (players[at]->IsComputer) pass();
    // At least one person is needed for this to end. With Finland and a computer's Soviet Union in
    // round 1, the turn passes to the Soviet Union, then back to Finland, and it is round 2.
    do pass();
    while (players[at]->IsComputer);
    played->map->timePlayed += 1000;
    return Utils::ConvertObjectToByteArray(played);
}

// A nation leaves the war, and its turn and the rounds that it opened are the next one's.
inline QByteArray Beat(const QByteArray& game, const QString& nation) {
    // The nation must be in the war, with another one left to take over.
    const auto war = Open(game);
    auto& players = war->listOfPlayers;
    const auto beaten = std::ranges::find_if(players, [&](auto& one) { return one->Name.text() == nation; });
    Player& next = beaten + 1 == players.end() ? *players.front() : **(beaten + 1);
    // The round is counted before the flags move, while next.IsPlayingFirst still tells who opened
    // it. If the last of three is beaten at its turn, the first follows and round 1 becomes 2. If
    // the opener is beaten at its turn, the second takes over within the same round.
    if ((*beaten)->IsPlaying) war->map->turnCount += next.IsPlayingFirst;
    next.IsPlaying |= (*beaten)->IsPlaying;
    next.IsPlayingFirst |= (*beaten)->IsPlayingFirst;
    players.erase(beaten);
    return Utils::ConvertObjectToByteArray(war);
}

inline ServerDTOs::HostGameRequest MakeHostRequest(const QByteArray& game, const QString& password = "") {
    ServerDTOs::HostGameRequest request{.name = "Winter War",
                                        .description = "",
                                        .password = password,
                                        .settings = "{}",
                                        .data = game,
                                        .dataHash = HashOf(game)};
    // The slots are read from the very game that is sent, in the order of its players, and
    // numbered from 0.
    const auto war = Open(game);
    for (const auto& player : war->listOfPlayers) {
        request.playerSlots.push_back({.index = int32_t(request.playerSlots.size()),
                                       .nation = player->Country.text(),
                                       .playerName = player->Name.text(),
                                       .isPlayingFirst = player->IsPlayingFirst,
                                       .isAIcontrolled = player->IsComputer});
    }
    return request;
}
