// How much of its supplies reaches a unit, and on land which way.
#pragma once

#include "core/players/relations_of.h"

#include <cstdint>
#include <vector>

struct Tile;
struct Unit;
class TileGO;
class UnitGO;

struct SupplyRoute {
    float percentage = 0;
    std::vector<TileGO*> line;  // from the unit to the source that feeds it; none where there is no way
    bool isCostly = false;      // most is lost on the way: a depot would help
};
SupplyRoute FindSupplyRoute(const UnitGO& unitGO);  // changes nothing
bool CalculateSupplyRoute(UnitGO& unitGO);          // notes the answer with the unit; true: it is costly
void DrawSupplyLine(const UnitGO& unitGO);

// For many units of one nation, while nothing else happens in between: its sources are looked up once.
class SupplyRoutes {
  public:
    explicit SupplyRoutes(const Player& owner);
    SupplyRoute Find(const UnitGO& unitGO);
    bool Calculate(UnitGO& unitGO);

  private:
    struct Source {
        const Tile* tile;
        float output;     // up to 100
        int32_t maxCost;  // a route must cost less
    };
    void FindSources();
    SupplyRoute SearchRoute(const UnitGO& unitGO);
    std::vector<Source> NearestSources(const Tile& from) const;

    const Player& owner_;
    const RelationsOf relations_;
    std::vector<Source> sources_;
    bool hasFoundSources_ = false;
};

// Whether an allied ship that can take this plane aboard, by deck or catapult, is on its hex or beside it.
bool HasSupplyShip(const UnitGO& unitGO);
// The share of its supplies that enemies around a unit let through.
float CalculateSupplyEncirclement(const UnitGO& unitGO);
