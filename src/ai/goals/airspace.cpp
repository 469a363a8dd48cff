/*
 * Answers what a plane has to know about the air around a hex: where it can attack from, what the
 * attack would do and where to rest afterwards. The searches return the first fitting hex or null,
 * and the damage checks return nothing when the attack is too risky.
 */
#include "ai/goals/airspace.h"

#include "ai/goals/goal.h"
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

bool IsFree(const Tile& tile) {
    return !tile.tileGO->airUnitGO && !IsNeutralLand(tile);
}

bool IsInGoodShape(const Unit* unit, Symbol family) {
    // Good shape means more than half the health, rounded down: of 15 points the half is 7, so 8
    // passes and 7 does not. IsEnemy has to come first, as the hex may be empty.
    return IsEnemy(unit) && unit->FilterType == family && unit->CurrHP > unit->MaxHP / 2;
}

}  // namespace

TileGO* FindFreeAirBeside(const Tile& tile) {
    for (const Tile* near : tile.neighbours) {
        if (IsFree(*near)) return near->tileGO;
    }
    return nullptr;
}

TileGO* FindFreeAirBesideTownsLast(const Tile& tile) {
    // Goes round the neighbours twice, so a town is taken only when no other hex is free.
    for (const bool isTown : {false, true}) {
        for (const Tile* near : tile.neighbours) {
            if (near->IsVictoryPoint == isTown && IsFree(*near)) return near->tileGO;
        }
    }
    return nullptr;
}

std::optional<int32_t> GetSafeDamage(const GoalSearch& search, const UnitGO& enemy, const Tile& tile) {
    const int32_t damage = GetPotentialDamage(search.unit, &enemy).FinalDamage;
    const bool isSafe = CanPlaneAttackSafely(search.situation, search.unitGO, tile, damage);
    return isSafe ? std::optional(damage) : std::nullopt;
}

std::optional<int32_t> NoteSafeDamage(GoalSearch& search, UnitGO& enemy, const Tile& tile) {
    const std::optional<int32_t> damage = GetSafeDamage(search, enemy, tile);
    // Kills are stored with the cost of the enemy, so that the dearest can be picked first.
    if (damage && *damage >= enemy.unit->CurrHP) search.unitsWeCanKill.insert(&enemy, enemy.unit->Cost);
    return damage;
}

bool IsDangerousToRestAt(const GoalSearch& search, const Tile& tile) {
    const auto isDangerous = [&search](const Tile& near) {
        // Only what is seen counts. An anti-air gun under the plane's present hex is left out, but
        // a fighter there is not.
        return near.isVisible() &&
               (IsInGoodShape(near.AirUnit.get(), UnitFilters::Fighter) ||
                (&near != &search.tile && IsInGoodShape(near.GroundUnit.get(), UnitFilters::AA)));
    };
    return isDangerous(tile) || std::any_of(tile.neighbours.begin(), tile.neighbours.end(),
                                            [&](const Tile* near) { return isDangerous(*near); });
}

std::vector<TileGO*> FindRestingPlaces(const GoalSearch& search) {
    // After its move a plane can shift by one hex only; before it, by its remaining movement
    // points.
    const int32_t radius = search.unit.HasMoved ? 1 : search.unit.CurrMP;
    std::vector<TileGO*> places;
    for (const Tile* tile : Utils::GetAllTilesInRadiusAround(search.tile, radius)) {
        // The plane's own hex is not taken, so it may stay where it is.
        const bool isTaken = tile->tileGO->airUnitGO && tile != &search.tile;
        if (!isTaken && !tile->unreachable && !IsNeutralLand(*tile)) places.push_back(tile->tileGO);
    }
    if (!search.unit.HasMoved)
        SortHighestFirst(places, [&](const TileGO* place) { return GetDistance(*place, search.hex); });
    return places;
}

TileGO* FindAnyRestingPlace(const GoalSearch& search) {
    // A last resort that, unlike FindRestingPlaces, looks at neither movement points nor
    // unreachable hexes.
    for (const Tile* tile : Utils::GetAllTilesInRadiusAround(search.tile, 3)) {
        if (IsFree(*tile)) return tile->tileGO;
    }
    return nullptr;
}
