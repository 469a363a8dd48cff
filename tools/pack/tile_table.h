// The catalogue of terrain, authored in content/terrain/tiles.csv: one row for a family of kinds, one record
// for each kind and season.
#pragma once

#include <QString>

#include <memory>
#include <vector>

struct Tile;

using TileTable = std::vector<std::shared_ptr<Tile>>;

TileTable ReadTileTable(const QString& path);  // throws std::runtime_error with line and reason
const Tile* FindTile(const TileTable& table, const QString& name, const QString& season);
