#include "ai/ai.h"

#include "ai/orders/simple_orders.h"
#include "ai/phases.h"
#include "battle/combat/targets.h"
#include "battle/moves/quick_movement.h"
#include "battle/pacing.h"
#include "battle/turn/turn_manager.h"
#include "battle/unit_go.h"
#include "core/core_helpers.h"
#include "core/players/player.h"
#include "core/session.h"
#include "host/clock.h"
#include "host/scenes.h"
#include "ports/computer_player.h"
#include "ports/map_camera.h"
#include "ports/peers.h"
#include "units/unit.h"

static const InScene<AI> kInScene({Scene::Game}, {.frame = 20});

void AI::OnCreate() {
    instance = this;
    Install(ComputerPlayer::StopPlaying, [this](const Player& player) {
        if (&player != Session::now().currPlayer) return;
        turn_.Stop();
        Session::now().isAIPlaying = false;
    });
}

void AI::OnDestroy() {
    instance = nullptr;
}

void AI::OnLateFrame() {
    Session& session = Session::now();
    if (!session.startAITurn || session.isOver || Clock::TimeScale() == 0) return;
    session.startAITurn = false;
    if (Peers::IsRealtimeMultiplayer() && !Utils::IsMasterClient()) return;
    StartTurn();
    turn_ = StartRoutine(CR_PlayTurn());
}

namespace {

bool CanAct(const Unit& unit) {
    return unit.unitGO && !unit.IsDead && unit.ActionPoints > 0;
}

bool HasTurn(const Player& player) {
    return !Session::now().isOver && Session::now().currPlayer == &player;
}

}  // namespace

void AI::StartTurn() {
    Session& session = Session::now();
    session.isAIPlaying = true;
    session.needToRefreshEnemyVPs = session.supplyDepotNeeded = false;
    situation.player = session.currPlayer;
    situation.engineersNeeded = false;
    situation.numberOfBorderGuardsNeeded = 0;
    situation.canPerformLandings = true;

    TransferVPs(situation);
    CountOwnUnits(situation);
    CountEnemyUnits(situation);
    CalculateIncomeForAllPlayers(situation);
    GatherEnemyVictoryPoints(situation);
    DeployUnits(situation, situation.player->ShouldGuardBorders());
    CheckWinningWar(situation);
    GoToWar(situation);
    UpgradeDowngradeUnits(situation);
}

// What its units do may take the nation out of the game: its turn is the next one's then.
Routine AI::CR_PlayTurn() {
    Player& player = *situation.player;
    if (player.ShouldGuardBorders()) {
        co_await CR_GuardBorders(*this);
        if (situation.numberOfBorderGuardsNeeded > 0) PerformPurchases(situation, true);
    } else {
        co_await CR_PlayAllUnits();
    }
    if (HasTurn(player)) {
        PerformPurchases(situation, false);
        if (player.MoneyAmount > 0) {
            InvitePlayersToFaction(situation);
            SendMoneyToAllies(situation);
        }
        PickPolicies(situation);
        ResearchTechnologies(situation);
    }
    Session::now().isAIPlaying = false;
    if (Session::now().currPlayer == &player) TurnManager::instance->NextTurn(true);
}

Routine AI::CR_PlayAllUnits() {
    const Player& player = *situation.player;
    const auto units = player.ListOfUnits;
    for (const std::shared_ptr<Unit>& unit : units) {
        if (!HasTurn(player)) break;
        if (Session::now().needToRefreshEnemyVPs) GatherEnemyVictoryPoints(situation);
        if (CanAct(*unit)) co_await CR_CommandUnit(unit);
    }
    ClearTargetedUnits();
}

// What happens in view takes as long as a person wants to look at it; the rest is done at once.
Routine AI::Watch(bool isSeen) {
    for (const auto& wait : Pacing::TakeAll()) {
        if (isSeen && wait->seconds > 0) co_await Seconds(wait->seconds);
    }
}

Routine AI::CR_CommandUnit(std::shared_ptr<Unit> unit) {
    const bool isSeen = !MapCamera::IsWatched() || MapCamera::IsWithinFOV(unit->unitGO->position.toPointF());
    std::optional<QuickMovement> quickly;
    if (!isSeen) quickly.emplace();
    const bool hasAttacked = AttackBestTarget(*unit->unitGO);
    if (hasAttacked) co_await Watch(isSeen);
    if (!CanAct(*unit) || !MoveTowardsGoal(situation, *unit->unitGO)) co_return;
    while (unit->unitGO && unit->unitGO->isMoving) co_await NextFrame();
    co_await Watch(isSeen);
    if (!hasAttacked && CanAct(*unit) && AttackBestTarget(*unit->unitGO)) co_await Watch(isSeen);
}
