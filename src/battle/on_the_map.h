// What rules look for again and again. Counters that come and go are noted by MapGO.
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
