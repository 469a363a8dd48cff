// How much of its supplies reaches a unit: `Unit::SupplyPercentage` and, on land, its supply line.
#pragma once

#include "core/players/relations_of.h"

#include <cstdint>
#include <vector>

struct Tile;
struct Unit;
class UnitGO;

void CalculateSupplyRoute(UnitGO& unitGO);
void DrawSupplyLine(const UnitGO& unitGO);

// For many units of one nation, while nothing else happens in between: its sources are looked up once.
class SupplyRoutes {
  public:
    explicit SupplyRoutes(const Player& owner);
    void Calculate(UnitGO& unitGO);

  private:
    struct Source {
        const Tile* tile;
        float output;     // up to 100
        int32_t maxCost;  // a route must cost less
    };
    void FindSources();
    void SearchRoute(UnitGO& unitGO);
    std::vector<Source> NearestSources(const Tile& from) const;

    const Player& owner_;
    const RelationsOf relations_;
    std::vector<Source> sources_;
    bool hasFoundSources_ = false;
};

// The share that enemies around a unit let through.
float CalculateSupplyEncirclement(const UnitGO& unitGO);
