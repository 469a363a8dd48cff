// What rivers and railways ask of the hexes that they cross.
#pragma once

#include <cstdint>

struct Tile;

namespace Ways {

// The side towards a neighbour, clockwise from the north, also across a circular map's seam; -1 for others.
int GetHexDirection(const Tile& from, const Tile& to);
uint8_t GetKey(int side, int other);                // the two sides as bits; -1 is none
int32_t GetDistance(const Tile& a, const Tile& b);  // in steps, never across a seam

bool IsRoad(const Tile& tile);
bool IsRailroad(const Tile& tile);
bool IsRiver(const Tile& tile);  // also below a bridge

// The two sides that the only way on a hex joins; 0 for forks, crossings, sharp bends and other hexes.
uint8_t GetRoadAxis(const Tile& tile);
uint8_t GetRailroadAxis(const Tile& tile);
uint8_t GetRiverAxis(const Tile& tile);

}  // namespace Ways
