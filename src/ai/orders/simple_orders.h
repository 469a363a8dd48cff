// What a computer player's units do until they weigh risks and find ways of their own: they attack what they
// can hurt, and walk towards their goal.
#pragma once

class UnitGO;
struct Situation;

bool AttackBestTarget(UnitGO& attacker);                           // false when no attack is worth it
bool MoveTowardsGoal(const Situation& situation, UnitGO& unitGO);  // false when it stays
