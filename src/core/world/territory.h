// Whose land is whose. Land takes the owner of the town that is nearest in steps, of equal ones the first on
// the map; open sea stops the spreading. Which town that is depends on towns and coasts alone, so the steps
// are followed anew only when one of these has changed.
#pragma once

#include <cstdint>
#include <vector>

struct Map;
struct Tile;

class Territory {
  public:
    // Gives every hex its owner anew. The list holds all of them, towns first; it is good until the next
    // call.
    const std::vector<Tile*>& Spread(const Map& map);

  private:
    bool HasChanged(const Map& map);
    void FollowSteps(const Map& map);

    std::vector<uint8_t> kinds_;  // of each hex: a town, open sea, or neither
    std::vector<Tile*> hexes_;    // in the order in which they are reached
    std::vector<uint32_t> from_;  // the place in that order of the hex before; a town's own
};
