// Whom a unit can attack now.
#pragma once

#include <vector>

class TileGO;
class UnitGO;

// Fills Session::listOfTargetedUnit; a unit that can't fire leaves it as it is. Supply ships find whom they
// can help. It asks for place, relation and kind only: Unit::CanAttackUnit knows the rest.
void FindTargets(UnitGO& unitGO);
void ShowPotentialTargets(UnitGO& unitGO);  // the same; a person sees the marks
void ClearTargetedUnits();
bool HasTarget(const UnitGO& unitGO);  // changes nothing
