// The part of a hex that ways and woods change, to be read and set as a whole.
#pragma once

#include "core/world/tile.h"

struct Ground {
    Symbol Name, Type, FilterType;
    bool Bridge = false, Railroad = false;

    static Ground Of(const Tile& tile) {
        return {tile.Name, tile.Type, tile.FilterType, tile.Bridge, tile.Railroad};
    }
    void GiveTo(Tile& tile) const {
        tile.Name = Name;
        tile.Type = Type;
        tile.FilterType = FilterType;
        tile.Bridge = Bridge;
        tile.Railroad = Railroad;
        tile.SetRuntimeOptimizations();
    }
    bool operator==(const Ground&) const = default;
};
