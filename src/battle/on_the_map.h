// What is looked for all the time
#pragma once

#include "host/living.h"

#include <vector>

class TileGO;
class UnitGO;

struct OnTheMap {
    std::vector<Handle<UnitGO>> listOfAllGeneralsOnTheMap;
    std::vector<Handle<UnitGO>> supplyDepotsOnTheMap;
    std::vector<TileGO*> listOfAllBridgesOnTheMap;

    static OnTheMap& now();
};
