// How received calls find the units and hexes that they name.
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
std::shared_ptr<Unit> FindUnit(const std::shared_ptr<Unit>& sent);  // this device's copy of the sent unit
// Makes a sent unit ready to join a nation. False when its number is taken: two records would share a
// counter, and the map would keep the one that goes.
bool IsNew(const std::shared_ptr<Unit>& sent);
TileGO& FindHex(int column, int row);  // outside the map it throws

// Moves the camera to the hex if the player wants to see what others do.
void Follow(const TileGO& hex, const Player* actor);
