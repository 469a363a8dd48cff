/*
 * Chooses the hex that a plane attacks. What lies in reach comes first, read from the maps that
 * the search has gathered: kills, then buildings, carriers and other ground targets. If there is
 * none, a plane that isn't defensive looks at the enemy towns and the hexes beside them, which may
 * be further than this turn's reach. Without a target there either, the next step is asked.
 */
#include "ai/goals/airspace.h"
#include "ai/goals/steps.h"
#include "ai/ranking.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

TileGO* FindTargetInReach(const GoalSearch& search) {
    const auto kills = HighestFirst(search.unitsWeCanKill);
    if (!kills.empty()) return kills.front().first->tileGO;
    for (const auto& [hex, income] : HighestFirst(search.buildingDamage)) {
        // A plane over the building rules it out only when it is in sight; over an unseen hex it
        // is ignored.
        if (income > 0 && !(hex->tile->isVisible() && hex->airUnitGO) && search.IsEnemyVP(*hex)) return hex;
    }
    for (const auto& [hex, damage] : HighestFirst(search.carrierDamage)) {
        if (damage >= 1 && !hex->airUnitGO) return hex;
    }
    for (const auto& [hex, damage] : search.groundDamage) {
        if (damage >= 1 && !hex->airUnitGO) return hex;
    }
    return nullptr;
}

// Only the Bomber filter goes for buildings, and only for those that still yield at least 1 and
// have no turns of low production left. A town without an owner is no target.
bool IsBuildingToBomb(const GoalSearch& search, const Tile& tile) {
    return tile.IsVictoryPoint && tile.enumType != TileTypes::SEA &&
           search.unit.FilterType == UnitFilters::Bomber && tile.MoneyProductionPerTurn >= 1 &&
           tile.NumberOfTurnsAtLowProd == 0 && tile.ownerPlayer && tile.ownerPlayer->isAtWarWithCurrentPlayer;
}

bool IsUnitToBomb(const GoalSearch& search, const Tile& tile) {
    const UnitGO* const below = tile.tileGO->groundUnitGO;
    return tile.isVisible() && !tile.tileGO->airUnitGO && below && IsEnemy(below->unit.get()) &&
           GetSafeDamage(search, *below, tile);
}

// Targets in sight come before those that are only known.
TileGO* FindTargetNearTowns(const GoalSearch& search) {
    // The first pass takes seen hexes only, so a seen target at a far town beats an unseen one at
    // the nearest. In the second pass an unseen hex can only match as a building, since
    // IsUnitToBomb needs sight. A seen hex with a plane over it is skipped in both.
    for (const bool mayBeHidden : {false, true}) {
        for (const TileGO& town : search.enemyVPsByDistance) {
            for (const Tile* tile : Utils::GetAllTilesInRadiusAround(*town.tile, 1)) {
                if (tile->isVisible() ? tile->tileGO->airUnitGO != nullptr : !mayBeHidden) continue;
                if (IsBuildingToBomb(search, *tile) || IsUnitToBomb(search, *tile)) return tile->tileGO;
            }
        }
    }
    return nullptr;
}

}  // namespace

Goal Bomb(GoalSearch& search) {
    if (search.unit.IsSupplyShip) return StayHere;  // a supply plane has no bombs
    if (TileGO* const hex = FindTargetInReach(search)) return GoTo(*hex);
    // A defensive plane takes targets in reach but doesn't set out for distant towns.
    if (search.unit.IsDefensive) return StayHere;
    TileGO* const hex = FindTargetNearTowns(search);
    return hex ? GoTo(*hex) : AskNext;
}
