// What lies around a hex, by the types that the hexes have at that moment. A radius counts the hex itself.
#pragma once

#include "base/symbol.h"

#include <cstdint>

struct Map;
struct Tile;

bool IsWaterTile(const Tile& tile);
bool IsOpenLand(const Tile& tile);  // neither water nor mountain

int32_t CountWaterNeighbours(const Tile& tile);
int32_t CountNeighboursOfType(const Tile& tile, Symbol type);
int32_t CountTypeAround(const Map& map, Tile& tile, Symbol type, int32_t radius);
int32_t CountOpenLand(const Map& map, Tile& tile, int32_t radius);
