// How the player wants to see all counters.
#pragma once

struct CounterView {
    bool isNATO = false;       // as staff-map symbols
    bool showAirUnit = false;  // of two units on a hex the air one

    static CounterView& now();
};
