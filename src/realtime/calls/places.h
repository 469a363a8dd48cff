// What many received calls look for.
#pragma once

#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "realtime/received_call.h"

std::shared_ptr<Unit> FindUnit(int32_t id, Symbol owner);           // or none
std::shared_ptr<Unit> FindUnit(const std::shared_ptr<Unit>& sent);  // the own one that it stands for
// Makes one ready that joins a nation. False when its number is taken: two records would share a counter, and
// the map would keep the one that goes.
bool IsNew(const std::shared_ptr<Unit>& sent);
TileGO& FindHex(int column, int row);  // outside the map it throws

// The camera goes there, when the player wants to see what others do.
void Follow(const TileGO& hex, const Player* actor);
