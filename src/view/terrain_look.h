// How the ground looks: colours under the pictures, and which picture a hex shows.
#pragma once

#include "base/symbol.h"

#include <QColor>
#include <QString>

struct Tile;

namespace TerrainLook {

bool IsWater(const Tile& tile);
QRgb GroundColour(const Tile& tile);   // of open ground, woods, heights; the pictures leave it uncovered
QRgb DistantColour(const Tile& tile);  // what the whole hex looks like from far away

// The atlas and the picture's name in it, such as "Summer" and "Road4".
struct PictureName {
    Symbol season;
    QString name;
};
PictureName PictureOf(const Tile& tile, uint32_t hex);

}  // namespace TerrainLook
