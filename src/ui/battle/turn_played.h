// The turn that is being played, or was the last: a battle ends as the turn after its last one begins.
#pragma once

#include "battle/session.h"
#include "core/persistence/game_data.h"
#include "core/world/map.h"

inline int32_t TurnPlayed() {
    const Map& map = *GameData::Instance().map;
    const int32_t last = map.NumberOfTurnsToWin;
    const bool hasJustEnded = Session::now().isOver && last > 0 && map.turnCount == last + 1;
    return hasJustEnded ? last : map.turnCount;
}
