// A pen's stroke as triangles: smooth through its points, round at its ends, soft at its edge.
#pragma once

#include "view/map_mesh.h"

// `white` is a white spot of the mesh's picture, `pixels` those of the screen for one unit of the map.
struct StrokeLook {
    QPointF white;
    double pixels = 1;
    double width = 1;  // on the map; on the screen a line is never too thin to be seen
    QRgb colour = 0;
};
void AddStroke(MapMesh& mesh, const std::vector<QPointF>& points, const StrokeLook& look);
