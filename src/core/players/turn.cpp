/*
 * Keeps the one Turn that callers of now() share.
 */
#include "core/players/turn.h"

#include "core/of_battle.h"

static OfBattle<Turn> theTurn;

Turn& Turn::now() {
    return *theTurn;
}
