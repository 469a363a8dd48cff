// What the land is like on each hex: how high, how wooded, how well tilled. It follows from the hexes around:
// fields lie near towns, and where no wood grows for days of marching the grass is dry. So each map has a
// climate of its own.
#pragma once

#include "base/grid.h"

#include <QRect>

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
    void Refresh(const Map& map, const QRect& changed);  // hexes, by column and row
    Land At(const Map& map, int column, int row) const;  // of a hex on the map
    bool Knows(const Tile& tile) const;                  // false once the hex has become another kind of land
    static constexpr int kReach = 8;                     // in hexes: so far away a hex is felt

  private:
    struct Climate {
        float dry = 0;      // from Flanders to the steppe
        float peopled = 0;  // by those who till the land
        float high = 0;     // among mountains only
    };
    // What a hex gives to those around it.
    struct Influence {
        float land = 0, moist = 0, people = 0, height = 0;
        bool operator==(const Influence&) const = default;
    };
    static Influence InfluenceOf(const Tile& tile);

    Grid<Climate> climate_;
    Grid<Influence> influences_;
};
