/*
 * Takes a unit along its path hex by hex, from the order to the moment when it can take orders
 * again. MoveUnitToTile checks the order, fills currentPath and starts the routine, which builds a
 * Walk whose state the helpers share. SetOut looks ahead for an obstacle, each step enters its hex
 * before the glide is awaited, and EndWalk settles, charges and reports the unit. Ambushes,
 * captures and other events can end the unit, so isOver or AfterStep::Gone must be heeded before
 * it is used again. PutWalkersOnTheMap gives units caught in mid-walk a hex to stand on.
 */
#include "battle/moves/walk.h"

#include "base/numbers.h"
#include "battle/army.h"
#include "battle/combat/ambush.h"
#include "battle/combat/battle_motion.h"
#include "battle/combat/fight.h"
#include "battle/combat/targets.h"
#include "battle/moves/arrival.h"
#include "battle/moves/capture.h"
#include "battle/moves/kept_waypoints.h"
#include "battle/moves/mover.h"
#include "battle/moves/passage.h"
#include "battle/moves/path_search.h"
#include "battle/moves/quick_movement.h"
#include "battle/moves/reach.h"
#include "battle/moves/step_animation.h"
#include "battle/moves/transport.h"
#include "battle/moves/walk_state.h"
#include "battle/pacing.h"
#include "battle/selection.h"
#include "battle/sight/vision.h"
#include "board/board.h"
#include "board/counters.h"
#include "board/facing.h"
#include "calls/tell.h"
#include "core/players/ledger.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/coordinates.h"
#include "core/world/hex_grid.h"
#include "host/clock.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/peers.h"
#include "ports/sounds.h"
#include "ports/tutorial.h"

