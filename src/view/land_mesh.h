// The land as the renderer takes it: triangles whose corners tell what the ground is like there.
#pragma once

#include <QPointF>
#include <QRect>

#include <cstdint>
#include <vector>

class Countryside;
struct Land;
struct Map;

struct LandVertex {
    float x, y;
    uint8_t soil[4];    // red, green, blue, snow on the crests
    uint8_t relief[4];  // mountains, hills, dunes, marsh
    uint8_t trees[4];   // red, green, blue, winter
    uint8_t cover[4];   // wood, fields; the rest is free
};

struct LandMesh {
    std::vector<LandVertex> vertices;
    std::vector<uint32_t> indices;
};

// `hexes` in columns and rows; it may reach over the map's edge, where the land runs on for one more hex.
LandMesh BuildLand(const Map& map, const Countryside& countryside, const QRect& hexes);
