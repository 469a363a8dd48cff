/*
 * Reaches the selection through an OfBattle holder, which now() dereferences on each call.
 */
#include "board/selection.h"

#include "core/of_battle.h"

static OfBattle<Selection> theSelection;

Selection& Selection::now() {
    return *theSelection;
}
