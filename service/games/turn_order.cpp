#include "service/games/turn_order.h"

#include "base/log.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/sent_object.h"
#include "core/players/player.h"
#include "core/players/whose_turn.h"
#include "core/world/map.h"
#include "core/world/unread_message.h"
#include "ports/mods.h"

namespace {

using Players = std::vector<std::shared_ptr<Player>>;

// The others read in their turns who has given up.
bool GiveSeats(GameData& game, const std::vector<QString>& people) {
    bool isChanged = false;
    for (const auto& player : game.listOfPlayers) {
        const bool isComputer = std::find(people.begin(), people.end(), player->Name.text()) == people.end();
        const bool isNews = std::exchange(player->IsComputer, isComputer) != isComputer;
        isChanged |= isNews;
        if (!isNews || !isComputer) continue;
        UnreadMessage news{.text = "relationship-surrendered", .country = player->Country};
        news.readers.assign(people.begin(), people.end());
        game.unreadMessages.push_back(std::make_shared<UnreadMessage>(std::move(news)));
    }
    return isChanged;
}

thread_local const GameData* writtenGame = nullptr;

QByteArray Write(const std::shared_ptr<GameData>& game) {
    const GameData before = *game;  // writing asks for the mods of this program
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
        const Players& players = game->listOfPlayers;
        const bool isChanged = people && GiveSeats(*game, *people);

        TurnOrder order;
        order.turn = game->map->turnCount;
        for (const auto& player : players) {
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
