// The units that a unit on a journey knows of: those it sees, and foreign ones that it has met. It reckons
// with the latter also out of sight, as long as they stand there: else it would walk to and fro.
#pragma once

#include "core/world/coordinates.h"

#include <vector>

class Mover;
class TileMarks;
struct Tile;
struct Unit;

class Encounters {
  public:
    // `marks` are those hexes of `places` where a foreign unit still stands; they count as seen for the
    // mover. The other places are forgotten.
    Encounters(const Mover& mover, TileMarks& marks, std::vector<Coordinates>& places);

    void Remember(const Tile& tile);  // if a foreign unit is seen there
    const Unit* SeenOn(const Tile& tile) const;
    bool IsEnemy(const Unit* unit) const;
    bool IsHeldByEnemy(const Tile& tile) const;  // enemy land, or an enemy's unit is seen there
    bool IsBesideEnemy(const Tile& tile) const;  // beside a unit: empty enemy land is no danger

  private:
    bool IsForeign(const Unit* unit) const;  // not an ally's: neutral units bar the way, too

    const Mover& mover_;
    TileMarks& marks_;
    std::vector<Coordinates>& places_;
};
