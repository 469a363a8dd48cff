// Roads, railways and rivers that an author drags from hex to hex.
#pragma once

#include "board/tile_go.h"
#include "core/world/tile.h"

#include <utility>
#include <vector>

struct WayStep {
    TileGO* hex = nullptr;
    int cameFrom = -1;                             // the side through which the way came; -1 at its beginning
    int goesTo = -1;                               // the side through which it leaves; -1 at its end
    std::vector<std::pair<TileGO*, Tile>> before;  // the hexes that the step has changed, as they were before
};

// The author may drag the mouse back, or across corners that no road can take: the way follows.
class WayStroke {
  public:
    // "Road" shows the picture of the first piece, which others join.
    WayStroke(const Tile& kind, Symbol season)
        : kind_(kind), season_(season), picked_(kind.Name == "Road" ? Symbol("Road1") : kind.Name) {}

    // Gives the piece on which the way now ends. Hexes that look different now are added to `changed`.
    Symbol StepTo(TileGO& hex, std::vector<TileGO*>& changed);
    // To be called before anything else is painted on the hex in this step.
    void Remember(TileGO& hex) { steps_.back().before.emplace_back(&hex, *hex.tile); }

  private:
    void TakeBack(std::vector<TileGO*>& changed);
    Symbol Draw(const WayStep& step, std::vector<TileGO*>& changed) const;
    Symbol PieceFor(const WayStep& step) const;

    Tile kind_;  // all that the way gives a hex beside the piece
    Symbol season_, picked_;
    std::vector<WayStep> steps_;
};
