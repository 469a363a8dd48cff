/*
 * Answers which steps a unit could ever take, from its kind and the lasting state of the ground.
 * The constructor fixes the unit's traits once, and CanEverEnter combines them with the narrower
 * questions about walking, putting to sea and landing. The way search uses these answers both for
 * single steps and for testing whole areas, so a rule changed here changes both.
 */
#include "ai/orders/traveller.h"

#include "ai/situation.h"
#include "ai/surroundings.h"
#include "battle/moves/mover.h"
#include "board/unit_go.h"
#include "core/units/unit_words.h"

// Members are initialised in the order of their declaration in the header, and some are built from
// earlier ones: isArmoured needs isFastOnRoads, canGoBySea needs isAfloat, isPlane and canLand.
// Keep that order. The unit is held by reference and must outlive the traveller.
Traveller::Traveller(const Situation& situation, const UnitGO& unitGO)
    : unit(*unitGO.unit),
      isPlane(unit.Type == UnitTypes::Plane),
      isAfloat(unit.Type == UnitTypes::Boat),
      isShip(unit.FilterType == UnitFilters::Boat),
      isRailBound(unit.IsArmouredTrain || unit.IsTrain),
      isFastOnRoads(unit.Type == UnitTypes::Tank || unit.IsMechanized),
      isArmoured(isFastOnRoads || unit.IsMotorized),
      canMoveOnRivers(unit.CanMoveOnRivers()),
      onFoot(unit, Passage::For::Plan),
      ashore(unit, Passage::For::Stand),
      canLand(situation.canPerformLandings),
      canGoBySea(isAfloat || (!isPlane && canLand)) {}

bool IsOpenSea(const Tile& tile) {
    return tile.enumType == TileTypes::SEA && !tile.isFrozen;
}

bool HasAlliedPontoon(const Tile& tile) {
    return Passage::IsGap(tile) && tile.GroundUnit && tile.GroundUnit->IsPontoonBridge &&
           IsFriend(tile.GroundUnit.get());
}

// Ground where one step costs more than a whole turn's march can never be entered.
bool Traveller::IsTooRough(const Tile& tile) const {
    return !Passage::IsGap(tile) && GetTerrainCost(unit, tile) > unit.MaxMP;  // gaps have costs of their own
}

bool Traveller::CanPutToSea(const Tile& from) const {
    // Troops can't embark from an open coast: they need to be at sea already, in a harbour on
    // their own side's land, or on a river that they can travel.
    return canGoBySea &&
           (from.enumType == TileTypes::SEA || (from.enumType == TileTypes::HARBOUR && IsOwnLand(from)) ||
            (from.enumType == TileTypes::RIVER && canMoveOnRivers));
}

// While no shore may be landed on, troops leave their ship on their own side's land only.
bool Traveller::CanGoAshore(const Tile& to) const {
    return (canLand || IsOwnLand(to)) && ashore.IsOpen(to);
}

bool Traveller::CanWalkOnto(const Tile& tile) const {
    if (IsNeutralLand(tile)) return false;
    return isPlane || (onFoot.IsOpen(tile) && !IsTooRough(tile)) || HasAlliedPontoon(tile);
}

bool Traveller::CanEverEnter(const Tile& from, const Tile& to) const {
    if (IsNeutralLand(to)) return false;
    if (isShip) return CanSail(unit, to);
    if (isAfloat && IsOpenSea(from)) return to.enumType == TileTypes::SEA || CanGoAshore(to);
    if (CanWalkOnto(to)) return true;
    if (to.enumType == TileTypes::SEA) return CanPutToSea(from);
    // What is left here is a carried unit that isn't on open sea, in a harbour for example. It may
    // step onto ground where it can stand even while landings are ruled out, because CanGoAshore
    // isn't asked.
    return isAfloat && ashore.IsOpen(to);
}
