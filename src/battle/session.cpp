/*
 * Holds the one Session and ends its battle when the scene is gone.
 */
#include "battle/session.h"

#include "core/of_battle.h"
#include "host/scenes.h"

static OfBattle<Session> theSession;

Session& Session::now() {
    return *theSession;
}

void Session::reset() {
    onEndOfBattle();
}

static const auto kEndOfBattle = Scenes::onGone.Add(Session::reset);
