/*
 * Hands every caller the same Turn, by reference, so changes are shared.
 */
#include "battle/turn/turn.h"

#include "battle/session.h"

static OfBattle<Turn> theTurn;

Turn& Turn::now() {
    return *theTurn;
}
