// The fog of war: darkens the hexes that the person at the screen doesn't see.
#pragma once

#include "view/map_pen.h"

class TileGO;

class DrawnFog {
  public:
    explicit DrawnFog(MapPen& pen) : pen_(pen), view_(pen.view()) {}

    // Over the rows from `south` to `north` of a column, which is given whole.
    void Draw(std::span<const TileGO> column, int south, int north);

  private:
    void Strip(const QRectF& strip, QRgb colour);
    void Edge(const TileGO& hex);  // soft, towards land in sight
    void ToSheetsEdge(const TileGO& hex, int east);
    bool Shore(const TileGO& hex);  // false unless the hex is sea beside land that is lighter or darker

    MapPen& pen_;
    const SceneView& view_;
};
