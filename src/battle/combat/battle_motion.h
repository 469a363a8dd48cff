// What one sees of a fight: counters lunge and recoil, numbers rise.
#pragma once

#include <QPointF>
#include <QString>

class UnitGO;

void TryPlayAttackMotion(UnitGO& attacker, const UnitGO& target);
void StopAttackMotionAndSnapToTile(UnitGO& unitGO);

void ShowExplosion(const UnitGO& unitGO);  // where the unit stood, if the player sees the place
void ShowSurrender(const UnitGO& unitGO);  // a white flag beside the unit, if the player sees it

void ShowHit(QPointF place, const QString& loss, double aside = 0);  // a burst from which the number rises
void DisplayDamage(const UnitGO& attacking, UnitGO& attacked);
void DisplayAmmoLoss(UnitGO& unitGO, const QString& value);
void DisplayFuelLoss(UnitGO& unitGO, const QString& value);
void DisplayLevelUp(UnitGO& unitGO);
void ShowLevel(QPointF place, int level);  // the badge of that level rises
void DisplayXPGain(UnitGO& unitGO, const QString& value);
