// How the ground looks under its pictures, and from far away.
#pragma once

#include <QColor>

struct Tile;

namespace TerrainLook {

bool IsWater(const Tile& tile);
QRgb GroundColour(const Tile& tile);   // of open ground, woods, heights; the pictures leave it uncovered
QRgb DistantColour(const Tile& tile);  // what the whole hex looks like from far away

}  // namespace TerrainLook
