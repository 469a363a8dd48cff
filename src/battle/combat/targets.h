// Whom a unit can attack now.
#pragma once

#include "core/refusal.h"

class UnitGO;
struct Unit;

// Now, and from where it stands. Marks, forecast, click, key, the computer player and the attack itself ask
// it. The reason is empty where there is nothing to fight about.
Refusal AskAttack(const UnitGO& attacker, const UnitGO& target);
// Whether its kind has arms and ammunition against the other, wherever they stand and whosever turn it is.
bool CanFight(const Unit& attacker, const UnitGO& target);
bool BombsPlaces(const Unit& unit);                     // towns, airports and bridges
int ReachOf(const Unit& attacker, const Unit& target);  // in hexes

// Fills Selection::listOfTargetedUnit with the hexes of whom it can attack, and what it can bomb; a unit that
// can't fire leaves it as it is. Supply ships find whom they can help.
void FindTargets(UnitGO& unitGO);
void ShowPotentialTargets(UnitGO& unitGO);  // the same; a person sees the marks
void ClearTargetedUnits();
bool HasTarget(const UnitGO& unitGO);  // changes nothing
