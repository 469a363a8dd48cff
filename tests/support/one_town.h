// Finland with its only town, at (0, 0), and as many people as live there.
#pragma once

#include "support/battlefield.h"

#include <gtest/gtest.h>

class OneTown : public testing::Test {
  protected:
    OneTown() {
        field.nation("Finland").town("Turku", 0, 0);
        rules.manpower = rules.finiteManpower = true;
    }
    Tile& tile() { return field.at(0, 0); }
    Player& finland() { return field.player("Finland"); }

    Battlefield field{4, 4};
    Rules& rules = Rules::now();
};
