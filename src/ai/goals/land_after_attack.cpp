/*
 * Chooses where a plane rests once it has attacked. Each resting place is described once by what
 * is below it and whether it is threatened, then weaker and weaker demands are put to the whole
 * list.
 */
#include "ai/goals/airspace.h"
#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "core/units/unit.h"
#include "core/world/tile.h"

Goal LandAfterAttack(GoalSearch& search) {
    if (!search.unit.HasAttacked) return AskNext;
    struct Place {
        TileGO* hex;
        bool isOverEnemy;
        bool isOverFriend;
        bool isThreatened;
    };
    std::vector<Place> places;
    for (TileGO* hex : FindRestingPlaces(search)) {
        const Unit* const below = hex->tile->GroundUnit.get();
        // Above a unit with IsMine set both flags stay false, as if nobody were there.
        const bool isUnit = below && !below->IsMine;
        places.push_back({hex, isUnit && IsEnemy(below), isUnit && IsFriend(below),
                          IsDangerousToRestAt(search, *hex->tile)});
    }
    // The best kind of place comes first.
    constexpr bool (*kAccepts[])(const Place&) = {
        [](const Place& place) { return !place.isOverEnemy && !place.isThreatened && place.isOverFriend; },
        [](const Place& place) { return !place.isOverEnemy && !place.isThreatened; },
        [](const Place& place) { return !place.isThreatened; },
        [](const Place& place) { return !place.isOverEnemy; }};
    for (const auto accepts : kAccepts) {
        const auto found = std::find_if(places.begin(), places.end(), accepts);
        if (found != places.end()) return GoTo(*found->hex);
    }
    // Reached only if the list is empty or each place in it is both threatened and over an enemy.
    TileGO* const hex = FindAnyRestingPlace(search);
    return hex ? GoTo(*hex) : AskNext;
}
