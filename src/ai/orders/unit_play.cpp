/*
 * Runs a nation's units through two passes, each unit as a chain of routines that pause for the
 * camera and for movement. CR_PlayAllUnits sorts the list, CR_PlayOnce walks it, and CR_PlayUnit
 * prepares, attacks, moves, attacks again and settles one unit. The steps share a Play, which
 * holds the unit and the flags of its turn. Any pause or deed may remove the unit, so isOver has
 * to be asked again before the unit is touched. Guns only fire in the first pass and move in the
 * second.
 */
#include "ai/orders/unit_play.h"

#include "ai/ai.h"
#include "ai/borrowed.h"
#include "ai/orders/attack_choice.h"
#include "ai/orders/hand_over.h"
#include "ai/orders/movement.h"
#include "ai/orders/play_order.h"
#include "ai/orders/supplies.h"
#include "ai/phases.h"
#include "battle/combat/attack.h"
#include "battle/combat/bombing.h"
#include "battle/combat/pending_fire.h"
#include "battle/combat/targets.h"
#include "battle/moves/capture.h"
#include "battle/moves/dive.h"
#include "battle/moves/passage.h"
#include "battle/moves/reach.h"
#include "battle/moves/transport.h"
#include "battle/moves/walk.h"
#include "battle/nation/holdings.h"
#include "battle/session.h"
#include "battle/supply/service.h"
#include "battle/turn/computers_turn.h"
#include "board/counters.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"
#include "ports/computer_player.h"

namespace {

// The state of one unit's turn, passed by reference to the routines, so it has to live until they
// end. The shared pointer keeps the Unit alive after it has left its player's list, which is what
// makes isOver answerable then.
struct Play {
    AI& ai;
    const std::shared_ptr<Unit> record;
    const bool isFirstPass;
    bool mayStartOver;  // a unit in a port plays once more, with what its arrival has changed
    // Set by CR_PlayUnit when it breaks off in a harbour, and read by CR_PlayOnce, which then
    // plays the unit again.
    bool startsOver = false;
    bool ignoreOrder = false;  // the unit has to get away, or knows exactly where to stand

