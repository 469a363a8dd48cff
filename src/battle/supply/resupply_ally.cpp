/*
 * Lets a unit hand ammunition and fuel to another on the same or a neighbouring hex, at the price
 * of its attack and an action point. ResupplyAlly checks the state of both, then calls Give once
 * for each kind of supplies.
 */
#include "battle/supply/resupply_ally.h"

#include "battle/combat/battle_motion.h"
#include "battle/combat/targets.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/units/unit.h"
#include "core/world/tile.h"
#include "ports/sounds.h"

int32_t GetResupplyAmount(int32_t current, int32_t max) {
    // 30% of the maximum, rounded up, but not more than is missing. With a maximum of 10, a unit
    // at 4 gets 3 and one at 8 gets 2.
    return max - current < 1 ? 0 : std::min((max * 30 + 99) / 100, max - current);
}

namespace {

// Gives the receiver one kind of supplies. This costs the supplier one of its own, but never its last.
template <typename Amount>
void Give(Amount& own, Amount& other, Amount most, const char* sound, UnitGO& receiver,
          void (*show)(UnitGO&, const QString&)) {
    if (other >= most || own <= 0) return;
    const int32_t amount = GetResupplyAmount(other, most);
    // A supplier with 1 left still gives the full amount and keeps that 1.
    if (own > 1) --own;
    other = Amount(other + amount);
    Sounds::PlayUISound(sound);
    show(receiver, "+" + QString::number(amount));
}

}  // namespace

void ResupplyAlly(UnitGO& supplier, UnitGO& supplyTargetUnitGO) {
    Unit &from = *supplier.unit, &to = *supplyTargetUnitGO.unit;
    const Tile &here = *supplier.tileGO->tile, &there = *supplyTargetUnitGO.tileGO->tile;
    const auto& around = here.neighbours;
    // The same hex counts too, as a unit in the air and one on the ground can share it.
    const bool isBeside = &here == &there || std::find(around.begin(), around.end(), &there) != around.end();
    const bool isBusy = supplier.isMoving || supplyTargetUnitGO.isMoving;
    if (from.HasAttacked || from.ActionPoints == 0 || to.IsSubmerged || !isBeside || isBusy) return;
    Give(from.CurrAmmo, to.CurrAmmo, to.MaxAmmo, "Supply ammo", supplyTargetUnitGO, DisplayAmmoLoss);
    Give(from.CurrAutonomy, to.CurrAutonomy, to.MaxAutonomy, "Supply fuel", supplyTargetUnitGO,
         DisplayFuelLoss);
    supplier.canUndo = false;
    from.HasAttacked = true;
    from.AddRemoveActionPoints(-1);
    supplier.UpdateCounter();
    supplyTargetUnitGO.UpdateCounter();
    ClearTargetedUnits();
    // The peers are told last, when both units have their final values.
    Peers::TellOfUnit(from);
    Peers::TellOfUnit(to);
}
