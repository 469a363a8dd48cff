#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "core/session.h"
#include "core/world/tile.h"
#include "units/unit.h"

// Who is aboard when no shore may be landed on any more comes home, instead of waiting for better days.
Goal ReturnToPort(GoalSearch& search) {
    if (search.situation.canPerformLandings || search.tile.enumType != TileTypes::SEA) return AskNext;
    TileGO* nearest = nullptr;
    float shortest = 0;
    for (TileGO* town : Session::now().victoryPoints) {
        if (!IsOwnPort(*town->tile) || town->tile->unreachable || town->groundUnitGO) continue;
        const float way = GetDistance(*town, search.hex);
        if (nearest && way >= shortest) continue;
        nearest = town;
        shortest = way;
    }
    return nearest ? GoTo(*nearest) : StayHere;
}