namespace {

// Planes have a slot of their own on each hex, so a plane and a ground unit don't stand in each
// other's way.
UnitGO* UnitOn(const TileGO& hex, const Unit& sameLayerAs) {
    return sameLayerAs.Type == UnitTypes::Plane ? hex.airUnitGO : hex.groundUnitGO;
}

// Whether the person at the screen follows the unit's walk.
bool IsFollowed(const Unit& unit) {
    const Seats& seats = Seats::now();
    return seats.here() && unit.OwnerPlayer && seats.shows(*unit.OwnerPlayer);
}

bool HasRoomFor(const TileGO& hex, const UnitGO& unitGO) {
    const UnitGO* const other = UnitOn(hex, *unitGO.unit);
    return !other || other == &unitGO;
}

// The hex to which the unit's walk has brought it or, when somebody else stands there, the last free one
// before it. None when all are taken.
TileGO* FindFreeHexOnTheWay(const UnitGO& unitGO) {
    const auto isFree = [&](const TileGO* hex) { return HasRoomFor(*hex, unitGO); };
    if (isFree(unitGO.tileGO)) return unitGO.tileGO;
    const std::vector<TileGO*>& path = unitGO.currentPath;
    // The search runs backwards from the hex reached. On a path A, B, C with the unit on B, which
    // is taken, it looks at A next and not at C. If no step was taken, the path yields nothing and
    // the hex before the move is tried.
    const auto here = std::find(path.rbegin(), path.rend(), unitGO.tileGO);
    const auto found = std::find_if(here, path.rend(), isFree);
    if (found != path.rend()) return *found;
    return unitGO.beforeMove.tile && isFree(unitGO.beforeMove.tile) ? unitGO.beforeMove.tile : nullptr;
}

// The next free hex on the unit's path, past its friends.
TileGO* FindFreeHexAhead(const UnitGO& unitGO) {
    const std::vector<TileGO*>& path = unitGO.currentPath;
    const auto here = std::find(path.begin(), path.end(), unitGO.tileGO);
    // The search halts at the first hex that has room or holds a unit that is no friend. Only the
    // former is returned, so the unit isn't put down beyond an enemy. When HasRoomFor is false,
    // other can't be null.
    const auto found = std::find_if(here == path.end() ? path.begin() : here, path.end(), [&](auto* hex) {
        const UnitGO* const other = UnitOn(*hex, *unitGO.unit);
        return HasRoomFor(*hex, unitGO) || !AreOwnersAllied(*unitGO.unit, *other->unit);
    });
    return found != path.end() && HasRoomFor(**found, unitGO) ? *found : nullptr;
}

// The nearest free hex off the path on which the unit could stand.
TileGO* FindFreeHexAround(const UnitGO& unitGO) {
    constexpr int32_t kFurthest = 5;
    const Unit& unit = *unitGO.unit;
    const Passage ground(unit, Passage::For::Stand);
    const auto canStandOn = [&](const Tile& tile) {
        if (unit.Type == UnitTypes::Plane) return true;
        if (unit.Type != UnitTypes::Boat) return ground.IsOpen(tile);
        return unit.IsOnBoat ? tile.enumType == TileTypes::SEA && !tile.isFrozen : CanSail(unit, tile);
    };
    for (const Tile* tile : Utils::GetAllTilesInRadiusAround(*unitGO.tileGO->tile, kFurthest)) {
        if (HasRoomFor(*tile->tileGO, unitGO) && canStandOn(*tile)) return tile->tileGO;
    }
    return nullptr;
}

// Before the first step

float GetTimeToWatch(const Walk& walk) {
    const TileGO* const from = walk.unitGO.tileGO;
    if (from->isInFogOfWar() && walk.target.isInFogOfWar()) return 0;
    const Player* const owner = walk.unit.OwnerPlayer;
    if (const float seconds = Pacing::TimeToWatch(owner, {from, &walk.target}, 0.5f, 0.5f)) return seconds;
    const bool isFast = PlayerSettings::Instance().FastAI && !IsHuman(owner);
    // This allows half a second for each hex: a path of 6 asks for 3 seconds.
    return QuickMovement::IsOn() || isFast ? 0 : 0.5f * float(walk.path.size());
}

void RememberForUndo(UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    if (!unit.hasBeenAttackedThisTurn) unitGO.canUndo = true;
    // The snapshot is taken even when undo isn't granted, since its tile is also the last resort
    // of FindFreeHexOnTheWay and the start that PutWalkersOnTheMap reports.
    unitGO.beforeMove = {.tile = unitGO.tileGO,
                         .HP = unit.CurrHP,
                         .autonomy = unit.CurrAutonomy,
                         .howManyTimesUnitMoved = unit.NumberOfTimesTheUnitMoved,
                         .howManyTilesTheUnitMoved = unit.NumberOfTilesMovedDuringCurrentTurn,
                         .MP = unit.CurrMP,
                         .entrenchmentLevel = unit.EntrenchmentLevel,
                         .hasAttacked = unit.HasAttacked,
                         .hasSetOut = unit.HasSetOut,
                         .takesWaypoint = unit.TakesWaypoint,
                         .waypoints = unit.Waypoints,
                         .portLeft = unit.PortLeft};
    unitGO.listOfNewlyDiscoveredTiles.clear();
}

// False when the rules lead the unit: it falls back, or drives on after an enemy.
bool IsLedByPerson(const UnitGO& unitGO) {
    return IsHuman(unitGO.unit->OwnerPlayer) && !unitGO.overrunning && !unitGO.isRetreating;
}

bool IsHeldUpBeside(Walk& walk, const TileGO& hex) {
    if (walk.unitGO.overrunning || !HeedsZonesOfControl(walk.unit)) return false;
    for (const Tile* near : hex.tile->neighbours) {
        if (!near->GroundUnit || !near->GroundUnit->CanApplyZoneOfControl(walk.unit)) continue;
        // The obstacle is the hex of the unit that holds this one up, not the hex where the walk
        // is held; that one may still be entered.
        walk.obstacle = near->tileGO;
        walk.isStoppedByZoneOfControl = true;
        return true;
    }
    return false;
}

// Looks at where everybody really stands, which the player may not know.
void FindObstacle(Walk& walk) {
    // The last safe hex begins as the unit's own and moves on only to hexes where the walk may
    // end. With a friend on B and an enemy on C of the path A, B, C, it stays at A, so the unit
    // halts there and not on its friend's hex. If a zone of control holds the unit up on an empty
    // B, B becomes the last safe hex and the walk ends there.
    for (TileGO* hex : walk.path) {
        const UnitGO* const other = UnitOn(*hex, walk.unit);
        const bool isMine = other && other->unit->IsMine;
        if (other && !isMine && !AreOwnersAllied(walk.unit, *other->unit)) {
            walk.obstacle = hex;
            return;
        }
        if (IsHeldUpBeside(walk, *hex)) {
            if (!other || (isMine && AreOwnersAtWar(walk.unit, *other->unit))) walk.lastSafeHex = hex;
            return;
        }
        if (!other) walk.lastSafeHex = hex;
    }
}

void SetOut(Walk& walk) {
    UnitGO& unitGO = walk.unitGO;
    ClearTargetedUnits();
    unitGO.listOfpotentialTiles.clear();
    LeaveHex(unitGO);
    // This must come before the waypoints are forgotten and the walk changes the unit, or undo
    // would bring back the changed values.
    RememberForUndo(unitGO);
    if (!unitGO.isRetreating) {
        walk.isOfPerson ? ForgetWaypointsBehind(unitGO, walk.path, walk.target)
                        : walk.unit.ForgetWaypoints();  // the computer player needs the unit at the target
    }
    unitGO.isMoving = true;
    walk.unit.IsDefensive = false;
    walk.unit.AsleepState = AsleepStates::NONE;
    FindObstacle(walk);
}

// Each step

// Computer players' units don't trust their path: it may have been found before something changed.
bool MustComputerStopBefore(const Unit& unit, const Tile& tile) {
    if (IsHuman(Turn::now().currPlayer)) return false;
    const bool isAfloat = unit.Type == UnitTypes::Plane || unit.FilterType == UnitFilters::Boat;
    // In a computer's turn, troops at sea go ashore only with all their movement points; a step
    // already paid for keeps them aboard.
    if (unit.IsOnBoat && tile.enumType != TileTypes::SEA && unit.CurrMP != unit.MaxMP) return true;
    if (isAfloat || (unit.IsOnBoat && tile.enumType == TileTypes::SEA)) return false;
    const bool isBridged = Passage::IsGap(tile) && tile.GroundUnit && tile.GroundUnit->IsPontoonBridge &&
                           AreOwnersAllied(unit, *tile.GroundUnit);
    return !isBridged && !Passage(unit, Passage::For::Walk).IsOpen(tile);
}

bool MustStopBefore(Walk& walk, TileGO& hex) {
    UnitGO& unitGO = walk.unitGO;
    // At the last safe hex the walk ends whatever the ambush check returns. Earlier on the way,
    // the fog is lifted first and the result of the check counts.
    if (walk.obstacle && unitGO.tileGO == walk.lastSafeHex) {
        CheckForAmbush(unitGO, hex, walk.target, walk.isWeakToObstacles);
        return true;
    }
    RemoveFogOfWarAroundUnit(unitGO);
    return CheckForAmbush(unitGO, hex, walk.target, walk.isWeakToObstacles) ||
           MustComputerStopBefore(walk.unit, *hex.tile);
}

int32_t GetStepCost(const Unit& unit, const Tile& tile) {
    if (unit.Type == UnitTypes::Plane) return 1;
    const bool isWater = tile.enumType == TileTypes::RIVER || tile.IsBridgeDestroyed;
    if (isWater && tile.GroundUnit && tile.GroundUnit->IsPontoonBridge) return 0;
    return unit.IsTrain ? tile.MPCost : GetTerrainCost(unit, tile);
}

// Returns how long the counter glides.
float StartGlide(Walk& walk, const TileGO& hex, WalkStep step) {
    UnitGO& unitGO = walk.unitGO;
    const QVector2D to(hex.position());
    // Across the seam, neighbouring hexes lie at opposite ends of the map. The counter would glide
    // over all of it, so it jumps and there is nothing to wait for.
    if (Utils::IsCrossingMapSeam(Board::instance->map(), *unitGO.tileGO->tile, *hex.tile)) {
        CancelTween(unitGO.glide);
        unitGO.position = to;
        return 0;
    }
    const float speed = GetMovementSpeed(walk.unit) * GetMoveSpeedMultiplier(step);
    // A distance of 50 at a speed of 25 takes 2 seconds. With inertia, the first of several steps
    // runs at 18.75 and takes about 2.7. Under quick movement no glide starts, and Arrive sets the
    // position.
    const float seconds = unitGO.position.distanceToPoint(to) / speed;
    if (!QuickMovement::IsOn()) DoMoveAnimation(unitGO, to, seconds, step);
    return seconds;
}

void Enter(Walk& walk, TileGO& hex) {
    UnitGO& unitGO = walk.unitGO;
    Unit& unit = walk.unit;
    // The unit belongs to the new hex before its counter has glided there, because the landing
    // below reads tileGO. Troops from a ship land before the capture and the payment, so the step
    // is priced for their state ashore.
    unitGO.tileGO = &hex;
    unit.NumberOfTilesMovedDuringCurrentTurn =
        Saturate<uint8_t>(unit.NumberOfTilesMovedDuringCurrentTurn + 1);
    walk.networkPath.push_back(hex.tile->GetCoord());
    if (IsFollowed(unit)) LiftFog(hex, unit.OwnerPlayer, true);
    if (unit.IsOnBoat && hex.tile->enumType != TileTypes::SEA) EmbarkDisembarkBoat(unitGO);
    TryCaptureTile(unitGO, *hex.tile);
    if (walk.isOver()) return;
    unit.TotalDistance = Saturate<uint16_t>(unit.TotalDistance + 1);
    PayForStep(unit, GetStepCost(unit, *hex.tile));
}

enum class StepWait { None, Glide, FrameEnd };

StepWait GetStepWait(const Walk& walk, const TileGO& hex) {
    if (QuickMovement::IsOn()) return StepWait::None;
    const PlayerSettings& settings = PlayerSettings::Instance();
    const Player* const human = Seats::now().here();
    const Player* const owner = walk.unit.OwnerPlayer;
    // A retreat is shown to its owner where the hex is clear of fog, and in a human's turn in any
    // case; otherwise it passes at one hex a frame.
    if (walk.unitGO.isRetreating) {
        const bool isWatched = human && human == owner && !hex.isInFogOfWar();
        return isWatched || IsHuman(Turn::now().currPlayer) ? StepWait::Glide : StepWait::FrameEnd;
    }
    if (IsHuman(owner) || (!settings.FastAI && !settings.FastAllies)) return StepWait::Glide;
    const bool isOpponent = human && owner && human->Faction != Player::DEFAULT_FACTION &&
                            human->Faction != owner->Faction && !Peers::IsRealtimeMultiplayer();
    // With FastAllies, a computer's steps are waited for only when its faction opposes the
    // human's; with FastAI alone they aren't waited for at all.
    return settings.FastAllies && isOpponent ? StepWait::Glide : StepWait::None;
}

AfterStep Arrive(Walk& walk, TileGO& hex) {
    UnitGO& unitGO = walk.unitGO;
    LeaveHex(unitGO);  // PutWalkersOnTheMap may have given the unit one
    CancelTween(unitGO.glide);
    unitGO.position = QVector2D(hex.position());
    // The mine comes before the fuel, and the first result other than GoOn decides, so a unit that
    // is gone isn't handed to the next check.
    for (const auto happens : {EnterMinefield, CheckFuelInTheAir}) {
        if (const AfterStep after = happens(walk, hex); after != AfterStep::GoOn) return after;
    }
    // Computer players' engineers stop at a broken bridge to repair it.
    const bool canRepair = hex.tile->IsBridgeDestroyed && walk.unit.IsEngineers &&
                           !IsHuman(walk.unit.OwnerPlayer) && !hex.groundUnitGO;
    // The walk may stop on a friend's hex here; SettleDown then takes the unit back to a free one.
    return canRepair || walk.unit.CurrMP == 0 ? AfterStep::Stop : AfterStep::GoOn;
}

// After the last step

// A unit on a journey remembers where it has met an enemy: else it would walk there again tomorrow.
void RememberEnemy(Unit& unit, const Tile& tile) {
    if (!unit.HasWaypoints()) return;
    const auto enemies = std::make_shared<std::vector<Coordinates>>();
    if (unit.EnemiesSeen) *enemies = *unit.EnemiesSeen;
    enemies->push_back({int16_t(tile.PosX), int16_t(tile.PosY)});
    unit.EnemiesSeen = enemies;
}

void RevealObstacle(Walk& walk) {
    // A unit stopped by a mine hasn't come up against the obstacle, so its player isn't shown it.
    if (!walk.obstacle || walk.isStoppedByMine) return;
    TileGO& hex = *walk.obstacle;
    RememberEnemy(walk.unit, *hex.tile);
    // What the player has now learnt can't be taken back, so neither can the move. The question
    // must come before the next line makes the hex visible.
    if (!hex.tile->isVisible()) walk.unitGO.canUndo = false;
    hex.tile->SetVisible(true);
    const bool isShown = !Rules::now().fogOfWar || Seats::now().onlyComputersPlay() || IsFollowed(walk.unit);
    if (!isShown) return;
    if (IsHuman(walk.unit.OwnerPlayer) && !walk.isStoppedByZoneOfControl) {
        Dialogs::ShowMessage(Translate("info-obstructed path"), 2);
        hex.HighlightTile();
    }
    LiftFog(hex, walk.unit.OwnerPlayer, true);
    for (UnitGO* unitGO : {hex.airUnitGO, hex.groundUnitGO}) {
        if (unitGO) unitGO->UpdateCounter();
    }
}

// False when others have taken every hex of the unit's way: then the unit goes back to the reserve.
bool SettleDown(Walk& walk) {
    UnitGO& unitGO = walk.unitGO;
    TileGO* const hex = FindFreeHexOnTheWay(unitGO);
    if (!hex) {
        RedeployUnit(walk.unit, false);
        KeepBooks();
        return false;
    }
    // Peers are sent this list, so a step back to a free hex has to be in it, or their walk would
    // end elsewhere.
    if (hex != unitGO.tileGO) walk.networkPath.push_back(hex->tile->GetCoord());
    unitGO.position = QVector2D(hex->position());
    AssignUnitToTile(unitGO, *hex);
    return true;
}

// A unit that is driven back in an enemy's turn loses nothing of its own next turn.
void Recover(Unit& unit) {
    unit.AddRemoveActionPoints(1);
    unit.HasMoved = unit.HasAttacked = false;
    unit.NumberOfTilesMovedDuringCurrentTurn = 0;
    unit.CurrMP = unit.MaxMP;
}

void SpendMove(const UnitGO& unitGO) {
    Unit& unit = *unitGO.unit;
    // Retreats and overruns cost no action point here. The rest holds for them too: entrenchment
    // is lost and the move is counted.
    if (!unitGO.isRetreating && !unitGO.overrunning) {
        unit.HasMoved = true;
        unit.AddRemoveActionPoints(-1);
    }
    // An overrun may be given more points than its step costs.
    unit.CurrMP = std::min(unit.CurrMP, unit.MaxMP);
    unit.EntrenchmentLevel = 0;
    unit.NumberOfTimesTheUnitMoved = Saturate<int16_t>(unit.NumberOfTimesTheUnitMoved + 1);
    if (!unit.IsOnBoat && unit.MoveOrAttack) unit.HasAttacked = true;
    if (unitGO.isRetreating && unit.OwnerPlayer != Turn::now().currPlayer) Recover(unit);
}

// False when the unit has left the map.
bool EndWalk(Walk& walk, Pacing::AIWaitInstruction& watching) {
    UnitGO& unitGO = walk.unitGO;
    if (const float seconds = Pacing::TimeToWatch(walk.unit.OwnerPlayer, {unitGO.tileGO}, 0.75f, 0.5f)) {
        watching.seconds = seconds;
    }
    Pacing::Queue(0);
    RevealObstacle(walk);
    // This needs currentPath, so it comes before the path is cleared, and it may add a hex, so it
    // comes before SendRPC. A walk that was stopped before its first step passes through here as
    // well and costs its action like a longer one.
    if (!SettleDown(walk)) return false;
    // Not for planes: they glide on without fuel, and their owner would read the same each turn.
    if (walk.unit.CurrAutonomy <= 0 && !walk.isPlane() && walk.unit.HasWaypoints())
        TellOwner(unitGO, NotificationTypes::UNIT_NO_SUPPLIES, walk.unit.WriteName(), true);
    SpendMove(unitGO);
    unitGO.currentPath.clear();
    unitGO.listOfpotentialTiles.clear();
    RemoveFogOfWarAroundUnit(unitGO);
    walk.SendRPC();
    return true;
}

void TakeOrdersAgain(Walk& walk) {
    UnitGO& unitGO = walk.unitGO;
    // FindPotentialTiles gives nothing while isMoving is set, so the flag falls before the unit is
    // selected. The owner is asked about again below because isOfPerson dates from the start of
    // the walk.
    unitGO.isMoving = false;
    if (walk.isOfPerson && IsHuman(walk.unit.OwnerPlayer) && !unitGO.isRetreating) SelectUnit(unitGO, false);
    unitGO.isRetreating = unitGO.overrunning = false;
    DeliverConvoy(walk);
}

// Whether a person's click must not start a walk: the unit has attacked in this very frame, or a question is
// still open.
bool IsOrderTooEarly(const UnitGO& unitGO) {
    return IsLedByPerson(unitGO) &&
           (unitGO.lastAttackFrame == Clock::FrameNumber() || unitGO.IsCallPending("DelayOverrunWindow") ||
            Dialogs::IsConfirmationWindowOpen());
}

bool Contains(const std::vector<TileGO*>& hexes, const TileGO& hex) {
    return std::find(hexes.begin(), hexes.end(), &hex) != hexes.end();
}

}  // namespace

