/*
 * Keeps the look of a unit's counter until something changes: UpdateCounter drops it, and the next
 * call of look() works it out again.
 */
#include "battle/unit_go.h"

#include "battle/counter_look.h"
#include "battle/tile_go.h"
#include "core/session.h"
#include "units/unit.h"

void UnitGO::SetSprite() {
    UpdateCounter();
}

void UnitGO::UpdateCounter() {
    color = Qt::white;
    look_ = nullptr;
}

const CounterLook& UnitGO::look() const {
    if (!look_) look_ = std::make_shared<CounterLook>(LookOf(*this));
    return *look_;
}

bool UnitGO::IsCounterShown() const {
    if (!tileGO || tileGO->isInFogOfWar) return false;
    if (!tileGO->airUnitGO || !tileGO->groundUnitGO) return true;
    // Both slots are filled, so the session's choice decides.
    return (tileGO->airUnitGO == this) == Session::now().showAirUnit;
}
