// Draws rivers onto any map, from one coast or edge to another. Railways share its words for sides and ways.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

struct Map;
struct Tile;

// Told of each hex before and after it changes, as for an undo.
using TileCallback = std::function<void(Tile&)>;

namespace RiverGenerator {

// Gives the hexes of all courses, those left unchanged too, river by river. The hexes know their neighbours
// and their kinds; refresh them from the catalogue afterwards. The dice are those of the rules.
std::vector<Tile*> GenerateRivers(Map& map, int32_t targetRivers, const TileCallback& onBeforeModify = {},
                                  const TileCallback& onAfterModify = {});

// The side towards a neighbour, clockwise from the north, also across a circular map's seam; -1 for others.
int GetHexDirection(const Tile& from, const Tile& to);
uint8_t GetKey(int side, int other);                // the sides as bits; -1 is none
int32_t GetDistance(const Tile& a, const Tile& b);  // in steps, never across a seam

bool IsRoad(const Tile& tile);
bool IsRailroad(const Tile& tile);
bool IsRiver(const Tile& tile);  // also below a bridge

// The two sides that the only way on a hex joins; 0 for forks, crossings, sharp bends and other hexes.
uint8_t GetRoadAxis(const Tile& tile);
uint8_t GetRailroadAxis(const Tile& tile);
uint8_t GetRiverAxis(const Tile& tile);

}  // namespace RiverGenerator
