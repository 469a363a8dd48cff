// Draws rivers onto any map, from one coast or edge to another.
#pragma once

#include "base/steps.h"

#include <cstdint>
#include <functional>
#include <vector>

class Random;
struct Map;
struct Tile;

// Called for each hex before and after it changes, as for an undo.
using TileCallback = std::function<void(Tile&)>;

namespace RiverGenerator {

// Gives the hexes of all courses, those left unchanged too, river by river. The hexes must know their
// neighbours and their kinds; refresh them from the catalogue afterwards. The dice are those of the rules.
std::vector<Tile*> GenerateRivers(Map& map, int32_t targetRivers, const TileCallback& onBeforeModify = {},
                                  const TileCallback& onAfterModify = {});
// The same, step by step: adds the hexes to `tiles`, which must outlive the steps.
Steps LayRivers(Map& map, Random& dice, int32_t targetRivers, std::vector<Tile*>& tiles,
                TileCallback onBeforeModify = {}, TileCallback onAfterModify = {});

}  // namespace RiverGenerator