// C++ initialises members in the order of their declaration. Since unit is read through record,
// and the later flags through unit, record and then unit must be declared before them.
Walk::Walk(UnitGO& unitGO, TileGO& target)
    : unitGO(unitGO),
      record(unitGO.unit),
      unit(*record),
      target(target),
      path(unitGO.currentPath),
      networkPath{unitGO.tileGO->tile->GetCoord()},
      isWeakToObstacles(unit.IsMotorized || unit.IsMechanized || unit.Type == UnitTypes::Tank),
      isOfPerson(IsHuman(unit.OwnerPlayer)),
      lastSafeHex(unitGO.tileGO) {}

bool Walk::isPlane() const {
    return unit.Type == UnitTypes::Plane;
}

bool Walk::isOver() const {
    return unitGO.HasEnded();
}

void Walk::SendRPC() {
    Peers::Tell(Calls::MoveUnit{record, networkPath});
}

// True means that the walk has started, not that it will reach the target. The target must be in
// the list that FindPotentialTiles filled last.
bool MoveUnitToTile(UnitGO& unitGO, TileGO& target) {
    if (Clock::TimeScale() == 0 || IsOrderTooEarly(unitGO)) return false;
    if (&target == unitGO.tileGO || !IsInReach(unitGO, &target) ||
        Contains(Selection::now().listOfTargetedUnit, target)) {
        return false;
    }
    Board::instance->overlays.path.clear();
    GetPathToTile(unitGO, *target.tile, false);
    if (unitGO.currentPath.empty()) return false;
    unitGO.StartRoutine(CR_MoveUnitToAllTilesOfItsPath(unitGO, target));
    Tutorial::PerformAction(TutorialActions::MOVE_UNIT);
    return true;
}

