/*
 * Turns the bytes of a game into a TurnOrder and, when seats changed hands, into new bytes of the
 * game. ReadTurnOrder hands out the seats first, so that all it reports is about the new holders.
 * Write and the hook that KeepModSignatures installs share writtenGame: the hook must be in place
 * before a changed game is written.
 */
#include "service/games/turn_order.h"

#include "base/log.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/sent_object.h"
#include "core/players/player.h"
#include "core/players/whose_turn.h"
#include "core/world/map.h"
#include "online/records/give_seats.h"
#include "ports/mods.h"

namespace {

// Set only while Write converts a game, and for each thread apart, so that the hook finds the game
// of its own thread.
thread_local const GameData* writtenGame = nullptr;

QByteArray Write(const std::shared_ptr<GameData>& game) {
    const GameData before = *game;  // writing puts in the mods of this program
    writtenGame = &before;
    const QByteArray bytes = Utils::ConvertObjectToByteArray(game);
    writtenGame = nullptr;
    return bytes;
}

}  // namespace

void KeepModSignatures() {
    Mods::GetGameplayModSignatures.install([] {
        return writtenGame ? writtenGame->modSignatures.value_or(std::vector<QString>())
                           : std::vector<QString>();
    });
}

bool TurnOrder::Has(const QString& nation) const {
    return std::ranges::find(nations, nation, &Nation::name) != nations.end();
}

std::optional<std::vector<QString>> TurnOrder::EndedSince(int64_t round, const QString& nation) const {
    std::vector<QString> ended;
    auto at = std::ranges::find(nations, nation, &Nation::name);
    if (at == nations.end()) return {};
    // One lap at most. With A, B and C, where A opens rounds, from B in round 4 to A in round 5
    // gives B and C. From B to B a round later gives all three.
    while (ended.size() <= nations.size()) {
        if (round == turn && at->name == current) return ended;
        ended.push_back(at->name);
        if (++at == nations.end()) at = nations.begin();
        round += at->opensRounds;
    }
    return {};
}

std::optional<TurnOrder> ReadTurnOrder(const QByteArray& bytes,
                                       const std::optional<std::vector<QString>>& people) {
    try {
        const auto game = Utils::ReadSentObject(bytes).to<std::shared_ptr<GameData>>();
        if (!game || game->Fault()) return {};
        // Without a list GiveSeats isn't called, and `changed` stays empty.
        const bool isChanged = people && GiveSeats(*game, *people);

        TurnOrder order;
        order.turn = game->map->turnCount;
        for (const auto& player : game->listOfPlayers) {
            order.nations.push_back(
                {player->Name.text(), player->Country.text(), player->IsPlayingFirst, player->IsComputer});
        }
        const Opening opening = game->map->HasBegun() ? Opening::Resumed : Opening::New;
        const Player* const current = FindTurnOwner(*game, opening);
        order.current = current->Name.text();
        if (const Player* const next = FindNextPerson(*game, current)) order.next = next->Name.text();
        if (isChanged) order.changed = Write(game);
        return order;
    } catch (const StoredDataError& error) {
        Log::Info("A game can't be read: " + error.text());
        return {};
    }
}
