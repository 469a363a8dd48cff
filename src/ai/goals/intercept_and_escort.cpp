/*
 * Looks for a hex for a fighter by going through targets in a fixed order and stopping at the
 * first that yields one. Enemy planes come first, then paratroopers without escort, ground targets
 * worth strafing and finally other friends. The lists must have been filled by SurveyTheAir
 * beforehand; with empty ones every search returns null and the next step is asked.
 */
#include "ai/goals/airspace.h"
#include "ai/goals/steps.h"
#include "ai/ranking.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

namespace {

constexpr int32_t kDamageWorthStrafing = 5;

TileGO* Intercept(const OrderedMap<TileGO*, int32_t>& targets) {
    // The ranking runs downwards, so the first zero ends the search: no later target would take
    // damage either.
    for (const auto& [target, damage] : HighestFirst(targets)) {
        if (damage == 0) break;
        if (TileGO* const hex = FindFreeAirBeside(*target->tile)) return hex;
    }
    return nullptr;
}

bool IsEscort(const Unit* plane) {
    return IsFriend(plane) && !plane->IsRecon && plane->FilterType == UnitFilters::Fighter;
}

// A hex beside the first friend that has fewer than `enough` fighters around it.
TileGO* Escort(const std::vector<TileGO*>& friends, int32_t enough) {
    for (const TileGO* escorted : friends) {
        TileGO* candidate = nullptr;
        int32_t escorts = 0;
        // One pass counts the fighters and also remembers a free hex, the last one found.
        for (const Tile* near : escorted->tile->neighbours) {
            if (!near->tileGO->airUnitGO && !IsNeutralLand(*near)) candidate = near->tileGO;
            escorts += IsEscort(near->AirUnit.get());
        }
        if (escorts >= enough || !candidate) continue;
        // If that hex belongs to a nation without relation to the current player, the next friend
        // is tried, not another hex beside this one.
        const Player* const owner = candidate->tile->ownerPlayer;
        if (!owner || !owner->noRelationWithCurrentPlayer) return candidate;
    }
    return nullptr;
}

TileGO* Strafe(const OrderedMap<TileGO*, int32_t>& targets) {
    const auto ranked = HighestFirst(targets);
    // The front has the highest damage and speaks for all: a best of 4 stops here, a best of 5
    // lets even weaker targets be tried when a plane is above the best.
    if (ranked.empty() || ranked.front().second < kDamageWorthStrafing) return nullptr;
    for (const auto& [target, damage] : ranked) {
        if (!target->airUnitGO) return target;
    }
    return nullptr;
}

}  // namespace

Goal InterceptAndEscort(GoalSearch& search) {
    if (search.unit.IsRecon) return AskNext;
    const bool isWinning = search.situation.areWeWinning;
    TileGO* hex = Intercept(search.unescortedBomberDamage);
    if (!hex) hex = Intercept(isWinning ? search.fighterDamage : search.bomberDamage);
    if (!hex) hex = Intercept(isWinning ? search.bomberDamage : search.fighterDamage);
    if (!hex) hex = Escort(search.paratroopersToEscort, 1);
    if (!hex) hex = Strafe(search.groundDamage);
    if (!hex) hex = Escort(search.friendliesToEscort, 3);
    if (!hex) hex = Escort(search.friendlyBombers, 2);
    return hex ? GoTo(*hex) : AskNext;
}
