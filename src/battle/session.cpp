#include "battle/session.h"

#include "core/world/sight.h"
#include "host/scenes.h"

void Session::reset() {
    now() = Session();
    Sight::now() = Sight();
    onReset();
}

static const auto kEndOfBattle = Scenes::onGone.Add(Session::reset);
