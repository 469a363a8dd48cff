/*
 * Goes for the highest-ranked enemy that can be killed and has room for the attacker: a free air
 * hex beside it for a plane, the air right above it for anything else.
 */
#include "ai/goals/airspace.h"
#include "ai/goals/steps.h"
#include "ai/ranking.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

Goal KillFromTheAir(GoalSearch& search) {
    for (const auto& [enemy, cost] : HighestFirst(search.unitsWeCanKill)) {
        TileGO& hex = *enemy->tileGO;
        if (enemy->unit->Type != UnitTypes::Plane) {
            if (!hex.airUnitGO) return GoTo(hex);
        } else if (TileGO* const beside = FindFreeAirBeside(*hex.tile)) {
            return GoTo(*beside);
        }
    }
    return AskNext;
}
