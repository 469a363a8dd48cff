// The turn that is being played, or was the last: a battle ends as the turn after its last one begins.
#pragma once

#include "core/persistence/game_data.h"
#include "core/world/map.h"

#include <algorithm>

inline int32_t TurnPlayed() {
    const GameData& game = GameData::Instance();
    const int32_t last = game.map->NumberOfTurnsToWin;
    const bool hasEnd = last > 0 && !game.gameFinishedButContinue;
    return hasEnd ? std::min(game.map->turnCount, last) : game.map->turnCount;
}
