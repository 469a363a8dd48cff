/*
 * Derives six flags on each listed player from the relations the players store, three towards the
 * current player and three towards the human one.
 */
#include "core/players/current_relations.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"

void RefreshAlliancesAndWarsForCurrentPlayers() {
    const Player* const current = Turn::now().currPlayer;
    const Player* const human = Seats::now().here();
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        // Either pointer may be null: both questions then give false, and the nation counts as
        // having no relation. A nation is its own ally.
        player->isAtWarWithCurrentPlayer = player->IsAtWarWith(current);
        player->isAlliedWithCurrentPlayer = player->IsAlliedWith(current);
        player->noRelationWithCurrentPlayer =
            !player->isAtWarWithCurrentPlayer && !player->isAlliedWithCurrentPlayer;
        player->isAtWarWithHumanPlayer = player->IsAtWarWith(human);
        player->isAlliedWithHumanPlayer = player->IsAlliedWith(human);
        player->noRelationWithHumanPlayer =
            !player->isAtWarWithHumanPlayer && !player->isAlliedWithHumanPlayer;
    }
}
