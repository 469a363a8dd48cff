// What the land is like on each hex: how high, how wooded, how well tilled. It follows from the hexes around:
// fields lie near towns, and where no wood grows for days of marching the grass is dry. So each map has a
// climate of its own.
#pragma once

#include "base/grid.h"

#include <array>

struct Map;
struct Tile;

// From 0 to 1, all of them, so that places between hexes can take the mean.
struct Land {
    enum Feature { Mountain, Hill, Dunes, Wood, Tilled, Wet, Snowy, Winter, Count };
    std::array<float, Count> features = {};
    std::array<float, 3> soil = {};   // red, green, blue
    std::array<float, 3> trees = {};  // in the middle of light and shade

    void Add(const Land& other, float share);
};

class Countryside {
  public:
    Countryside() = default;
    explicit Countryside(const Map& map);
    Land At(const Map& map, int column, int row) const;  // of a hex on the map

  private:
    struct Climate {
        float dry = 0;      // from Flanders to the steppe
        float peopled = 0;  // by those who till the land
        float high = 0;     // among mountains only
    };
    Grid<Climate> climate_;
};
