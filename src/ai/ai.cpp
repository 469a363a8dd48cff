/*
 * Plays the turn of a computer nation and paces it for a person who watches. OnLateFrame notices
 * the raised startAITurn flag, StartTurn prepares `situation` afresh, and CR_PlayTurn then moves
 * the units, spends what is left and hands the turn on. In a realtime room only the master client
 * gets as far as deciding and playing; the others just prepare. CR_Focus sets `watched_` and
 * `aim_` before a deed, and the camera, CR_Watch and HurryUnseen go by them. `watchedFor_` adds up
 * the time spent on showing and shortens later waits.
 */
#include "ai/ai.h"

#include "ai/borders.h"
#include "ai/head_start.h"
#include "ai/orders/hand_over.h"
#include "ai/orders/movement.h"
#include "ai/orders/unit_play.h"
#include "ai/phases.h"
#include "battle/harbours.h"
#include "battle/landing_history.h"
#include "battle/moves/path_search.h"
#include "battle/pacing.h"
#include "battle/selection.h"
#include "battle/session.h"
#include "battle/turn/computers_turn.h"
#include "battle/turn/turn_manager.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/core_helpers.h"
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/ledger.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "host/clock.h"
#include "host/scenes.h"
#include "ports/computer_player.h"
#include "ports/map_camera.h"
#include "ports/peers.h"

static const InScene<AI> kAIInScene({Scene::Game}, {.frame = FrameStep::Opponent});

namespace {

// Seconds that a person watches, the camera's ways included, until the computers' actions are shown in half
// of their time; after as many again in a third, and so on.
constexpr float kPatience = 20;

constexpr float kGlance = 0.4f;  // seconds for a light hit on a person's unit, so that each can be read

constexpr double kSilence = 20;  // seconds; a unit whose fights are watched takes a third of it

// How long a nation may think in each frame: half of the frame's time, however long pictures take to draw.
qint64 MillisecondsToThink() {
    // Half a frame in milliseconds, within limits: a frame of 0.1 s gives 50, one of 0.016 s is
    // raised from 8 to 25, and one of 0.5 s is cut from 250 to 100.
    return std::clamp<qint64>(qint64(Clock::RealFrameTime() * 500), 25, 100);
}

Routine CR_WaitWhilePaused() {
    while (Clock::TimeScale() == 0) co_await NextFrame();
}

// Whether a unit that goes from one fog into another is seen on the way. Only players who want to see
// everything wait for that.
bool PassesInSight(UnitGO& unitGO, const TileGO& aim) {
    // The search leaves its result in the unit's currentPath, replacing what was there, so it runs
    // only after the cheap tests. An empty path counts as unseen.
    if (!PlayerSettings::Instance().IsAISlowMode || !MapCamera::IsWatched()) return false;
    GetPathToTile(unitGO, *aim.tile, false);
    return !std::ranges::all_of(unitGO.currentPath, [](const TileGO* hex) { return hex->isInFogOfWar(); });
}

}  // namespace

void AI::OnCreate() {
    instance = this;
    situation.memory = &memory_;
    Install(ComputerPlayer::StopPlaying, [this](const Player& player) { StopPlaying(player); });
}

void AI::OnFirstFrame() {
    ReadScenarioName(situation);
    if (GameData::Instance().opening == Opening::New) GiveHeadStart();
}

// The stopwatch starts again before any early return, as CR_LetOthersBreathe measures a nation's
// thinking from here. A person's turn sets `watchedFor_` to zero, so the next computers begin at
// normal speed.
void AI::OnLateFrame() {
    sinceFrame_.restart();
    const Turn& turn = Turn::now();
    if (Session::now().isOver || !turn.currPlayer) return;
    if (!turn.currPlayer->IsComputer) {
        watchedFor_ = 0;
        return;
    }
    // Lowers the flag while reading it, so that each raising starts one turn. isHostSilent also
    // takes the lowered flag as the sign that the turn has begun.
    if (std::exchange(ComputersTurn::now().startAITurn, false)) StartTurn();
    FollowWithCamera();
}

// The turn

void AI::StartTurn() {
    // HasTurn compares with the nation in the old `situation`, so this test must come before the
    // reset below.
    if (turn_.IsRunning() && HasTurn()) return;  // a host who had lost the line leads the room again
    // The turn of a nation that left the game in the middle of it
    turn_.Stop();
    progress_.Stop();
    ComputersTurn& computers = ComputersTurn::now();
    if (Seats::now().onlyComputersPlay()) watchedFor_ = 0;  // no person waits for a turn of his own
    computers.needToRefreshEnemyVPs = computers.supplyDepotNeeded = false;
    ForgetUnreachableGoals(situation);
    // Only the Theatre part is carried over. All else falls back to its defaults, so that no count
    // of the previous nation enters this one's decisions.
    situation = {Theatre(situation)};
    situation.player = Turn::now().currPlayer;
    situation.player->IsEndTurnPanel = true;
    SurveyTerrain(situation);
    situation.currentAvailableManpower = situation.player->GetAvailableManpower();
    situation.canPerformLandings =
        LandingHistory::MayLand(*situation.player, situation.numberOfDesertTiles > 0);
    // This also stamps `lastProgress_`, so a guest, who returns at the next line, counts the
    // host's silence from the start of this turn.
    UpdateLoadingBar(0);
    if (Peers::IsRealtimeMultiplayer() && !Utils::IsMasterClient()) return;
    DecideForNation();
    turn_ = StartRoutine(CR_PlayTurn());
    if (Peers::IsRealtimeMultiplayer()) progress_ = StartRoutine(CR_SyncAIPlayingBar());
}

