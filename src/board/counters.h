// Counters come and go here, whatever the reason: deployment, death, redeployment, capitulation.
#pragma once

#include <memory>

struct Unit;
class TileGO;
class UnitGO;

UnitGO& PutCounterOn(TileGO& hex, const std::shared_ptr<Unit>& unit);  // fills the slot too
void ShowAbove(UnitGO& unitGO);                                        // over the other unit on its hex
void TakeSlot(UnitGO& unitGO, TileGO& hex);  // the hex holds the unit now, in its layer
void RedrawCounters();                       // all of them, after a change of how counters look
// Takes the unit out of its slot, in the hex and in the record. The other unit on the hex shows again.
void LeaveHex(UnitGO& unitGO);
// For good: the unit is out of its slot, no longer selected, no commander any more. Its counter is drawn
// while it fades.
void LeaveMap(Unit& unit, float fadeSeconds = 0);
