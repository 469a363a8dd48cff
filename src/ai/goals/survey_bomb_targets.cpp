/*
 * Lists what a plane could bomb within its movement points and leaves the choice to later steps.
 * Each hex that is reachable and not neutral land is looked at twice, once for its building and
 * once for the ground unit on it. Targets enter a list only if the attack is judged safe.
 */
#include "ai/goals/airspace.h"
#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

void NoteBuilding(GoalSearch& search, TileGO& hex) {
    const Tile& tile = *hex.tile;
    const bool isBomber = search.unit.FilterType == UnitFilters::Bomber && !search.unit.IsRecon;
    const bool isWorthIt = tile.enumType != TileTypes::SEA && tile.Capturable &&
                           tile.MoneyProductionPerTurn >= 1 && tile.NumberOfTurnsAtLowProd == 0;
    // A plane on a hex out of sight isn't taken into account, so the building counts as free.
    const bool isFree = !tile.isVisible() || !hex.airUnitGO;
    if (isBomber && isWorthIt && isFree && tile.ownerPlayer && tile.ownerPlayer->isAtWarWithCurrentPlayer &&
        CanPlaneAttackSafely(search.situation, search.unitGO, tile, tile.MoneyProductionPerTurn)) {
        // For buildings the income takes the place that damage has for units.
        search.buildingDamage.insert(&hex, tile.MoneyProductionPerTurn);
    }
}

void NoteUnit(GoalSearch& search, TileGO& hex) {
    UnitGO* const below = hex.groundUnitGO;
    // Unlike a building, a unit has to be in sight to be listed.
    if (!hex.tile->isVisible() || hex.airUnitGO || !below || below->unit->IsMine ||
        !IsEnemy(below->unit.get()))
        return;
    const std::optional<int32_t> damage = NoteSafeDamage(search, *below, *hex.tile);
    // An empty result keeps the unit off both lists; a carrier goes only onto its own.
    if (damage) (below->unit->IsCarrier ? search.carrierDamage : search.groundDamage).insert(&hex, *damage);
}

}  // namespace

Goal SurveyBombTargets(GoalSearch& search) {
    for (const Tile* tile : Utils::GetAllTilesInRadiusAround(search.tile, search.unit.CurrMP)) {
        if (tile->unreachable || IsNeutralLand(*tile)) continue;
        NoteBuilding(search, *tile->tileGO);
        NoteUnit(search, *tile->tileGO);
    }
    return AskNext;
}
