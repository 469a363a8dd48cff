#include "ai/ai.h"

#include "battle/pacing.h"
#include "battle/turn/turn_manager.h"
#include "core/core_helpers.h"
#include "core/players/player.h"
#include "core/session.h"
#include "host/clock.h"
#include "host/scenes.h"
#include "ports/peers.h"

static const InScene<AI> kInScene({Scene::Game}, {.frame = 20});

void AI::OnLateFrame() {
    Session& session = Session::now();
    if (!session.startAITurn || session.isOver || Clock::TimeScale() == 0) return;
    session.startAITurn = false;
    if (Peers::IsRealtimeMultiplayer() && !Utils::IsMasterClient()) return;
    turn_ = StartRoutine(CR_PlayAllUnits());
}

Routine AI::CR_PlayAllUnits() {
    Session& session = Session::now();
    session.isAIPlaying = true;
    for (const auto& wait : Pacing::TakeAll()) co_await Seconds(wait->seconds);
    session.isAIPlaying = false;
    TurnManager::instance->NextTurn(true);
}
