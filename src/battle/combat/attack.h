#pragma once

class UnitGO;

struct AttackOptions {
    bool isRetaliationPossible = true;
    bool isSupportPossible = true;
    bool isAmbush = false;
};
// The whole fight. Units may die in it, nations may capitulate and the game may end: the caller must look
// again at what it holds.
void AttackUnit(UnitGO& attacker, UnitGO* target, AttackOptions options = {});
void Attack(UnitGO& attacker, UnitGO& target);  // one shot, with the damage in the attacker's FinalDamage
void RotateAttackedUnit(UnitGO& unitGOtoRotate, const UnitGO& refUnitGO);
