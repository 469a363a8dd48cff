/*
 * Sends a fighter over a building when bombers are about. Which buildings are worth it depends on
 * the balance between enemyBombers and alliedFighters, which other steps of the search must have
 * counted before.
 */
#include "ai/goals/steps.h"
#include "ai/ranking.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

// From this income a building is covered even if the bombers don't outnumber the fighters.
constexpr int32_t kIncomeAlwaysCovered = 30;

Goal CoverBuildings(GoalSearch& search) {
    if (search.enemyBombers < search.alliedFighters && !search.unit.IsRecon) return AskNext;
    const auto& planes = search.bomberDamage;
    const bool areBombersNear = std::any_of(planes.begin(), planes.end(), [](const auto& plane) {
        const Unit& unit = *plane.first->airUnitGO->unit;
        // Bombers without ammo don't count. Each hex in bomberDamage must have a plane over it, as
        // it is read unchecked.
        return unit.CurrAmmo > 0 && unit.FilterType == UnitFilters::Bomber;
    });
    if (!areBombersNear) return AskNext;
    const bool areTooMany = search.enemyBombers > search.alliedFighters;
    for (const auto& [building, income] : HighestFirst(search.buildingsToProtect)) {
        // With 3 bombers against 3 fighters an income of 20 is left alone and 30 is covered; with
        // 4 against 3 both qualify.
        if (!building->airUnitGO && (areTooMany || income >= kIncomeAlwaysCovered)) return GoTo(*building);
    }
    return AskNext;
}
