#include "battle/turn/seats.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/session.h"
#include "ports/peers.h"

namespace {

template <typename Test>
Player* FindFromTurnOn(Test test) {
    const auto& players = GameData::Instance().listOfPlayers;
    const auto current = std::find_if(players.begin(), players.end(), [](const auto& player) {
        return player.get() == Session::now().currPlayer;
    });
    const size_t first = current == players.end() ? 0 : size_t(current - players.begin());
    for (size_t i = 0; i < players.size(); ++i) {
        Player& player = *players[(first + i) % players.size()];
        if (!player.IsComputer && test(player)) return &player;
    }
    return nullptr;
}

}  // namespace

Player* FindNextPerson() {
    return FindFromTurnOn([](const Player&) { return true; });
}

Player* FindPersonHere() {
    const GameData& game = GameData::Instance();
    if (Peers::IsRealtimeMultiplayer()) return game.TryFindLocalPlayer();
    Player* const own =
        game.isPBEM ? FindFromTurnOn([](const Player& player) { return player.IsLocalClientPlayer(); })
                    : nullptr;
    return own ? own : FindNextPerson();
}
