/*
 * Decides whether a submarine may dive or surface, and carries it out here and on the peers.
 * AskDive gives the reason for a refusal; DiveUndiveSubmarine tests the conditions itself, except
 * for movement, and shares AskToGoBelow with it.
 */
#include "battle/moves/dive.h"

#include "battle/selection.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/units/unit.h"
#include "core/world/tile.h"
#include "ports/sounds.h"
#include "ports/tutorial.h"

Refusal AskToGoBelow(const Unit& submarine) {
    // The limit itself is too low: of 20 MaxHP, 3 are refused and 4 are enough.
    if (float(submarine.CurrHP) <= 0.15f * float(submarine.MaxHP)) return {"refusal.cannot dive"};
    return submarine.NumberOfTurnsUnderWater < 3 ? Refusal() : Refusal{"refusal.too long below"};
}

Refusal AskDive(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    if (!unit.IsSubmarine || unitGO.isMoving) return {"refusal.not here"};
    if (unit.ActionPoints == 0) return {"refusal.no actions"};
    // Damage and time below bar only the way down, so a submarine can still come up.
    return unit.IsSubmerged ? Refusal() : AskToGoBelow(unit);
}

// Doesn't ask AskDive: a peer repeats the order, and may still see the unit move.
void DiveUndiveSubmarine(UnitGO& unitGO) {
    Unit& unit = *unitGO.unit;
    if (!unit.IsSubmarine || unit.ActionPoints == 0) return;
    if (!unit.IsSubmerged && AskToGoBelow(unit).isGiven()) return;
    unit.IsSubmerged = !unit.IsSubmerged;
    const char* const sound = unit.IsSubmerged ? "Dive" : "Surface";
    const TileGO& hex = *unitGO.tileGO;
    if (!hex.isInFogOfWar()) Sounds::PlayMovementSound(sound);
    Peers::Tell(Calls::PlaySound{hex.tile->PosX, hex.tile->PosY, sound, "Movement"});
    SelectUnit(unitGO, false);
    Peers::Tell(Calls::EmbarkDisembark{unit.ID, unit.OwnerName, "Submarine"});
    Tutorial::PerformAction(TutorialActions::SUBMARINE_DIVE);
}
