/*
 * Chooses where paratroopers jump. An empty enemy town in reach is taken at once. On the way
 * through the reachable hexes the step also notes the taken towns and rates the enemies it passes.
 * After that it tries a hex beside an enemy, kills before mere damage, and last a hex beside a
 * taken town, which is not for defensive units.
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
#include "core/world/tile.h"

namespace {

bool IsLandable(const GoalSearch& search, const Tile& tile) {
    return tile.enumType != TileTypes::SEA && tile.enumType != TileTypes::RIVER &&
           (tile.enumType != TileTypes::MOUNTAIN || search.unit.IsMountaineer);
}
bool IsEmpty(const Tile& tile) {
    // A plane overhead takes up a hex as much as a ground unit does.
    return !tile.tileGO->groundUnitGO && !tile.tileGO->airUnitGO;
}

void Classify(GoalSearch& search, const Tile& tile) {
    UnitGO* const enemy = tile.isVisible() ? tile.tileGO->groundUnitGO : nullptr;
    if (!enemy || enemy->unit->IsMine || !IsEnemy(enemy->unit.get())) return;
    if (search.unitsWeCanKill.contains(enemy) || search.damagePerUnit.contains(enemy)) return;
    // An enemy is noted only if a seen, free hex beside it can be landed on. That hex may still be
    // out of reach, which FindDropHex tests later.
    const bool hasRoom = std::any_of(tile.neighbours.begin(), tile.neighbours.end(), [&](const Tile* near) {
        return near->isVisible() && IsEmpty(*near) && IsLandable(search, *near);
    });
    if (!hasRoom) return;
    // The damage is worked out with IsDropable off, as the unit will fight from the ground.
    const Borrowed asIfLanded(search.unit.IsDropable, false);
    const int32_t damage = GetPotentialDamage(search.unit, enemy).FinalDamage;
    (damage >= enemy->unit->CurrHP ? search.unitsWeCanKill : search.damagePerUnit).insert(enemy, damage);
}

TileGO* FindDropHex(const GoalSearch& search, const UnitGO& enemy) {
    for (const Tile* tile : NeighboursByCover(search, *enemy.tileGO->tile)) {
        // Null is a normal answer even for a noted enemy: its free hexes may be out of reach or
        // tried already. The caller then goes on to the next enemy.
        if (search.CanReach(*tile->tileGO) && !tile->unreachable && tile->isVisible() && IsEmpty(*tile) &&
            IsLandable(search, *tile)) {
            return tile->tileGO;
        }
    }
    return nullptr;
}

TileGO* FindDropHexBesideEnemy(const GoalSearch& search) {
    std::vector kills(search.unitsWeCanKill.begin(), search.unitsWeCanKill.end());
    // Kills go by the enemy's cost; the damage only decides among those that survive.
    SortHighestFirst(kills, [](const auto& kill) { return kill.first->unit->Cost; });
    for (const auto& [enemy, damage] : kills) {
        if (TileGO* const hex = FindDropHex(search, *enemy)) return hex;
    }
    for (const auto& [enemy, damage] : HighestFirst(search.damagePerUnit)) {
        // The list falls, so nothing after a 0 does any damage either.
        if (damage == 0) break;
        if (TileGO* const hex = FindDropHex(search, *enemy)) return hex;
    }
    return nullptr;
}

// Beside the nearest town, there an unseen hex first. A hex counts for the first of its towns.
TileGO* FindDropHexBesideTown(const GoalSearch& search, const std::vector<const Tile*>& takenTowns) {
    OrderedMap<const Tile*, float> places;
    for (const Tile* town : takenTowns) {
        for (const Tile* tile : town->neighbours) {
            // The distance is the town's, not the hex's, so all hexes noted for one town are equal
            // in it and sight decides among them.
            if (!tile->unreachable && IsEmpty(*tile) && IsLandable(search, *tile))
                places.insert(tile, GetDistance(*town->tileGO, search.hex));
        }
    }
    if (places.empty()) return nullptr;
    std::vector ranked(places.begin(), places.end());
    SortLowestFirst(ranked, [](const auto& place) { return place.first->isVisible(); });
    // Distance is sorted last and so weighs most; the sort must keep equals in order, or the
    // unseen hexes lose their lead.
    SortLowestFirst(ranked, [](const auto& place) { return place.second; });
    return ranked.front().first->tileGO;
}

}  // namespace

Goal DropParatroopers(GoalSearch& search) {
    std::vector<const Tile*> takenTowns;
    for (TileGO* hex : search.reachable) {
        // Enemies are therefore looked for only beside hexes where the unit could land.
        if (!IsLandable(search, *hex->tile)) continue;
        if (search.IsEnemyVP(*hex)) {
            // Ends the loop, so an empty town beats any enemy, even one noted before.
            if (IsEmpty(*hex->tile)) return GoTo(*hex);
            takenTowns.push_back(hex->tile);
            continue;
        }
        for (const Tile* tile : hex->tile->neighbours) Classify(search, *tile);
    }
    if (TileGO* const hex = FindDropHexBesideEnemy(search)) return GoTo(*hex);
    if (search.unit.IsDefensive) return StayHere;
    TileGO* const hex = FindDropHexBesideTown(search, takenTowns);
    return hex ? GoTo(*hex) : AskNext;
}
