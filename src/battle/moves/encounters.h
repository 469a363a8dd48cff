// Whom a unit on its journey knows of: those it sees, and foreigners whom it has met. With these it reckons
// also out of sight, as long as they stand there: else it would walk to and fro.
#pragma once

#include "core/world/coordinates.h"

#include <vector>

class Mover;
class TileMarks;
struct Tile;
struct Unit;

class Encounters {
  public:
    // The mover has the same marks. Whoever has left his place is forgotten.
    Encounters(const Mover& mover, TileMarks& marks, std::vector<Coordinates>& places);

    void Remember(const Tile& tile);  // if a foreigner is seen there
    const Unit* SeenOn(const Tile& tile) const;
    bool IsEnemy(const Unit* unit) const;
    bool IsHeldByEnemy(const Tile& tile) const;  // his land, or where he is seen
    bool IsBesideEnemy(const Tile& tile) const;  // whose empty land is no danger

  private:
    bool IsForeign(const Unit* unit) const;  // neutral ones bar the way, too

    const Mover& mover_;
    TileMarks& marks_;
    std::vector<Coordinates>& places_;
};