// Fills `situation` and takes the decisions that need no waiting, before any unit acts. For a
// nation that stands in for a friend, it leaves out TransferVPs, going to war and changing units;
// deployment still happens.
void AI::DecideForNation() {
    const bool isOwn = !StandsInForFriend(*situation.player);
    InitializeAIHarboursValidity();
    if (isOwn) TransferVPs(situation);
    CountOwnUnits(situation);
    CountEnemyUnits(situation);
    CalculateIncomeForAllPlayers(situation);
    GatherEnemyVictoryPoints(situation);
    ListOwnShores(situation);
    DeployUnits(situation, ShouldGuardBorders(*situation.player));
    CheckWinningWar(situation);
    if (!isOwn) return;
    GoToWar(situation);
    UpgradeDowngradeUnits(situation);
}

// Each co_await is a point where StopPlaying or a new StartTurn can end this routine. The pause is
// waited out before spending and again before the turn ends, so neither happens while time stands
// still.
Routine AI::CR_PlayTurn() {
    if (ShouldGuardBorders(*situation.player)) {
        co_await CR_GuardBorders(*this);
        if (situation.numberOfBorderGuardsNeeded > 0) PerformPurchases(situation, true);
    } else {
        co_await CR_PlayAllUnits(*this);
    }
    UnselectUnit();
    co_await EndOfFrame();
    co_await CR_WaitWhilePaused();
    // The units' deeds may have cost the nation its turn, so this is asked only now, after they
    // have acted.
    if (HasTurn()) SpendWhatIsLeft();
    UpdateLoadingBar(1);
    co_await EndOfFrame();
    co_await CR_WaitWhilePaused();
    EndTurn();
}

void AI::SpendWhatIsLeft() {
    for (const std::shared_ptr<Unit>& unit : situation.player->ListOfUnits)
        unit->OthersNeedUsAsBridge = unit->OthersNeedUsAsBridgeNotArtificially = false;
    KeepBooks();  // once for all units that went back to the reserve
    PerformPurchases(situation, false);
    const bool isOwn = !StandsInForFriend(*situation.player);
    // Purchases come first; allies are offered only money that is still there after them.
    if (isOwn && situation.player->MoneyAmount > 0) {
        InvitePlayersToFaction(situation);
        SendMoneyToAllies(situation);
    }
    if (isOwn) PickPolicies(situation);
    ResearchTechnologies(situation);
}

// Clears what belongs to this nation's turn before NextTurn passes it on. If the nation has
// already lost the turn, NextTurn must not be called, or the nation that now has it would be
// skipped.
void AI::EndTurn() {
    ComputersTurn& computers = ComputersTurn::now();
    watched_ = nullptr;
    ForgetHandOvers();
    if (computers.playerNeedsToRedeployItsUnitsNow == situation.player)
        computers.playerNeedsToRedeployItsUnitsNow = nullptr;
    situation.player->IsEndTurnPanel = false;
    if (HasTurn()) TurnManager::instance->NextTurn();
}

bool AI::HasTurn() const {
    return Turn::now().currPlayer == situation.player;
}

// Does nothing unless the given player is the computer nation on turn. It only halts the play and
// doesn't pass the turn on.
void AI::StopPlaying(const Player& player) {
    if (&player != Turn::now().currPlayer || !player.IsComputer) return;
    turn_.Stop();
    progress_.Stop();
    watched_ = nullptr;
    UnselectUnit();
}

void AI::UpdateLoadingBar(float value) {
    loadingBar_ = std::clamp(value, 0.0f, 1.0f);
    // Renewed by each call, even when the value stays the same, so any call counts as a sign of
    // life.
    lastProgress_ = Clock::RealTime();
}

bool AI::isHostSilent() const {
    const bool isHosts = Peers::IsRealtimeMultiplayer() && !Peers::IsMasterClient();
    // While the flag is still up, `lastProgress_` dates from an earlier turn and would give a
    // false alarm.
    const bool hasBegun = !ComputersTurn::now().startAITurn;
    return isHosts && hasBegun && Clock::RealTime() > lastProgress_ + kSilence;
}