    Unit& unit = *record;
    // Valid only while isOver is false, since a unit that has gone to the reserve or died may have
    // no unitGO.
    UnitGO& unitGO() const { return *record->unitGO; }
    // The unit may die, or return to the reserve, in whatever it does.
    bool isOver() const { return !unit.unitGO || unit.IsDead || unit.CurrHP <= 0; }
    const Tile& tile() const { return *unitGO().tileGO->tile; }
    bool isArtillery() const { return unit.FilterType == UnitFilters::Artillery; }
};

// Before the unit acts

void TakeUpPosition(Play& play) {
    const Tile& tile = play.tile();
    Unit& unit = play.unit;
    const bool isHeldTown = tile.IsVictoryPoint && tile.Capturable && tile.enumType != TileTypes::HARBOUR;
    const bool isNeededAtFront =
        unit.IsCommander || unit.IsSupplyDepot || unit.IsEngineers || unit.IsParatrooper;
    if (unit.Type == UnitTypes::Plane || unit.Type == UnitTypes::Tank || play.isArtillery()) return;
    // The trench counts for commanders, engineers and the like as well; only the town rule leaves
    // them free to go. Nothing is cleared here, so a unit that is already defensive stays so.
    if ((isHeldTown && !isNeededAtFront) || tile.IsWW1TrenchTile()) unit.IsDefensive = true;
}

void GetReady(Play& play) {
    Unit& unit = play.unit;
    const bool isPlane = unit.Type == UnitTypes::Plane;
    ShowAbove(play.unitGO());
    // The call switches between the two states, hence the test. Settle sends the submarine down
    // again at the end of the pass, and it stays down for the second.
    if (play.isFirstPass && unit.IsSubmarine && unit.IsSubmerged) DiveUndiveSubmarine(play.unitGO());
    if (isPlane || unit.Type == UnitTypes::Boat)
        unit.CurrAutonomy = std::max(unit.CurrAutonomy, std::min<int16_t>(unit.MaxMP, unit.MaxAutonomy));
    if (isPlane) return;
    RepairOrBlowupBridge(play.unitGO());
    // The hex's owner may have been a friend when the unit came.
    TryCaptureTile(play.unitGO(), *play.unitGO().tileGO->tile);
}

void MarkPontoon(Play& play) {
    Unit& unit = play.unit;
    if (!play.isFirstPass) {
        // The first pass assumes that a pontoon in a gap is needed. In the second the mark
        // survives only if a way search has led over the pontoon and set the other flag too.
        unit.OthersNeedUsAsBridge &= unit.OthersNeedUsAsBridgeNotArtificially;
    } else if (unit.IsPontoonBridge && Passage::IsGap(play.tile())) {
        unit.OthersNeedUsAsBridge = true;
    }
}

// Whether the unit can walk now into an enemy town without a defender. Resting until the last scratch has
// healed would give the enemy time to come back.
bool CanTakeOpenTown(const Play& play) {
    const Unit& unit = play.unit;
    // A unit in full health has no repair to skip, and one at half health or less is repaired
    // before it goes on.
    if (unit.CurrHP >= unit.MaxHP || unit.GetHPPercent(false) <= 0.5f) return false;
    if (unit.Type == UnitTypes::Plane || unit.Type == UnitTypes::Boat || unit.IsTrain || play.isArtillery() ||
        unit.IsCommander || unit.IsSupplyDepot || unit.IsKillGoal) {
        return false;
    }
    std::vector<const TileGO*> towns;
    for (const TileGO* hex : play.ai.situation.enemyVPsGO) {
        const Tile& town = *hex->tile;
        if (town.isVisible() && !hex->groundUnitGO && town.enumType != TileTypes::SEA &&
            Utils::GetHeuristicDistance(play.tile(), town) <= unit.CurrMP &&
            unit.OwnerPlayer->IsAtWarWith(town.ownerPlayer))
            towns.push_back(hex);
    }
    // The straight distance has already ruled out far towns; the costly search for reachable hexes
    // runs only if one is left.
    if (towns.empty()) return false;
    UnitGO& unitGO = play.unitGO();
    const Borrowed reach(unitGO.listOfpotentialTiles, {});
    FindPotentialTiles(unitGO);
    return std::ranges::any_of(towns, [&](const TileGO* town) { return IsInReach(unitGO, town); });
}

bool AttacksBeforeItMoves(const Unit& unit) {
    // More than one action point is required, because CR_PlayUnit plans another attack after the
    // move. A unit that has to make room strikes before it leaves.
    return unit.ActionPoints > 1 && (unit.shouldMoveOutNow || unit.FilterType == UnitFilters::Artillery ||
                                     unit.FilterType == UnitFilters::AA ||
                                     unit.FilterType == UnitFilters::Boat || unit.Type == UnitTypes::Plane);
}

// Orders

void BombBuilding(UnitGO& bomber, TileGO& hex) {
    const Unit& unit = *bomber.unit;
    if (unit.FilterType != UnitFilters::Bomber || hex.groundUnitGO || hex.tile->MoneyProductionPerTurn <= 0)
        return;
    // Among bombers, only scouts that aren't missiles spare an empty hex that earns money.
    if (unit.IsMissile || !unit.IsRecon) AttackTile(bomber, hex);
}

Routine CR_Attack(Play& play) {
    if (play.isOver()) co_return;
    const AttackOrder order = CheckForAttack(play.ai.situation, play.unitGO());
    ComputerPlayer::TellAttack(play.unit, order.hex);
    if (!order.hex || play.isOver()) co_return;
    // The handle notices when the target disappears during the pause, which order.target does not.
    const Handle<UnitGO> target = order.target;
    co_await play.ai.CR_Focus(play.unitGO(), *order.hex);
    if (play.isOver()) co_return;
    if (target) {
        // Three cases: the target still stands and is attacked; there never was one, so the
        // building may be bombed; or the target has gone meanwhile, and nothing is fired at its
        // hex.
        AttackUnit(play.unitGO(), target);
    } else if (!order.target) {
        BombBuilding(play.unitGO(), *order.hex);
    }
    co_await play.ai.CR_Watch();
    while (target && target->isMoving) co_await NextFrame();                // the enemy falls back
    while (!play.isOver() && play.unitGO().isMoving) co_await NextFrame();  // the unit drives on
    // Held back until both units have stopped moving.
    PendingFire::FireAll();
}

Routine CR_Move(Play& play) {
    if (play.isOver()) co_return;
    TileGO* const hex = ChooseMove(play.ai.situation, play.unitGO(), play.ignoreOrder);
    ComputerPlayer::TellMove(play.unit, hex);
    if (hex && !play.isOver()) {
        co_await play.ai.CR_Focus(play.unitGO(), *hex);
        if (play.isOver()) co_return;
        // Kept under a name until the block ends, so that it lasts through the whole move.
        const auto quickly = play.ai.HurryUnseen(play.unitGO(), *hex);
        if (MoveUnitToTile(play.unitGO(), *hex)) {
            while (!play.isOver() && play.unitGO().isMoving) co_await NextFrame();
        }
    }
    co_await play.ai.CR_Watch();
}

bool CanDropHere(const Play& play) {
    const Unit& unit = play.unit;
    const TileGO* const hex = play.unitGO().tileGO;
    const TileTypes place = hex->tile->enumType;
    const bool isLandable = place != TileTypes::SEA && place != TileTypes::RIVER &&
                            (place != TileTypes::MOUNTAIN || unit.IsMountaineer);
    // The plane has to be over its own goal; a landable hex on the way there is not enough.
    return unit.IsDropable && !Turn::now().isBadWeather && !hex->groundUnitGO && isLandable &&
           play.unitGO().goal == hex;
}

// Asked after the last attack, to decide whether CR_PlayUnit moves the unit once more.
bool ShouldFallBack(const Unit& unit) {
    const bool fliesOn = Rules::now().planeMoveAfterAttack && unit.Type == UnitTypes::Plane;
    return unit.shouldMoveOutNow || unit.GetHPPercent(false) <= 0.5f || fliesOn;
}

void Settle(Play& play) {
    Unit& unit = play.unit;
    if (play.isFirstPass) {
        DoResupply(play.ai.situation, play.unitGO(), false);
    } else {
        if (unit.IsOnBoat && play.tile().enumType == TileTypes::HARBOUR) EmbarkDisembarkBoat(play.unitGO());
        // The first pass serves a unit by its needs, this one fills up any lack. A land unit with
        // 9 of 10 rounds gets nothing from DoResupply but is topped up here, if it has two action
        // points left.
        const bool isShort = unit.CurrAmmo < unit.MaxAmmo || unit.CurrAutonomy < unit.MaxAutonomy;
        if (unit.ActionPoints > 1 && isShort) {
            FindSupplies(play.unitGO());
            ResupplyAmmoAndFuel(unit);
        }
    }
    if (unit.IsSubmarine && !unit.IsSubmerged) DiveUndiveSubmarine(play.unitGO());
}

// The order matters: capture and bridge work come before resupply, resupply before the first
// attack, and the second attack after the move, from the new hex.
Routine CR_PlayUnit(Play& play) {
    if (play.isOver()) co_return;  // the unit was disbanded while others had their time
    Situation& situation = play.ai.situation;
    Unit& unit = play.unit;
    TakeUpPosition(play);
    GetReady(play);
    if (play.isOver()) co_return;  // an event of the town that the unit has taken has removed it
    // Has to be set before DoResupply, AttacksBeforeItMoves and ShouldFallBack, which all go by
    // it. A unit that must leave skips its repairs.
    unit.shouldMoveOutNow = ShouldLeaveTileForSomeoneElse(play.unitGO(), RunTimes::SECOND);
    DoResupply(situation, play.unitGO(), unit.shouldMoveOutNow || CanTakeOpenTown(play));
    // The unit may just have taken a town in GetReady, and the choice of attack and move below
    // works from the same situation.
    if (ComputersTurn::now().needToRefreshEnemyVPs) GatherEnemyVictoryPoints(situation);
    MarkPontoon(play);

    if (AttacksBeforeItMoves(unit)) co_await CR_Attack(play);
    if (!play.isArtillery() || !play.isFirstPass) {
        co_await CR_Move(play);
        // The unit breaks off before its attack and without settling, since the repeated play does
        // both. The repeat is created with mayStartOver false, so there is at most one.
        play.startsOver = play.mayStartOver && !play.isOver() && play.tile().enumType == TileTypes::HARBOUR;
        if (play.startsOver) co_return;
    }
    if (play.isOver()) co_return;
    RepairOrBlowupBridge(play.unitGO());
    if (CanDropHere(play)) {
        DropParatrooper(play.unitGO());
        co_await play.ai.CR_Watch();
    }
    co_await CR_Attack(play);
    if (!play.isOver() && ShouldFallBack(unit)) co_await CR_Move(play);
    if (!play.isOver()) Settle(play);
    co_await play.ai.CR_Watch();
}

bool CanAct(const Unit& unit, bool isFirstPass) {
    const bool isArmed = unit.Range > 0 && unit.MaxAmmo > 0;
    // Only the second pass skips a unit that has attacked and can't move any more. A gun that
    // never moves still acts if it has range and ammunition.
    const bool isSpent = !isFirstPass && unit.HasAttacked && unit.CurrMP == 0;
    return (unit.MaxMP > 0 || isArmed) && !isSpent;
}

// A unit that has gone has left the list, and the others have moved up.
size_t IndexAfter(const std::vector<std::shared_ptr<Unit>>& units, const std::shared_ptr<Unit>& unit,
                  size_t index) {
    // If a unit at index 5 has moved up to 4 because an earlier one left, 5 is next. If the unit
    // itself has left, its old index already holds the next one.
    const auto found = std::find(units.begin(), units.end(), unit);
    return found == units.end() ? index : size_t(found - units.begin()) + 1;
}

Routine CR_PlayOnce(AI& ai, bool isFirstPass) {
    Player& player = *ai.situation.player;
    const auto& units = player.ListOfUnits;
    const auto all = float(units.size());
    float played = 0;
    // The index isn't advanced in the loop's head, because units leave the list while it is being
    // walked.
    for (size_t index = 0; index < units.size() && ai.HasTurn() && !Session::now().isOver;) {
        const std::shared_ptr<Unit> unit = units[index];
        if (unit->CurrHP <= 0 || unit->IsDead || unit->OwnerName != player.Name) {
            // Removal moves the next unit to this index, so the loop continues without advancing.
            RemoveUnit(player, *unit);
            continue;
        }
        if (!unit->unitGO) unit->IsReserve = true;
        if (!unit->IsReserve) {
            if (index > 0) ai.UpdateLoadingBar(++played / all);
            if (CanAct(*unit, isFirstPass)) {
                co_await ai.CR_LetOthersBreathe();
                // The first unit in the list never starts over, and it doesn't move the loading
                // bar either.
                Play play{ai, unit, isFirstPass, index > 0};
                co_await CR_PlayUnit(play);
                if (play.startsOver) {
                    Play again{ai, unit, isFirstPass, false};
                    co_await CR_PlayUnit(again);
                }
            }
        }
        index = IndexAfter(units, unit, index);
    }
}

}  // namespace

Routine CR_PlayAllUnits(AI& ai) {
    // The second pass follows the same order, apart from units that have left; the targets are
    // cleared only after both passes.
    SortUnitsForPlay(ai.situation);
    co_await CR_PlayOnce(ai, true);
    co_await CR_PlayOnce(ai, false);
    ClearTargetedUnits();
}
