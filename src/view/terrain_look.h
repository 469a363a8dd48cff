// What kinds of hexes look like.
#pragma once

#include <QColor>

struct Tile;

namespace TerrainLook {

bool IsWater(const Tile& tile);
bool IsCountryside(const Tile& tile);  // woods, heights, fields: the land shows them without a picture
QRgb DistantColour(const Tile& tile);  // what the whole hex looks like from far away

}  // namespace TerrainLook
