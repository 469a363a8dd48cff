// Whose land is whose. Land belongs to the owner of the town that is nearest in steps, of equally near ones
// the first on the map; open sea stops the spreading. Which town that is depends on towns and coasts alone,
// so the steps are followed anew only when one of these has changed.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

struct Map;
struct Player;
struct Tile;

class Territory {
  public:
    // The land that goes with a hex that a nation holds, mostly a town.
    struct Estate {
        Tile* seat = nullptr;
        Player* owner = nullptr;
        bool isOccupied = false;
        std::vector<int32_t> land;  // without the seat
    };

    // Gives every hex its owner anew, unless nothing has changed. Good until the next call.
    const std::vector<Estate>& Spread(const Map& map);
    // The hexes beside another nation's land, in the order of the map. Good until the next call.
    const std::vector<Tile*>& Frontier(const Map& map);
    const Tile* SeatOf(const Tile& tile) const;  // whose owner its land follows, as last spread; or none

  private:
    bool HasChanged(const Map& map);
    void FollowSteps(const Map& map);

    std::vector<uint8_t> kinds_;  // of each hex: what it means for the steps
    std::vector<Estate> estates_;
    uint64_t spreadAt_ = 0;         // the count of changes at that time (land_fact.h)
    std::vector<size_t> estateOf_;  // of each hex
    std::vector<Tile*> frontier_;
    uint64_t frontierAt_ = 0;
};
