// What the pointer and the keys do with units and towns while no tool is held.
#pragma once

#include "editor/map/units/unit_places.h"

#include <vector>

struct HexMark;

void PerformClick(TileGO& hex);      // a press, or a short tap
void RightClickOnTile(TileGO& hex);  // a right click, or a finger that rests on the hex
void PressUnitKeys(TileGO& hex);  // every frame while the pointer is on the hex and the author isn't typing
// Marks units' settings and the towns that must be held, every frame.
void AddUnitMarks(std::vector<HexMark>& marks);
