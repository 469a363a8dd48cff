/*
 * Sends recon planes and fighters to the air beside a random one of the nearest enemy towns. If
 * that yields no hex, the first listed town out of sight becomes the goal. Both parts read
 * enemyVPsByDistance, so ListEnemyVPs has to run first.
 */
#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "base/random.h"
#include "board/tile_go.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

constexpr size_t kTownsToPatrol = 5;  // the nearest

bool IsScoutedAlready(Tile& town) {
    const std::vector<Tile*> around = Utils::GetAllTilesInRadiusAround(town, 1);
    return std::any_of(around.begin(), around.end(), [](const Tile* tile) {
        return IsFriend(tile->AirUnit.get()) && tile->AirUnit->IsRecon;
    });
}

TileGO* Patrol(const GoalSearch& search) {
    const auto& towns = search.enemyVPsByDistance;
    const bool patrols = search.unit.IsRecon || search.unit.FilterType == UnitFilters::Fighter;
    if (!patrols || towns.empty()) return nullptr;
    // The bound shrinks with the list: 3 towns give 3, 12 towns give 5.
    const int choice = Random::rules().range(0, int(std::min(towns.size(), kTownsToPatrol)));
    Tile& town = *towns[size_t(choice)].tile;
    // One friendly recon plane over the town or next to it is enough; a second one goes on to look
    // for unseen towns.
    if (search.unit.IsRecon && IsScoutedAlready(town)) return nullptr;
    // The first round takes only neighbours that are no victory points, the second only those that
    // are.
    for (const bool isTown : {false, true}) {
        for (const Tile* near : town.neighbours) {
            const bool isTaken = near->isVisible() && near->tileGO->airUnitGO;
            if (near->IsVictoryPoint == isTown && !isTaken && !IsNeutralLand(*near)) return near->tileGO;
        }
    }
    return nullptr;
}

}  // namespace

Goal PatrolAndScout(GoalSearch& search) {
    if (TileGO* const hex = Patrol(search)) return GoTo(*hex);
    for (TileGO& town : search.enemyVPsByDistance) {
        if (!town.tile->isVisible()) return GoTo(town);
    }
    return AskNext;
}
