/*
 * Appends vertices to a mesh and joins them into triangles by index, for single points, upright
 * pictures and whole other meshes.
 */
#include "view/map_mesh.h"

uint32_t MapMesh::vertex(QPointF at, QPointF texture, QRgb colour) {
    // Half clear white, with alpha 128, is stored as 128 in all four channels.
    const QRgb clear = qPremultiply(colour);
    vertices.push_back({float(at.x()), float(at.y()), float(texture.x()), float(texture.y()),
                        uint8_t(qRed(clear)), uint8_t(qGreen(clear)), uint8_t(qBlue(clear)),
                        uint8_t(qAlpha(clear))});
    return uint32_t(vertices.size() - 1);
}

// The other mesh counts its indices from 0; after 10 vertices here its index 0 becomes 10. `other`
// must not be this mesh, whose vectors grow meanwhile.
void MapMesh::add(const MapMesh& other) {
    const auto first = uint32_t(vertices.size());
    vertices.insert(vertices.end(), other.vertices.begin(), other.vertices.end());
    for (uint32_t index : other.indices) indices.push_back(first + index);
}

void MapMesh::picture(const QRectF& place, const QRectF& texture, QRgb tint) {
    // The rectangle's top is its south edge, since north is up in the map and down is up in pictures.
    const uint32_t first = vertex(place.topLeft(), texture.bottomLeft(), tint);
    vertex(place.topRight(), texture.bottomRight(), tint);
    vertex(place.bottomRight(), texture.topRight(), tint);
    vertex(place.bottomLeft(), texture.topLeft(), tint);
    // Both triangles share the diagonal from the first corner to the third.
    triangle(first, first + 1, first + 2);
    triangle(first, first + 2, first + 3);
}
