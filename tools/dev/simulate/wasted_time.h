// What units do for nothing: soldiers who lie at sea for rounds or sail in circles, guns, ships and scouts
// that step to and fro, depots that nobody builds, enemy towns that nobody takes though they are empty.
#pragma once

#include "base/ordered.h"

#include <QString>

#include <cstdint>
#include <vector>

class WastedTime {
  public:
    void Note();  // after each round
    void Print() const;

  private:
    void NoteTowns();

    struct State {
        int32_t hex = -1, before = -1;  // where the unit ended this round and the one before
        int32_t health = 0;
        int16_t ammo = 0;
        std::vector<int32_t> voyage;  // where the unit was each round since it is at sea
    };
    struct Count {
        int rounds = 0, wasted = 0;
    };
    OrderedMap<int32_t, State> units_;
    OrderedMap<int32_t, int> openTowns_;  // by the town's hex: for how many rounds it has been open
    OrderedMap<QString, Count> counts_;
};
