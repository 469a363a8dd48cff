/*
 * Decides when a unit gives up its defensive stance and where an outnumbered one should take it.
 * ShouldUnitLeaveDefensiveMode looks for hostile ground nearby. ShouldTakeDefensivePosition first
 * compares the forces in sight, then finds the middle of the enemies and rates each hex in reach
 * together with the unit's own. The places are sorted by terrain, then by nearness to that middle,
 * and Choose takes the first with suitable odds.
 */
#include "ai/goals/defence.h"

#include "ai/goals/goal.h"
#include "ai/ranking.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/hex_layout.h"
#include "core/world/tile.h"

#include <cmath>

namespace {

// The radius in hexes of both looks around: for hostile ground and for the balance of forces.
constexpr int32_t kHorizon = 3;

// The middle of the enemies around; not a number when there are none.
struct Centre {
    float x = 0;
    float y = 0;
};

struct RetreatTile {
    const Tile* tile;
    int32_t alliesAround = 0;
    int32_t enemiesAround = 0;
    float distanceToAverageEnemiesPosition = 0;

    int32_t terrainModifier() const { return tile->DamageModificator; }
};

bool IsArmed(const Unit& unit) {
    return unit.SoftDamage > 0 || unit.HardDamage > 0 || unit.AirDamage > 0;
}
bool CountsOnGround(const Unit* unit) {
    // An unarmed unit still counts if it can move; one that can do neither is left out.
    return unit && !unit->IsMine && (unit->MaxMP != 0 || IsArmed(*unit));
}

bool IsOutnumbered(const std::vector<Tile*>& around) {
    int32_t friends = 0, enemies = 0;
    for (const Tile* tile : around) {
        if (!tile->isVisible()) continue;
        const Unit *const below = tile->GroundUnit.get(), *const above = tile->AirUnit.get();
        if (below && !below->IsMine && !below->IsCommander && IsArmed(*below)) {
            friends += IsFriend(below);
            // Enemies on a victory point are left out, while friends there count.
            enemies += IsEnemy(below) && !tile->IsVictoryPoint;
        }
        if (above && !above->IsMissile && !above->IsCommander && IsArmed(*above)) {
            friends += IsFriend(above);
            enemies += IsEnemy(above);
        }
    }
    // Equal numbers are not enough: 2 friends against 2 enemies is false, against 3 it is true.
    return friends < enemies;
}

Centre FindEnemyCentre(const std::vector<Tile*>& around) {
    Centre sum;
    float enemies = 0;
    for (const Tile* tile : around) {
        const Unit* const unit = tile->isVisible() ? tile->GroundUnit.get() : nullptr;
        if (!IsEnemy(unit) || !CountsOnGround(unit) || unit->IsCommander ||
            unit->FilterType == UnitFilters::Boat) {
            continue;
        }
        const QPointF place = HexLayout::Centre(tile->PosX, tile->PosY);
        sum.x += float(place.x());
        sum.y += float(place.y());
        ++enemies;
    }
    // If only planes or boats outnumber the unit, no enemy counts here and 0 / 0 gives NaN. All
    // distances are then NaN too, none is lower than another, and only the terrain orders the
    // places.
    return {sum.x / enemies, sum.y / enemies};
}

RetreatTile Rate(const GoalSearch& search, const TileGO& hex, Centre enemies) {
    RetreatTile rated{hex.tile};
    const auto count = [&](const Tile& tile) {
        const Unit* const unit = tile.GroundUnit.get();
        if (!CountsOnGround(unit) || unit->FilterType == UnitFilters::Boat) return;
        // The moving unit is left out, because HasOdds adds it itself; otherwise it would count
        // twice around its present hex. Commanders are no help as allies but do count as enemies.
        rated.alliesAround += IsFriend(unit) && !unit->IsCommander && unit != &search.unit;
        rated.enemiesAround += IsEnemy(unit);
    };
    count(*hex.tile);
    for (const Tile* tile : hex.tile->neighbours) count(*tile);
    const QPointF place = HexLayout::Centre(hex.tile->PosX, hex.tile->PosY);
    const float x = float(place.x()) - enemies.x, y = float(place.y()) - enemies.y;
    rated.distanceToAverageEnemiesPosition = std::sqrt(x * x + y * y);
    return rated;
}

// A place without cover is worse than the unit's own with some, unless friends already fight there and no
// enemy is here.
bool IsWorseThanHere(const GoalSearch& search, const RetreatTile& candidate, const RetreatTile& here) {
    // Tanks are exempt, since open ground ranks first for them.
    if (search.isTank || candidate.terrainModifier() != 0 || search.tile.DamageModificator < 1) return false;
    const bool isContested = candidate.alliesAround > 0 && candidate.enemiesAround > 0;
    return !(here.enemiesAround == 0 && isContested);
}

// The odds at the place with the unit there: even, two against one, or even without the unit.
bool HasOdds(const RetreatTile& place, int search) {
    const int32_t allies = place.alliesAround, enemies = place.enemiesAround;
    // The tests want exact numbers: 2 allies and the unit fit 3 enemies, not 2 or 4. A place with
    // 3 allies and 1 enemy meets none of the three.
    if (search == 0) return allies + 1 == enemies;
    return search == 1 ? 2 * allies + 1 == enemies : enemies >= 1 && enemies == allies;
}

const RetreatTile& Choose(const GoalSearch& search, const std::vector<RetreatTile>& places,
                          const RetreatTile& here) {
    // The odds are the outer loop, so a place with the next odds is taken only when no place at
    // all has the ones before, however good its terrain.
    for (const int odds : {0, 1, 2}) {
        for (const RetreatTile& place : places) {
            if (HasOdds(place, odds) && !IsWorseThanHere(search, place, here)) return place;
        }
    }
    // Without fitting odds the best terrain wins, and IsWorseThanHere has no say. The list is
    // never empty, as the caller adds the unit's own hex.
    return places.front();
}

}  // namespace

