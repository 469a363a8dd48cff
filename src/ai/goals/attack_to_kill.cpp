/*
 * Scans what the unit could fire on and sends it against the most costly enemy that it can kill.
 * The scan sorts enemies into unitsWeCanKill and damagePerUnit; only the first is used here, the
 * second is left for AttackToDamage. Long-range guns shift, other units take a hex beside the
 * target or stay where they are.
 */
#include "ai/borrowed.h"
#include "ai/goals/attack_positions.h"
#include "ai/goals/steps.h"
#include "ai/ranking.h"
#include "ai/surroundings.h"
#include "battle/combat/damage_breakdown.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

// Damage equal to CurrHP is a kill: against 5 CurrHP, 5 goes to unitsWeCanKill and 4 to
// damagePerUnit.
void Classify(GoalSearch& search, UnitGO* target) {
    if (!target || target->unit->IsMine || !IsEnemy(target->unit.get())) return;
    // The same enemy turns up around many hexes of the reach; its damage is worked out once.
    if (search.unitsWeCanKill.contains(target) || search.damagePerUnit.contains(target)) return;
    const int32_t damage = GetPotentialDamage(search.unit, target).FinalDamage;
    (damage >= target->unit->CurrHP ? search.unitsWeCanKill : search.damagePerUnit).insert(target, damage);
}

// Finds the enemies that the unit could fire on from any hex in its reach.
void FindTargetsInReach(GoalSearch& search) {
    const int16_t ammo = search.unit.CurrAmmo;
    // A unit that has run out is rated as if it had one round: 0 of 4 becomes 1. With MaxAmmo 0 it
    // stays 0.
    const Borrowed oneRound(search.unit.CurrAmmo, ammo == 0 && search.unit.MaxAmmo >= 1 ? int16_t(1) : ammo);
    const bool firesAtPlanes = search.unit.FilterType == UnitFilters::AA;
    std::vector<Tile*> inRange;
    for (const TileGO* hex : search.reachable) {
        Utils::GetAllTilesInRadiusAround(*hex->tile, search.unit.Range, inRange);
        for (const Tile* tile : inRange) {
            if (tile->unreachable || !tile->isVisible()) continue;
            if (firesAtPlanes) Classify(search, tile->tileGO->airUnitGO);
            Classify(search, tile->tileGO->groundUnitGO);
        }
    }
}

}  // namespace

Goal AttackToKill(GoalSearch& search) {
    // Passing before the scan also leaves damagePerUnit without its finds, so AttackToDamage gets
    // no targets from here.
    if (search.unit.IsCommander || search.unit.IsSupplyDepot) return AskNext;
    FindTargetsInReach(search);
    std::vector targets(search.unitsWeCanKill.begin(), search.unitsWeCanKill.end());
    SortHighestFirst(targets, [](const auto& target) { return target.first->unit->Cost; });
    for (const auto& [target, damage] : targets) {
        if (search.isArtillery) return ShiftGuns(search, *target->tileGO);
        std::vector<Tile*> places = NeighboursByCover(search, *target->tileGO->tile);
        // Of equally good places the unit's own hex comes first.
        const auto home = std::find(places.begin(), places.end(), &search.tile);
        if (home != places.end()) {
            const auto first = std::find_if(places.begin(), home, [&](const Tile* place) {
                return place->DamageModificator == search.tile.DamageModificator;
            });
            // Moves the own hex to the front of its equals and keeps the order of the others: with
            // cover 3, 1, 1, 0 and the unit on the third, it becomes the second. If it leads them
            // already, nothing moves.
            std::rotate(first, home, home + 1);
        }
        for (const Tile* place : places) {
            // Tested before CanReach, because the reachable hexes leave out the unit's own.
            if (place == &search.tile) return StayHere;
            if (search.CanReach(*place->tileGO)) return GoTo(*place->tileGO);
        }
    }
    return AskNext;
}