Routine AI::CR_SyncAIPlayingBar() {
    // The bar is never below 0, so -1 makes the first pass send in any case; later passes send
    // only changes.
    float sent = -1;
    while (Turn::now().currPlayer && Turn::now().currPlayer->IsComputer) {
        if (loadingBar_ != sent) Peers::Tell(Calls::ComputerProgress{loadingBar_});
        sent = loadingBar_;
        co_await Seconds(0.1f);
    }
}

// Watching

bool AI::DoesCameraFollow() const {
    const PlayerSettings& settings = PlayerSettings::Instance();
    const bool isFast = settings.FastAI || (settings.FastAllies && situation.player &&
                                            situation.player->isAlliedWithHumanPlayer);
    return settings.FollowAIMoves && !isFast && MapCamera::IsWatched();
}

float AI::GetHaste() const {
    // After 20 seconds of watching this is 1 + 20 / 20 = 2, so a wait of 3 seconds takes 1.5;
    // after 40 seconds it is 3.
    return PlayerSettings::Instance().IsAISlowMode ? 1 : 1 + watchedFor_ / kPatience;
}

void AI::FollowWithCamera() {
    if (!watched_ || !watched_->tileGO || !DoesCameraFollow()) {
        // CR_Focus waits until this is false. Left true, it would hold up the turn with no camera
        // moving.
        isCameraOnItsWay_ = false;
        return;
    }
    const bool isUnitSeen = !watched_->tileGO->isInFogOfWar();
    // With both ends in the fog the camera stays where it is, so it doesn't betray the move.
    if (!isUnitSeen && aim_->isInFogOfWar()) {
        isCameraOnItsWay_ = false;
        return;
    }
    const QPointF place = isUnitSeen ? watched_->position.toPointF() : aim_->position();
    // A frame of 0.02 s moves the camera by 0.1 of the way, or 0.2 at haste 2; the limit of 1
    // keeps it from overshooting.
    const float share = std::clamp(Clock::FrameTime() * 5 * GetHaste(), 0.0f, 1.0f);
    isCameraOnItsWay_ = MapCamera::MoveTowards(place, share) >= 1;
}

bool AI::IsInView() const {
    if (!MapCamera::IsWatched() || !watched_ || !watched_->tileGO) return false;
    // A following camera counts as being there already. `aim_` can be used here because CR_Focus
    // sets it together with `watched_`.
    return DoesCameraFollow() || MapCamera::IsWithinFOV(watched_->position.toPointF()) ||
           MapCamera::IsWithinFOV(aim_->position());
}

Routine AI::CR_Focus(UnitGO& unitGO, const TileGO& aim) {
    // Drops the waits that earlier deeds have left, so that CR_Watch shows only those of the
    // coming one.
    Pacing::TakeAll();
    watched_ = Pacing::IsWorthWatching(unitGO, aim) ? &unitGO : nullptr;
    aim_ = &aim;
    isGlancedAt_ = !watched_ && MapCamera::IsWatched() && MapCamera::IsWithinFOV(aim.position()) &&
                   Pacing::IsFelt(unitGO, aim);
    // Set here and not left to FollowWithCamera, which runs only late in the frame; otherwise the
    // loop below would end before the camera had set off.
    isCameraOnItsWay_ =
        watched_ && DoesCameraFollow() && !(unitGO.tileGO->isInFogOfWar() && aim.isInFogOfWar());
    for (; isCameraOnItsWay_; co_await NextFrame()) watchedFor_ += Clock::FrameTime();
}

Routine AI::CR_Watch() {
    for (const auto& wait : Pacing::TakeAll()) {
        // Asked anew for each wait, since the person may have moved the map meanwhile.
        if (wait->seconds <= 0 || !(isGlancedAt_ || IsInView())) continue;
        // A glance cuts a wait of 1 second to 0.4, and haste 2 then makes it 0.2.
        const float wanted = isGlancedAt_ ? std::min(wait->seconds, kGlance) : wait->seconds;
        const float seconds = wanted / GetHaste();
        watchedFor_ += seconds;
        co_await Seconds(seconds);
    }
}

// Null means that the move is to be shown at its normal pace. When nobody watches the map, only
// the fog decides.
std::unique_ptr<QuickMovement> AI::HurryUnseen(UnitGO& unitGO, const TileGO& to) const {
    const bool isHidden = unitGO.tileGO->isInFogOfWar() && to.isInFogOfWar() && !PassesInSight(unitGO, to);
    const bool isElsewhere = MapCamera::IsWatched() && !IsInView();
    return isHidden || isElsewhere ? std::make_unique<QuickMovement>() : nullptr;
}

Routine AI::CR_LetOthersBreathe() {
    if (MapCamera::IsWatched() && sinceFrame_.elapsed() > MillisecondsToThink()) {
        co_await NextFrame();
        // Measured again from here, so that what the frame did before this routine resumed isn't
        // charged to the nation's thinking.
        sinceFrame_.restart();
    }
    co_await CR_WaitWhilePaused();
}
