#include "battle/moves/dive.h"

#include "battle/selection.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/units/unit.h"
#include "core/world/tile.h"
#include "ports/sounds.h"
#include "ports/tutorial.h"

static bool IsFitToDive(const Unit& unit) {
    return unit.NumberOfTurnsUnderWater < 3 && float(unit.CurrHP) > 0.15f * float(unit.MaxHP);
}

Refusal AskDive(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    if (!unit.IsSubmarine || unitGO.isMoving) return {"refusal.not here"};
    if (unit.ActionPoints == 0) return {"refusal.no actions"};
    return unit.IsSubmerged || IsFitToDive(unit) ? Refusal() : Refusal{"refusal.cannot dive"};
}

// Doesn't ask AskDive: a peer repeats the order, and may still see the unit move.
void DiveUndiveSubmarine(UnitGO& unitGO) {
    Unit& unit = *unitGO.unit;
    if (!unit.IsSubmarine || unit.ActionPoints == 0 || !(unit.IsSubmerged || IsFitToDive(unit))) return;
    unit.IsSubmerged = !unit.IsSubmerged;
    const char* const sound = unit.IsSubmerged ? "Dive" : "Surface";
    const TileGO& hex = *unitGO.tileGO;
    if (!hex.isInFogOfWar()) Sounds::PlayMovementSound(sound);
    Peers::Tell(Calls::PlaySound{hex.tile->PosX, hex.tile->PosY, sound, "Movement"});
    SelectUnit(unitGO, false);
    Peers::Tell(Calls::EmbarkDisembark{unit.ID, unit.OwnerName, "Submarine"});
    Tutorial::PerformAction(TutorialActions::SUBMARINE_DIVE);
}
