// Lays railways between the towns and works of any map.
#pragma once

#include "generator/rivers.h"

#include <QString>

namespace RailroadGenerator {

using NodeFilter = std::function<bool(const Tile*)>;
bool IsMajorRailroadNode(const Tile* tile);  // works and towns, but no villages

// Gives the hexes of all railways, each once, those left unchanged too. The hexes must know their neighbours
// and their kinds; refresh them from the catalogue afterwards. The dice are those of the rules.
std::vector<Tile*> GenerateRailroads(Map& map, int32_t targetRailroads, const NodeFilter& nodeFilter,
                                     const TileCallback& onBeforeModify = {},
                                     const TileCallback& onAfterModify = {});
std::vector<Tile*> GenerateRailroads(Map& map, int32_t targetRailroads,
                                     const TileCallback& onBeforeModify = {},
                                     const TileCallback& onAfterModify = {});
// The same, step by step: adds the hexes to `tiles`, which must outlive the steps.
Steps LayRailroads(Map& map, Random& dice, int32_t targetRailroads, std::vector<Tile*>& tiles,
                   NodeFilter nodeFilter = {}, TileCallback onBeforeModify = {},
                   TileCallback onAfterModify = {});

// The map remembers which towns its railways join, so that no pair gets a second one.
QString GetRailroadPairKey(const std::vector<Tile*>& railroad);  // empty when the railway joins no towns
void RemoveGeneratedRailroadPair(Map& map, const QString& pairKey);

}  // namespace RailroadGenerator
