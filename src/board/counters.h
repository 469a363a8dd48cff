// Counters come and go here, whatever the reason: deployment, death, redeployment, capitulation.
#pragma once

#include <memory>

struct Unit;
class TileGO;
class UnitGO;

UnitGO& PutCounterOn(TileGO& hex, const std::shared_ptr<Unit>& unit);  // fills the slot too
void ShowAbove(UnitGO& unitGO);              // of two units on a hex this one is seen
void TakeSlot(UnitGO& unitGO, TileGO& hex);  // the hex holds it now, in its layer
void RedrawCounters();                       // all of them, after a change of how counters look
// Out of its slot, in the hex and in the record. The one below or above it shows again.
void LeaveHex(UnitGO& unitGO);
// For good: out of its slot, no longer selected, no commander any more. The counter is drawn while it fades.
void LeaveMap(Unit& unit, float fadeSeconds = 0);
