/*
 * Chooses where a fighter that has already attacked comes to rest. The resting places are tried in
 * rounds with ever looser demands: first those with friends around, then those over friendly
 * ground, at last any place that can be had. The first round that finds a place decides, so the
 * order of the rounds is the order of preference.
 */
#include "ai/goals/airspace.h"
#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

namespace {

struct Support {
    int32_t friends = 0;
    bool isOnGround = false;
};

// Friends around that draw fire away from the fighter.
Support FindSupport(const Tile& tile) {
    Support support;
    const auto count = [&support](const Tile& near) {
        const Unit *const below = near.GroundUnit.get(), *const above = near.AirUnit.get();
        const bool isBelow = IsFriend(below) && !below->IsMine && below->FilterType != UnitFilters::AA;
        // One ground friend on the hex itself or on a neighbour is enough to set the flag.
        support.isOnGround |= isBelow;
        support.friends +=
            int32_t(isBelow) + int32_t(IsFriend(above) && above->FilterType != UnitFilters::Fighter);
    };
    count(tile);
    for (const Tile* near : tile.neighbours) count(*near);
    return support;
}

bool HasEnemyBelow(const Tile& tile) {
    return IsEnemy(tile.GroundUnit.get()) && !tile.GroundUnit->IsMine;
}
// An empty hex, or one that holds only a mine, passes as well.
bool IsOverFriends(const Tile& tile) {
    return !tile.GroundUnit || tile.GroundUnit->IsMine || IsFriend(tile.GroundUnit.get());
}
// A town that nobody owns counts as foreign too.
bool IsOverForeignTown(const Tile& tile) {
    return tile.IsVictoryPoint && !(tile.ownerPlayer && tile.ownerPlayer->isAlliedWithCurrentPlayer);
}

TileGO* FindBestSupported(const std::vector<TileGO*>& safePlaces, bool mayHaveEnemyBelow) {
    TileGO* best = nullptr;
    int32_t most = 0;
    for (TileGO* place : safePlaces) {
        if (!mayHaveEnemyBelow && HasEnemyBelow(*place->tile)) continue;
        const Support support = FindSupport(*place->tile);
        if (support.friends == 0 || support.friends < most) continue;
        // On equal numbers a later place wins only with a friend on the ground: of two places with
        // 2 friends each, the second is taken if one of its friends is a ground unit. Places
        // without friends were skipped before, so the result may be null.
        if (support.friends == most && !support.isOnGround) continue;
        best = place;
        most = support.friends;
    }
    return best;
}

template <typename Test>
TileGO* FindFirst(const std::vector<TileGO*>& places, Test test) {
    const auto found =
        std::find_if(places.begin(), places.end(), [&](TileGO* hex) { return test(*hex->tile); });
    return found == places.end() ? nullptr : *found;
}

}  // namespace

Goal WithdrawFighter(GoalSearch& search) {
    if (!search.unit.HasAttacked) return AskNext;
    const std::vector<TileGO*> places = FindRestingPlaces(search);
    std::vector<TileGO*> safe;
    std::copy_if(places.begin(), places.end(), std::back_inserter(safe),
                 [&](const TileGO* place) { return !IsDangerousToRestAt(search, *place->tile); });
    const auto isHome = [](const Tile& tile) { return IsOverFriends(tile) && !IsOverForeignTown(tile); };
    TileGO* place = FindBestSupported(safe, false);
    if (!place) place = FindBestSupported(safe, true);
    if (!place) place = FindFirst(safe, isHome);
    // From here on places that were left out as dangerous are accepted too.
    if (!place) place = FindFirst(places, isHome);
    if (!place) place = FindFirst(places, IsOverFriends);
    if (!place) place = FindAnyRestingPlace(search);
    return place ? GoTo(*place) : AskNext;
}
