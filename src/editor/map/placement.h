// What the pointer and the keys do with units and towns while no tool is held.
#pragma once

#include "editor/map/units/unit_places.h"

#include <vector>

struct HexMark;

void PerformClick(TileGO& hex);      // a press, or a short tap
void RightClickOnTile(TileGO& hex);  // or a finger that rests there
void PressUnitKeys(TileGO& hex);     // every frame while the pointer is there and nobody types
// What the map shows of units and of towns to be held, every frame
void AddUnitMarks(std::vector<HexMark>& marks);
