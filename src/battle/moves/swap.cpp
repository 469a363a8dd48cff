/*
 * Decides whether two neighbouring units may change places, and carries the change out.
 * CanSwapUnits gathers the conditions, FindSwapPartner puts them to the ground unit and then to
 * the air unit of a hex, and ConfirmationSwap asks them again before it acts on the selected unit.
 * SwapUnits checks none of them itself, so its callers must have asked first. It charges both
 * units, empties both hexes, puts each unit on the other's hex and tells the peers.
 */
#include "battle/moves/swap.h"

#include "base/numbers.h"
#include "battle/combat/battle_motion.h"
#include "battle/moves/arrival.h"
#include "battle/moves/kept_waypoints.h"
#include "battle/moves/mover.h"
#include "battle/moves/quick_movement.h"
#include "battle/pacing.h"
#include "battle/selection.h"
#include "board/counters.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"
#include "host/tween.h"
#include "ports/sounds.h"

namespace {

bool CanPayFor(const Unit& unit, const Tile& tile) {
    return !unit.HasMoved && unit.ActionPoints > 0 && unit.CurrMP >= tile.MPCost;
}

// Units of the player whose turn it is must be able to move. The ally with whom one of them changes places
// needn't be.
bool AreReady(const Unit& a, const Tile& placeOfA, const Unit& b, const Tile& placeOfB) {
    const Player* current = Turn::now().currPlayer;
    const auto isOwn = [&](const Unit& unit) {
        return current && unit.OwnerPlayer && unit.OwnerPlayer->Name == current->Name;
    };
    // If b isn't the current player's, a has to pay, whoever owns it. If b is the player's, a is
    // asked only when it is the player's too: an ally's a with 0 action points can still be
    // relieved by b.
    if (!isOwn(b)) return CanPayFor(a, placeOfB);
    return CanPayFor(b, placeOfA) && (!isOwn(a) || CanPayFor(a, placeOfB));
}

bool AreOfOneKind(const Unit& a, const Unit& b) {
    return (a.Type == UnitTypes::Plane) == (b.Type == UnitTypes::Plane) &&
           (a.Type == UnitTypes::Boat) == (b.Type == UnitTypes::Boat) && a.MaxMP > 0 && b.MaxMP > 0 &&
           a.IsArmouredTrain == b.IsArmouredTrain;
}

bool CanGoByRail(const Tile& tile) {
    return tile.Railroad || tile.enumType == TileTypes::CITY || tile.enumType == TileTypes::HARBOUR ||
           tile.enumType == TileTypes::FACTORY || tile.enumType == TileTypes::REFINERY;
}

bool CanClimb(const Unit& unit, const Tile& tile) {
    return tile.enumType != TileTypes::MOUNTAIN ||
           (unit.IsMountaineer && !unit.IsMotorized && !unit.IsMechanized);
}

bool CanStandThere(const Unit& a, const Tile& placeOfA, const Unit& b, const Tile& placeOfB) {
    const bool areBothOnTrains = a.IsTrain && b.IsTrain;
    // Two trains already stand where trains can be, so the rails matter only when just one of the
    // units is on a train.
    if (!areBothOnTrains &&
        ((a.IsTrain && !CanGoByRail(placeOfB)) || (b.IsTrain && !CanGoByRail(placeOfA)))) {
        return false;
    }
    const bool isOneInRiver =
        (placeOfA.enumType == TileTypes::RIVER) != (placeOfB.enumType == TileTypes::RIVER);
    // AreOfOneKind has already made sure that both are planes or neither is, so a look at b covers
    // a as well.
    if (b.Type != UnitTypes::Plane && isOneInRiver) return false;
    return CanClimb(a, placeOfB) && CanClimb(b, placeOfA);
}

}  // namespace

bool CanSwapUnits(const UnitGO& unitGO, const UnitGO* swapWithUnitGO) {
    // Counters without a hex are turned away first, because the lines below dereference both
    // hexes.
    if (!swapWithUnitGO || swapWithUnitGO == &unitGO || !unitGO.tileGO || !swapWithUnitGO->tileGO ||
        unitGO.isMoving || swapWithUnitGO->isMoving) {
        return false;
    }
    const Unit &a = *unitGO.unit, &b = *swapWithUnitGO->unit;
    const Tile &placeOfA = *unitGO.tileGO->tile, &placeOfB = *swapWithUnitGO->tileGO->tile;
    const auto& around = placeOfA.neighbours;
    return AreReady(a, placeOfA, b, placeOfB) &&
           std::find(around.begin(), around.end(), &placeOfB) != around.end() && AreOfOneKind(a, b) &&
           CanStandThere(a, placeOfA, b, placeOfB) && AreOwnersAllied(a, b);
}

