// A hex in the battle scene: what stands on it and how it is drawn.
#pragma once

#include <memory>

struct Tile;
class UnitGO;

class TileGO {
  public:
    Tile* tile = nullptr;
    UnitGO* groundUnitGO = nullptr;
    UnitGO* airUnitGO = nullptr;
    bool isInFogOfWar = false;  // hidden on the screen; what rules see is the tile's isVisible
};
