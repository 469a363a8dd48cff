// Draws triangles of the map.
#pragma once

#include "view/land_mesh.h"
#include "view/map_mesh.h"

#include <QSGGeometryNode>
#include <QSGMaterial>
#include <QSGTexture>

#include <array>
#include <span>

// The textures belong to the caller and must outlive the node.
class MapNode : public QSGGeometryNode {
  public:
    MapNode(const MapMesh& mesh, QSGTexture* picture);  // the picture, tinted by the mesh's colours
    // The ground, from the sheets of heights, woods and fields.
    MapNode(const LandMesh& mesh, const std::array<QSGTexture*, 3>& sheets);
    // Only the triangles with these corners, some of the mesh's indices.
    static MapNode* Part(const MapMesh& mesh, std::span<const uint32_t> corners, QSGTexture* picture);

  private:
    MapNode(QSGGeometry* geometry, QSGMaterial* material);
};
