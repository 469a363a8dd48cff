/*
 * Ends the turn here when a call says so, lowering the panel flag of currPlayer, if there is one,
 * before NextTurn runs.
 */
#include "battle/turn/turn_manager.h"
#include "core/players/turn.h"
#include "realtime/calls/places.h"

static const ReceivedCall<Calls::EndTurn> kEndTurn([](Calls::EndTurn&) {
    const Turn& turn = Turn::now();
    if (turn.currPlayer) turn.currPlayer->IsEndTurnPanel = false;
    TurnManager::instance->NextTurn();
});
