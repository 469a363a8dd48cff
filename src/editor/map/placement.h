// What the pointer and the keys do with units and victory points while no tool is held.
#pragma once

#include <memory>
#include <vector>

class TileGO;
struct HexMark;
struct Unit;

void PerformClick(TileGO& hex);      // a press, or a short tap
void RightClickOnTile(TileGO& hex);  // or a finger that rests there
void PressUnitKeys(TileGO& hex);     // every frame while the pointer is there and nobody types
void RemoveUnits(TileGO& hex);       // for every hex that the stroke of removal touches
void SpawnTheUnit(const std::shared_ptr<Unit>& unit, TileGO& hex);  // that stood there when the map was saved
// What the map shows of units and of towns to be held, every frame: "Marks/Defends", "Marks/To destroy",
// "Marks/To hold".
void AddUnitMarks(std::vector<HexMark>& marks);
