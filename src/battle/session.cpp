#include "battle/session.h"

#include "core/of_battle.h"
#include "core/world/sight.h"
#include "host/scenes.h"

void Session::reset() {
    now() = Session();
    Sight::now() = Sight();
    onEndOfBattle();
}

static const auto kEndOfBattle = Scenes::onGone.Add(Session::reset);
