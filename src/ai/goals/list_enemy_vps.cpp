#include "ai/goals/steps.h"
#include "ai/ranking.h"
#include "ai/surroundings.h"
#include "battle/tile_go.h"
#include "core/world/tile.h"

Goal ListEnemyVPs(GoalSearch& search) {
    auto& towns = search.enemyVPsByDistance;
    for (TileGO* town : search.situation.enemyVPsGO) {
        if (!town->tile->unreachable) towns.push_back({town, GetDistance(*town, search.hex)});
    }
    SortHighestFirst(towns, [](const HexAtDistance& town) { return town.hex->tile->PrimaryObjective; });
    SortLowestFirst(towns, [](const HexAtDistance& town) { return town.distance; });
    return AskNext;
}
