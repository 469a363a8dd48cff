// Whom a unit can attack now.
#pragma once

class UnitGO;

void FindTargets(UnitGO& unitGO);           // fills Session::listOfTargetedUnit
void ShowPotentialTargets(UnitGO& unitGO);  // the same; a person sees the marks
void ClearTargetedUnits();
