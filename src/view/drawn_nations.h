// Whose land it is: borders, and the political map with the names of nations.
#pragma once

#include "view/map_pen.h"

class Board;
class TileGO;

class DrawnNations {
  public:
    explicit DrawnNations(MapPen& pen) : pen_(pen), view_(pen.view()) {}

    void DrawBorder(const TileGO& hex);
    void DrawNames(const Board& board);

  private:
    MapPen& pen_;
    const SceneView& view_;
};

// The whole political map, to be drawn with a white picture. It changes with Board's politicalRevision only.
MapMesh BuildPoliticalMap(const Board& board);
