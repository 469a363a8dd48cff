// Darkens what the person at the screen doesn't see.
#pragma once

#include "view/map_pen.h"

class TileGO;

class DrawnFog {
  public:
    explicit DrawnFog(MapPen& pen) : pen_(pen), view_(pen.view()) {}

    // Over these rows of a column, which is given whole.
    void Draw(std::span<const TileGO> column, int south, int north);

  private:
    void Strip(const QRectF& strip, QRgb colour);
    void Edge(const TileGO& hex);  // soft, towards land in sight
    void ToSheetsEdge(const TileGO& hex, int east);
    bool Shore(const TileGO& hex);  // dark over all of the hex, if it has a shore there

    MapPen& pen_;
    const SceneView& view_;
};
