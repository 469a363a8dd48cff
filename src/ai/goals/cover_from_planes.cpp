/*
 * Places anti-aircraft guns where they protect the most friends. A gun that has reason to hold its
 * stance stays; otherwise it gives the stance up and rates its own hex and each one in reach. A
 * cautious round comes first and refuses places beside units that aren't friends. Only if nothing
 * there covers a friend does a bold round accept such places, and rate those that cover nobody by
 * the guns near them.
 */
#include "ai/goals/defence.h"
#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

namespace {

bool IsFriendlyGun(const Unit* unit, const Unit& self) {
    return unit != &self && IsFriend(unit) && unit->FilterType == UnitFilters::AA;
}

// How many friends the guns would protect from there.
int32_t CountCovered(const Tile& tile, const Unit& self) {
    int32_t covered = 0;
    for (const Tile* near : tile.neighbours) {
        const Unit *const above = near->AirUnit.get(), *const below = near->GroundUnit.get();
        // A hex can add two: a friendly bomber above friendly infantry counts twice. Fighters and
        // other guns need no cover, and the unit on the rated hex itself isn't counted.
        covered += IsFriend(above) && above->FilterType != UnitFilters::Fighter;
        covered += below != &self && IsFriend(below) && below->FilterType != UnitFilters::AA;
    }
    return covered;
}

int32_t CountGunsNearby(const Tile& tile, const Unit& self) {
    int32_t guns = 0;
    for (const Tile* near : tile.neighbours) {
        // A gun counts once for each neighbour that touches its hex, so away from the map's edge
        // one right beside the tile adds 2. The sum serves to rank places, not to tell how many
        // guns there are.
        for (const Tile* next : near->neighbours) guns += IsFriendlyGun(next->GroundUnit.get(), self);
    }
    return guns;
}

bool TouchesStrangers(const Tile& tile, const Unit& self) {
    return std::any_of(tile.neighbours.begin(), tile.neighbours.end(), [&self](const Tile* near) {
        const Unit* const below = near->GroundUnit.get();
        // Whoever isn't a friend counts, not just enemies.
        return below && below != &self && !IsFriend(below);
    });
}

int32_t Rate(const Tile& tile, const Unit& self, bool isBold) {
    if (!isBold && TouchesStrangers(tile, self)) return 0;
    const int32_t covered = CountCovered(tile, self);
    return covered > 0 || !isBold ? covered : CountGunsNearby(tile, self);
}

}  // namespace

Goal CoverFromPlanes(GoalSearch& search) {
    if (search.unit.FilterType != UnitFilters::AA) return AskNext;
    if (!ShouldUnitLeaveDefensiveMode(search.unitGO)) return StayHere;
    // Changes the unit itself, so the stance is gone even if no place is found below.
    search.unit.IsDefensive = false;
    // First, so that no gun drives to a place that is only as good as its own.
    std::vector<TileGO*> places = {&search.hex};
    places.insert(places.end(), search.reachable.begin(), search.reachable.end());
    for (const bool isBold : {false, true}) {
        TileGO* best = nullptr;
        int32_t highest = 0;
        for (TileGO* place : places) {
            const int32_t value = Rate(*place->tile, search.unit, isBold);
            // As `highest` starts at 0, a place rated 0 is never chosen, and of equals the first
            // one stays.
            if (value <= highest) continue;
            highest = value;
            best = place;
        }
        if (best) return GoTo(*best);
    }
    return AskNext;
}
