// Painting: small operations on hexes, for the brush, the tools for the whole map and tests.
#pragma once

#include "base/symbol.h"

#include <vector>

class TileGO;
struct HexMark;
struct Map;
struct Tile;
enum class PaintMode;

void SetPaintMode(PaintMode mode);

// What the calendar's winter does to a hex. Only water and bridges freeze; a desert has no seasons.
bool TakesFreezing(const Tile& tile);
bool TakesSeasonLock(const Tile& tile);
void SetCanFreeze(Tile& tile, bool value);
void SetSeasonNeverChanges(Tile& tile, bool value);
void AddSeasonMarks(std::vector<HexMark>& marks);  // while one of the two modes shows them
