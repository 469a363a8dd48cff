#include "core/players/current_relations.h"

#include "battle/session.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"

void RefreshAlliancesAndWarsForCurrentPlayers() {
    const Session& session = Session::now();
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        player->isAtWarWithCurrentPlayer = player->IsAtWarWith(session.currPlayer);
        player->isAlliedWithCurrentPlayer = player->IsAlliedWith(session.currPlayer);
        player->noRelationWithCurrentPlayer =
            !player->isAtWarWithCurrentPlayer && !player->isAlliedWithCurrentPlayer;
        player->isAtWarWithHumanPlayer = player->IsAtWarWith(session.seats.here());
        player->isAlliedWithHumanPlayer = player->IsAlliedWith(session.seats.here());
        player->noRelationWithHumanPlayer =
            !player->isAtWarWithHumanPlayer && !player->isAlliedWithHumanPlayer;
    }
}
