// A value for every hex of a map: field[tile].
#pragma once

#include "base/grid.h"
#include "core/world/tile.h"

template <typename T>
struct TileGrid : Grid<T> {
    using Grid<T>::Grid;
    T& operator[](const Tile& tile) { return this->at(tile.PosX, tile.PosY); }
    const T& operator[](const Tile& tile) const { return this->at(tile.PosX, tile.PosY); }
};
