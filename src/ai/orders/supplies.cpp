/*
 * Serves a unit on its hex and handles the bridge beneath it. DoResupply first settles what the
 * unit lacks, then has the supply route worked out, and only then spends action points and money
 * on ammunition, fuel and repairs, in that order. Ships and planes other than paratroopers ask for
 * service at the smallest lack, land units at a threshold.
 */
#include "ai/orders/supplies.h"

#include "ai/situation.h"
#include "ai/surroundings.h"
#include "base/random.h"
#include "battle/supply/service.h"
#include "battle/supply/supply_routes.h"
#include "battle/turn/computers_turn.h"
#include "battle/unit_orders.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

namespace {

// Ships and planes are served at bases only, so they take all that they can get.
bool IsServedAtBases(const Unit& unit) {
    return unit.Type == UnitTypes::Boat || (unit.Type == UnitTypes::Plane && !unit.IsParatrooper);
}

bool NeedsFuel(const Unit& unit) {
    // With a maximum of 40, a land unit asks at 10 or less, while a ship or plane asks at 39.
    return IsServedAtBases(unit) ? unit.CurrAutonomy < unit.MaxAutonomy
                                 : unit.CurrAutonomy <= unit.MaxAutonomy / 4;
}

bool NeedsAmmo(const Unit& unit) {
    return IsServedAtBases(unit) ? unit.CurrAmmo < unit.MaxAmmo : unit.CurrAmmo <= unit.MaxAmmo / 2;
}

// The rules run from certain to doubtful, and the first that fits decides, so the dice are thrown
// only for a unit that no earlier rule has settled.
bool NeedsRepair(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    if (unit.CurrHP >= unit.MaxHP) return false;
    if (unit.Type == UnitTypes::Boat) return true;
    const float health = unit.GetHPPercent(false);
    if (health <= 0.5f) return true;
    const bool isOnLand = !IsServedAtBases(unit);
    if (isOnLand && health < 0.9f && unitGO.tileGO->tile->IsVictoryPoint) return true;
    if (!(isOnLand && unit.IsCommander) && !CanDealDamage(unitGO)) return true;
    // The lower the health, the more rolls reach it: with 7 of 10 left, a roll of 7 or more sends
    // the unit to repair.
    return health < 0.8f && Random::rules().range(0, unit.MaxHP + 1) >= unit.CurrHP;
}

}  // namespace

void FindSupplies(UnitGO& unitGO) {
    if (CalculateSupplyRoute(unitGO)) ComputersTurn::now().supplyDepotNeeded = true;
}

void DoResupply(const Situation& situation, UnitGO& unitGO, bool ignoreHP) {
    Unit& unit = *unitGO.unit;
    if (situation.player->MoneyAmount <= 0 || unit.IsDead || unit.CurrHP <= 0 || unit.ActionPoints < 2)
        return;
    const bool needsFuel = NeedsFuel(unit);
    const bool needsAmmo = NeedsAmmo(unit);
    const bool needsRepair = !ignoreHP && NeedsRepair(unitGO);
    if (!needsFuel && !needsAmmo && !needsRepair) return;
    // The route has to be worked out before SupplyPercentage is read, so that the test below
    // judges the unit's present place.
    FindSupplies(unitGO);
    if (unit.SupplyPercentage <= 0) return;
    if (needsAmmo) ResupplyAmmo(unit);
    if (needsFuel) ResupplyFuel(unit);
    if (needsRepair) Heal(unit);
}

void RepairOrBlowupBridge(UnitGO& unitGO) {
    Unit& unit = *unitGO.unit;
    const Tile& tile = *unitGO.tileGO->tile;
    if (!tile.Bridge || unit.IsDead || unit.HasAttacked || unit.ActionPoints == 0) return;
    // Land without an owner counts as foreign, but land of a nation that is at peace with the
    // current player does not.
    const bool isForeign = !tile.terrainOwner || tile.terrainOwner->isAtWarWithCurrentPlayer;
    const bool repairs = unit.IsEngineers && tile.IsBridgeDestroyed;
    const bool blowsUp = unit.IsPartisans && !tile.IsBridgeDestroyed && isForeign;
    if (!repairs && !blowsUp) return;
    // The work counts as the unit's attack. CR_PlayUnit calls this function before and after the
    // move, and the flag keeps the second call from undoing or repeating the first.
    unit.HasAttacked = true;
    BlowUpRepairBridge(unitGO);
}
