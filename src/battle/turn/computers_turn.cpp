#include "battle/turn/computers_turn.h"

#include "battle/session.h"

static OfBattle<ComputersTurn> theComputersTurn;

ComputersTurn& ComputersTurn::now() {
    return *theComputersTurn;
}