bool ShouldUnitLeaveDefensiveMode(const UnitGO& unitGO) {
    Tile& tile = *unitGO.tileGO->tile;
    // True also for a unit that isn't in the stance, so CoverFromPlanes can ask this for each gun.
    if (!unitGO.unit->IsDefensive || tile.enumType == TileTypes::HARBOUR) return true;
    if (tile.IsVictoryPoint && tile.ownerPlayer && !tile.ownerPlayer->IsComputer) return true;
    const std::vector<Tile*> around = Utils::GetAllTilesInRadiusAround(tile, kHorizon);
    return std::any_of(around.begin(), around.end(), [](const Tile* near) {
        return near->terrainOwner && near->terrainOwner->isAtWarWithCurrentPlayer;
    });
}

bool ShouldTakeDefensivePosition(const GoalSearch& search, TileGO*& hex) {
    const Unit& unit = search.unit;
    const bool isGun = unit.Type == UnitTypes::Artillery && unit.FilterType == UnitFilters::Artillery;
    // Cleared before the first return, so the caller never reads an old hex.
    hex = nullptr;
    if (search.situation.areWeWinning || unit.Type == UnitTypes::Boat || unit.Type == UnitTypes::Plane ||
        isGun || search.reachable.empty()) {
        return false;
    }
    const std::vector<Tile*> around = Utils::GetAllTilesInRadiusAround(search.tile, kHorizon);
    if (!IsOutnumbered(around)) return false;
    const Centre enemies = FindEnemyCentre(around);
    std::vector<RetreatTile> places;
    for (const TileGO* candidate : search.reachable) places.push_back(Rate(search, *candidate, enemies));
    // A copy, not a reference: the sorts below move the elements, and a reference would then show
    // another place. The own hex is added here because the reachable ones leave it out.
    const RetreatTile here = places.emplace_back(Rate(search, search.hex, enemies));
    SortLowestFirst(places, [](const RetreatTile& place) { return place.distanceToAverageEnemiesPosition; });
    const int32_t sign = search.isTank ? 1 : -1;
    // The second sort must keep the order of equals, so that among places with the same terrain
    // the one nearest to the enemies stays first. The sign turns the order round: for infantry,
    // terrain 3 becomes -3 and comes before 0; for tanks 0 comes first.
    SortLowestFirst(places, [sign](const RetreatTile& place) { return sign * place.terrainModifier(); });
    const Tile* const chosen = Choose(search, places, here).tile;
    if (chosen != &search.tile) hex = chosen->tileGO;
    return true;
}
