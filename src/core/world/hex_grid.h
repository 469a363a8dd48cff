// The geometry of a map. Hexes are flat-topped and stand in columns; rows grow northward, and even columns
// stand half a hex further north than odd ones. A circular map joins its last column to its first.
#pragma once

#include <cstdint>
#include <vector>

struct Map;
struct Tile;

namespace Utils {

// The hex next to a side, clockwise from the north as in HexLayout, also across the seam; null beyond the
// edge.
Tile* FindNeighbour(const Map& map, int32_t posX, int32_t posY, int side);

// Writes every hex's place and its neighbours: north, south, north-west, north-east, south-west, south-east.
// All other functions here rely on it.
void GetAllTilesNeighbours(Map& map);

struct Axial {
    int32_t q = 0;
    int32_t r = 0;
};
constexpr Axial ConvertToAxial(int32_t posX, int32_t posY) {
    return {posX, posY - (posX + (posX & 1)) / 2};
}
int32_t GetAxialDistance(Axial a, Axial b);

// In steps, across the seam where that is shorter.
int32_t GetHeuristicDistance(const Map& map, const Tile& a, const Tile& b);
bool IsCrossingMapSeam(const Map& map, const Tile& from, const Tile& to);

// The centre, then the others by growing distance. The second form reuses the caller's list.
std::vector<Tile*> GetAllTilesInRadiusAround(const Map& map, Tile& center, int32_t radius);
void GetAllTilesInRadiusAround(const Map& map, Tile& center, int32_t radius, std::vector<Tile*>& tiles);

// Only the hexes' places in Map::links
void GetHexesAround(const Map& map, const Tile& center, int32_t radius, std::vector<int32_t>& hexes);

// The same on the map that is being played, for the rules of the battle.
int32_t GetHeuristicDistance(const Tile& a, const Tile& b);
bool IsTileInsideRadiusSimplified(const Tile& center, const Tile& checked, int32_t radius);
std::vector<Tile*> GetAllTilesInRadiusAround(Tile& center, int32_t radius);
void GetAllTilesInRadiusAround(Tile& center, int32_t radius, std::vector<Tile*>& tiles);

// Numbers of connected land, sea and river.
enum class FloodFillTypes { LAND = 0, SEA = 1, RIVER = 2 };
void FloodFill(Tile& start, int16_t index, FloodFillTypes type);
void AssignGeographicalAreas(Map& map);

}  // namespace Utils
