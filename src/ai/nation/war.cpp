#include "ai/phases.h"
#include "ai/situation.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"

void GoToWar(Situation& /*situation*/) {}

bool ShouldWeAttackPlayer(const Situation& situation, Symbol country) {
    for (const auto& player : GameData::Instance().listOfPlayers) {
        if (player->Country == country) return situation.player->IsAtWarWith(player.get());
    }
    return false;
}