UnitGO* FindSwapPartner(const TileGO& hex, const UnitGO* swapWithUnitGO) {
    for (UnitGO* unitGO : {hex.groundUnitGO, hex.airUnitGO}) {
        if (unitGO && CanSwapUnits(*unitGO, swapWithUnitGO)) return unitGO;
    }
    return nullptr;
}

namespace {

void GoTo(UnitGO& unitGO, TileGO& hex) {
    AssignUnitToTile(unitGO, hex);
    const Player* current = Turn::now().currPlayer;
    const PlayerSettings& settings = PlayerSettings::Instance();
    const bool jumps = QuickMovement::IsOn() || (settings.FastAI && current && current->IsComputer) ||
                       (settings.FastAllies && current && current->isAlliedWithHumanPlayer);
    const QVector2D to(hex.position());
    // An older glide would go on writing the position and pull the counter off its new place, so
    // it is ended even when the unit jumps.
    CancelTween(unitGO.glide);
    if (jumps) {
        unitGO.position = to;
        return;
    }
    unitGO.glide = Tween(unitGO, 0.25f, [&unitGO, from = unitGO.position, to](float t) {
        unitGO.position = from + (to - from) * (t * t * (3 - 2 * t));
    });
}

void CountAsMoved(Unit& unit) {
    unit.HasMoved = true;
    unit.NumberOfTimesTheUnitMoved = Saturate<int16_t>(unit.NumberOfTimesTheUnitMoved + 1);
    unit.IsDefensive = false;
    // A unit that may either move or attack has used up its attack with this move; for others the
    // flag stays as it was.
    unit.HasAttacked |= unit.MoveOrAttack;
    unit.AsleepState = AsleepStates::NONE;
    unit.AddRemoveActionPoints(-1);
    unit.unitGO->canUndo = false;
}

}  // namespace

void SwapUnits(UnitGO& unitGO, UnitGO& swapWithUnitGO) {
    Unit &a = *unitGO.unit, &b = *swapWithUnitGO.unit;
    TileGO &placeOfA = *unitGO.tileGO, &placeOfB = *swapWithUnitGO.tileGO;
    const Tile &tileOfA = *placeOfA.tile, &tileOfB = *placeOfB.tile;
    StopAttackMotionAndSnapToTile(unitGO);
    StopAttackMotionAndSnapToTile(swapWithUnitGO);
    Pacing::Queue(Pacing::TimeToWatch(a.OwnerPlayer, {&placeOfA, &placeOfB}, 0.8f, 0.5f));

    const QString sound = b.GetMovementSound();
    if (!placeOfA.isInFogOfWar() || !placeOfB.isInFogOfWar()) Sounds::PlayMovementSound(sound);
    Peers::Tell(Calls::PlaySound{tileOfA.PosX, tileOfA.PosY, sound, "Movement"});

    // Here b decides the price for both. If it is free of the terrain, each unit pays 1; otherwise
    // each pays the cost of the hex that it enters, say 2 for a and 1 for b.
    const bool isFree = b.Type == UnitTypes::Plane || b.IsDropable || b.IsOnBoat || b.Type == UnitTypes::Boat;
    PayForStep(a, isFree ? 1 : tileOfB.MPCost);
    PayForStep(b, isFree ? 1 : tileOfA.MPCost);
    // The trenches stay with the hexes: each unit takes over the level that the other had in its
    // new place.
    std::swap(a.EntrenchmentLevel, b.EntrenchmentLevel);
    Peers::Tell(Calls::SwapUnits{{b.ID, b.OwnerName, tileOfB.PosX, tileOfB.PosY},
                                 {a.ID, a.OwnerName, tileOfA.PosX, tileOfA.PosY}});

    // Both units leave before either arrives, so that neither has to take a slot that the other
    // still holds.
    LeaveHex(unitGO);
    LeaveHex(swapWithUnitGO);
    unitGO.tileGO = &placeOfB;
    swapWithUnitGO.tileGO = &placeOfA;
    GoTo(swapWithUnitGO, placeOfA);
    GoTo(unitGO, placeOfB);
    CountAsMoved(a);
    CountAsMoved(b);
    SelectUnit(swapWithUnitGO, false);
    Peers::TellOfUnit(a);
    Peers::TellOfUnit(b);
}

void ConfirmationSwap(UnitGO& unitGO) {
    UnitGO* selected = Selection::now().selectedUnitGO;
    if (!CanSwapUnits(unitGO, selected)) return;
    ForgetWaypointsInPlace(*selected->unit, *unitGO.unit);
    SwapUnits(unitGO, *selected);
}
