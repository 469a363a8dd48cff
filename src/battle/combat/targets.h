// Whom a unit can attack now.
#pragma once

#include "core/refusal.h"

class UnitGO;
struct Unit;

// Whether one unit may attack the other now, from where it stands. Marks, forecast, click, key, the computer
// player and the attack itself ask it. The reason is empty where there is nothing to fight about.
Refusal AskAttack(const UnitGO& attacker, const UnitGO& target);
// Whether the attacker's kind has arms and ammunition against the target, wherever they stand and whosever
// turn it is.
bool CanFight(const Unit& attacker, const UnitGO& target);
bool BombsPlaces(const Unit& unit);                     // towns, airports and bridges
int ReachOf(const Unit& attacker, const Unit& target);  // in hexes

// Fills Selection::listOfTargetedUnit with the hexes of units that this one can attack (a supply ship: can
// help) and of places that it can bomb. A unit that can't fire leaves the list as it is.
void FindTargets(UnitGO& unitGO);
void ShowPotentialTargets(UnitGO& unitGO);  // FindTargets, and marks the hexes for a person
void ClearTargetedUnits();
bool HasTarget(const UnitGO& unitGO);  // leaves Selection::listOfTargetedUnit as it is
