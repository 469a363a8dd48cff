/*
 * Looks once at the hexes within the plane's movement points and sorts what is there into the
 * lists for the fighter steps. LookUp deals with the plane on a hex, LookDown with the ground
 * unit, and both let NoteSafeDamage decide whether an enemy becomes a target. Friends are noted
 * for escort and rich towns for cover. No goal is chosen here, but InterceptAndEscort depends on
 * these lists and must come later.
 */
#include "ai/goals/airspace.h"
#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "battle/sight/vision.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

constexpr int16_t kIncomeWorthCover = 6;

bool IsEscorted(const Tile& tile) {
    // The tile must have a plane, as it is dereferenced unchecked; LookUp makes sure of that.
    // Alliance is measured against this plane's owner, not against the current player.
    const Unit& plane = *tile.AirUnit;
    return std::any_of(tile.neighbours.begin(), tile.neighbours.end(), [&plane](const Tile* near) {
        const Unit* const other = near->AirUnit.get();
        return other && other->FilterType == UnitFilters::Fighter && !other->IsRecon &&
               AreOwnersAllied(plane, *other);
    });
}

void NoteFriendInTheAir(GoalSearch& search, const Unit& plane, TileGO& hex) {
    // Planes that aren't enemies arrive here, neutral ones included, so friendship still has to be
    // checked.
    if (plane.MaxMP == 0 || !IsFriend(&plane)) return;
    if (plane.FilterType == UnitFilters::Fighter) {
        // Adds 1 for a fighter that can still attack and 0 for one that has done so.
        search.alliedFighters += !plane.HasAttacked;
    } else {
        (plane.IsParatrooper ? search.paratroopersToEscort : search.friendlyBombers).push_back(&hex);
    }
}

void LookUp(GoalSearch& search, TileGO& hex) {
    UnitGO* const above = hex.airUnitGO;
    if (!above) return;
    const Unit& plane = *above->unit;
    if (!IsEnemy(&plane)) return NoteFriendInTheAir(search, plane, hex);
    // Counted before the damage is known, so bombers that make no target are included.
    search.enemyBombers += plane.FilterType == UnitFilters::Bomber;
    const std::optional<int32_t> damage = NoteSafeDamage(search, *above, *hex.tile);
    if (!damage) return;
    if (plane.FilterType == UnitFilters::Fighter) {
        search.fighterDamage.insert(&hex, *damage);
        return;
    }
    search.bomberDamage.insert(&hex, *damage);
    // A bomber without escort is in both lists, so Intercept can try it first and still meet it
    // among all bombers.
    if (!IsEscorted(*hex.tile)) search.unescortedBomberDamage.insert(&hex, *damage);
}

void LookDown(GoalSearch& search, TileGO& hex) {
    UnitGO* const below = hex.groundUnitGO;
    if (!below) return;
    const Unit& unit = *below->unit;
    if (!IsEnemy(&unit)) {
        if ((unit.IsCarrier || unit.IsConvoy) && IsFriend(&unit)) search.friendliesToEscort.push_back(&hex);
    } else if (!unit.IsMine) {
        // Enemy units with IsMine set never get here and so are no targets.
        const std::optional<int32_t> damage = NoteSafeDamage(search, *below, *hex.tile);
        if (damage) search.groundDamage.insert(&hex, *damage);
    }
}

bool IsWorthCover(const Tile& tile) {
    // An income of 6 is enough, 5 isn't, and a town at low production gets no cover however rich
    // it is.
    return tile.enumType != TileTypes::SEA && tile.IsVictoryPoint &&
           tile.MoneyProductionPerTurn >= kIncomeWorthCover && tile.NumberOfTurnsAtLowProd == 0 &&
           tile.ownerPlayer && tile.ownerPlayer->isAlliedWithCurrentPlayer;
}

}  // namespace

Goal SurveyTheAir(GoalSearch& search) {
    for (const Tile* tile : Utils::GetAllTilesInRadiusAround(search.tile, search.unit.CurrMP)) {
        if (tile->unreachable || IsNeutralLand(*tile)) continue;
        TileGO& hex = *tile->tileGO;
        // Radar contacts are noted before the test for visibility, because their hex may be out of
        // sight; all that follows needs sight of the hex.
        if (IsEnemy(tile->AirUnit.get()) && Contacts::now().radarDetections.contains(&hex))
            search.radarSignals.push_back(&hex);
        if (!tile->isVisible()) continue;
        if (IsWorthCover(*tile)) search.buildingsToProtect.insert(&hex, tile->MoneyProductionPerTurn);
        LookUp(search, hex);
        LookDown(search, hex);
    }
    return AskNext;
}
