// What a unit spends where it stands, and what it does to the bridge under it.
#pragma once

struct Situation;
class UnitGO;

// Ammunition, fuel and, unless health is left out, repairs: as much as its kind needs now.
void DoResupply(const Situation& situation, UnitGO& unitGO, bool ignoreHP);
void RepairOrBlowupBridge(UnitGO& unitGO);
