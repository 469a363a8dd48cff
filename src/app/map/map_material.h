// Draws triangles of the map: a picture times a colour.
#pragma once

#include "view/map_mesh.h"

#include <QSGGeometryNode>
#include <QSGMaterial>
#include <QSGTexture>

// A node for one mesh. The texture belongs to the caller and must outlive the node.
class MapNode : public QSGGeometryNode {
  public:
    MapNode(const MapMesh& mesh, QSGTexture* texture);
};
