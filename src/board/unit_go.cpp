/*
 * Builds a counter's look when it is first asked for and decides which of two units on a hex is
 * seen. UpdateCounter only drops the stored look, and the next look() makes it from the state at
 * that time. A change without that call leaves the old look in place.
 */
#include "board/unit_go.h"

#include "board/board.h"
#include "board/counter_look.h"
#include "board/counter_view.h"
#include "board/selection.h"
#include "board/tile_go.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/units/unit.h"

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
    if (!tileGO || tileGO->isInFogOfWar() || Board::instance->overlays.hidesUnits) return false;
    const UnitGO* air = tileGO->airUnitGO;
    const UnitGO* ground = tileGO->groundUnitGO;
    if (isMoving || !air || !ground) return true;
    const UnitGO* selected = Selection::now().selectedUnitGO.get();
    // A selected unit is seen before all else on its hex, and hides the other.
    if (selected == air || selected == ground) return selected == this;
    if (air->isCovered != ground->isCovered) return !isCovered;
    const Player* viewer = Seats::now().here();
    const bool isForeignMine =
        ground->unit->IsMine && !(viewer && viewer->IsAlliedWith(ground->unit->OwnerPlayer));
    // Normally the player's choice between air and ground decides. A mine of a player not allied
    // with the viewer always yields to the plane above it.
    return (air == this) == (CounterView::now().showAirUnit || isForeignMine);
}