Routine CR_MoveUnitToAllTilesOfItsPath(UnitGO& unitGO, TileGO& target) {
    StopAttackMotionAndSnapToTile(unitGO);
    CancelTween(unitGO.glide);
    unitGO.position = QVector2D(unitGO.tileGO->position());
    Walk walk(unitGO, target);
    const auto watching = Pacing::Queue(GetTimeToWatch(walk));
    SetOut(walk);
    WalkStep step{.index = 0, .total = int(walk.path.size())};
    for (; step.index < step.total; ++step.index) {
        TileGO& hex = *walk.path[size_t(step.index)];
        while (Peers::Scope::isMasterAwaited()) co_await NextFrame();  // for the events of a town just taken
        if (walk.isOver()) co_return;
        // An ambush may have ended the unit, so isOver is asked before mustStop can lead on to
        // EndWalk.
        const bool mustStop = MustStopBefore(walk, hex);
        if (walk.isOver()) co_return;
        if (mustStop) break;
        const bool isHidden = unitGO.tileGO->isInFogOfWar() && hex.isInFogOfWar();
        if (step.index == 0 && (!isHidden || IsHuman(Turn::now().currPlayer))) {
            Sounds::PlayMovementSound(walk.unit.GetMovementSound());
        }
        if (SufferFromWinter(walk, hex) == AfterStep::Gone) co_return;
        const Player* const owner = walk.unit.OwnerPlayer;
        if (IsHuman(owner) && owner == Turn::now().currPlayer) {
            Board::instance->overlays.selection.isShown = false;  // until the unit has arrived
        }
        RotateUnit(unitGO, *unitGO.tileGO, hex);
        const float seconds = StartGlide(walk, hex, step);
        // The step is taken and paid for before the wait, so whoever looks at the unit during the
        // glide finds it on the new hex.
        Enter(walk, hex);
        if (walk.isOver()) co_return;
        const StepWait wait = GetStepWait(walk, hex);
        if (wait == StepWait::Glide) co_await Seconds(seconds);
        if (wait == StepWait::FrameEnd) co_await EndOfFrame();
        const AfterStep after = Arrive(walk, hex);
        if (after == AfterStep::Gone) co_return;
        if (after == AfterStep::Stop) break;
    }
    if (!EndWalk(walk, *watching)) co_return;
    while (unitGO.isAmbushed) co_await NextFrame();
    TakeOrdersAgain(walk);
}

