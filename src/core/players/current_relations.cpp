#include "core/players/current_relations.h"

#include "battle/turn/seats.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"

void RefreshAlliancesAndWarsForCurrentPlayers() {
    const Turn& turn = Turn::now();
    const Seats& seats = Seats::now();
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        player->isAtWarWithCurrentPlayer = player->IsAtWarWith(turn.currPlayer);
        player->isAlliedWithCurrentPlayer = player->IsAlliedWith(turn.currPlayer);
        player->noRelationWithCurrentPlayer =
            !player->isAtWarWithCurrentPlayer && !player->isAlliedWithCurrentPlayer;
        player->isAtWarWithHumanPlayer = player->IsAtWarWith(seats.here());
        player->isAlliedWithHumanPlayer = player->IsAlliedWith(seats.here());
        player->noRelationWithHumanPlayer =
            !player->isAtWarWithHumanPlayer && !player->isAlliedWithHumanPlayer;
    }
}
