// How hexes of the current game's map take their properties from the catalogues of terrain, and how the sea
// takes the shape of its coast.
#pragma once

#include <memory>
#include <vector>

struct Tile;

namespace Utils {

// The catalogue's own records: the shipped ones, then those of the active mods.
std::vector<std::shared_ptr<Tile>> GetAllTiles();
const Tile& GetOriginalTile(const Tile& tile);  // the hex itself when no catalogue knows it

// `nonDestructive` keeps the income and manpower that the map editor set.
void UpdateTileProperties(Tile& target, const Tile& source, bool nonDestructive);
void UpdateTilesData(bool nonDestructive);  // the whole map, with the winter's ice

void SetAutoCoasts(Tile& tile);

}  // namespace Utils