void RestOnTheWay(UnitGO& unitGO, TileGO& hex) {
    PayForStep(*unitGO.unit, GetStepCost(*unitGO.unit, *hex.tile));
    SpendMove(unitGO);
    unitGO.tileGO = &hex;
    TakeSlot(unitGO, hex);
}

// None when all hexes around the unit are full: then the unit is in the reserve after a load.
static TileGO* FindHexForSave(const UnitGO& unitGO) {
    // Hexes already passed come first, then those ahead, then those within 5 hexes around, so the
    // unit gains ground only when none behind it is free.
    for (const auto find : {FindFreeHexOnTheWay, FindFreeHexAhead, FindFreeHexAround}) {
        if (TileGO* const hex = find(unitGO)) return hex;
    }
    return nullptr;
}

// Peers are told these hexes, too: a player who leaves, or whose line breaks, never tells where a walk ended.
void PutWalkersOnTheMap() {
    if (!Board::instance) return;
    for (const auto& unitGO : Board::instance->units().objects()) {
        // A set savedOn marks a walker that already has a hex, so a second call doesn't place it
        // again. One for which no hex was found stays unmarked and is tried again.
        if (unitGO->HasEnded() || !unitGO->isMoving || unitGO->savedOn) continue;
        TileGO* const hex = unitGO->savedOn = FindHexForSave(*unitGO);
        if (!hex) continue;
        // The unit may go on walking while it holds this slot; Arrive takes it out again at the
        // end of the step.
        TakeSlot(*unitGO, *hex);
        const Tile& from = *unitGO->beforeMove.tile->tile;
        Peers::Tell(Calls::MoveUnit{unitGO->unit, {from.GetCoord(), hex->tile->GetCoord()}});
    }
}
