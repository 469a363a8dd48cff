/*
 * Callers of now() get the same notes, kept private to this file.
 */
#include "battle/turn/computers_turn.h"

#include "core/of_battle.h"

static OfBattle<ComputersTurn> theComputersTurn;

ComputersTurn& ComputersTurn::now() {
    return *theComputersTurn;
}
