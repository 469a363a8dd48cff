// Triangles of the map, ready for the renderer: a place, a place in a picture, a colour that tints it.
#pragma once

#include <QColor>
#include <QPointF>
#include <QRectF>

#include <cstdint>
#include <vector>

struct MapVertex {
    float x, y, u, v;
    uint8_t r, g, b, a;  // premultiplied
    bool operator==(const MapVertex&) const = default;
};

struct MapMesh {
    std::vector<MapVertex> vertices;
    std::vector<uint32_t> indices;

    bool operator==(const MapMesh&) const = default;
    bool empty() const { return indices.empty(); }
    void clear() {
        vertices.clear();
        indices.clear();
    }
    uint32_t vertex(QPointF at, QPointF texture, QRgb colour);
    void triangle(uint32_t a, uint32_t b, uint32_t c) { indices.insert(indices.end(), {a, b, c}); }
    void add(const MapMesh& other);
    // An upright picture; `place` counts from the south-west corner, `texture` from the top left one.
    void picture(const QRectF& place, const QRectF& texture, QRgb tint = 0xffffffff);
};
