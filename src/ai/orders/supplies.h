// What a unit gets where it stands, and what it does to the bridge under it.
#pragma once

struct Situation;
class UnitGO;

void FindSupplies(UnitGO& unitGO);  // the unit's nation buys a depot when most supplies are lost on the way
// Ammunition, fuel and, unless health is left out, repairs: as much as the unit's kind needs now.
void DoResupply(const Situation& situation, UnitGO& unitGO, bool ignoreHP);
void RepairOrBlowupBridge(UnitGO& unitGO);
