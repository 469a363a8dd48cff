// Units and bridges that rules look for again and again. MapGO notes the counters that come and go.
#pragma once

#include "host/living.h"

#include <vector>

class TileGO;
class UnitGO;

struct OnTheMap {
    std::vector<Handle<UnitGO>> generals;
    std::vector<Handle<UnitGO>> supplyDepots;
    std::vector<TileGO*> bridges;

    static OnTheMap& now();
};
