// What a unit spends where it stands, and what it does to the bridge under it.
#pragma once

struct Situation;
class UnitGO;

void FindSupplies(UnitGO& unitGO);  // its nation buys a depot when most is lost on the way
// Ammunition, fuel and, unless health is left out, repairs: as much as its kind needs now.
void DoResupply(const Situation& situation, UnitGO& unitGO, bool ignoreHP);
void RepairOrBlowupBridge(UnitGO& unitGO);
