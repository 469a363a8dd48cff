#include "ai/ai.h"

#include "ai/simple_orders.h"
#include "battle/combat/targets.h"
#include "battle/pacing.h"
#include "battle/turn/turn_manager.h"
#include "battle/unit_go.h"
#include "core/core_helpers.h"
#include "core/players/player.h"
#include "core/session.h"
#include "host/clock.h"
#include "host/scenes.h"
#include "ports/peers.h"
#include "units/unit.h"

static const InScene<AI> kInScene({Scene::Game}, {.frame = 20});

void AI::OnLateFrame() {
    Session& session = Session::now();
    if (!session.startAITurn || session.isOver || Clock::TimeScale() == 0) return;
    session.startAITurn = false;
    if (Peers::IsRealtimeMultiplayer() && !Utils::IsMasterClient()) return;
    turn_ = StartRoutine(CR_PlayAllUnits());
}

// As long as a person wants to look at what has just happened.
Routine AI::Watch() {
    for (const auto& wait : Pacing::TakeAll()) {
        if (wait->seconds > 0) co_await Seconds(wait->seconds);
    }
}

Routine AI::CR_PlayAllUnits() {
    Session& session = Session::now();
    session.isAIPlaying = true;
    Player& player = *session.currPlayer;
    if (player.IsAtWar()) {
        DeployReserves(player);
        const auto units = player.ListOfUnits;
        for (const std::shared_ptr<Unit>& unit : units) {
            if (session.isOver) break;
            const Handle<UnitGO> counter = unit->unitGO;
            if (!counter || unit->IsDead || unit->ActionPoints == 0) continue;
            const bool hasAttacked = AttackBestTarget(*counter);
            if (hasAttacked) co_await Watch();
            if (counter && !unit->IsDead && MoveTowardsEnemy(*counter)) {
                while (counter && counter->isMoving) co_await NextFrame();
                co_await Watch();
                if (counter && !hasAttacked && !unit->IsDead && AttackBestTarget(*counter)) co_await Watch();
            }
        }
        ClearTargetedUnits();
    }
    session.isAIPlaying = false;
    TurnManager::instance->NextTurn(true);
}
