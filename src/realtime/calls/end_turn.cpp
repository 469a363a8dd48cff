#include "battle/session.h"
#include "battle/turn/turn_manager.h"
#include "realtime/calls/places.h"

static const ReceivedCall<Calls::EndTurn> kEndTurn([](Calls::EndTurn&) {
    Session& session = Session::now();
    if (session.currPlayer) session.currPlayer->IsEndTurnPanel = false;
    TurnManager::instance->NextTurn();
});
