/*
 * Hands out the current CounterView by reference, so callers can change it in place.
 */
#include "board/counter_view.h"

#include "core/of_battle.h"

static OfBattle<CounterView> theCounterView;

CounterView& CounterView::now() {
    return *theCounterView;
}
