// One battle, or one map under edit: it begins anew with every scene, and so does all that is kept of it
// (core/of_battle.h).
#pragma once

#include "host/clock.h"

struct Session {
    bool isOver = false;
    Stopwatch timeElapsedSinceGameStarted;  // or since the last call of CountTimePlayed

    static Session& now();
    static void reset();
};
