// Fights that nobody ordered: ambushes, mines, fire at paratroopers.
#pragma once

#include "host/routine.h"

#include <cstdint>

struct Unit;
class TileGO;
class UnitGO;

// True when the unit must stop before it enters the hex; an enemy there may open fire.
bool CheckForAmbush(UnitGO& unitGO, TileGO& tileAboutToEnterGO, TileGO& targetMoveTileGO,
                    bool weakToObstacles);
Routine CR_Ambush(UnitGO& unitGO, UnitGO& unitGOambushing);

void CheckLandmineDrop(UnitGO& unitGO);  // when paratroopers have come down
// Takes health from a unit that has met a mine on `hex`, and sets the mine's FinalDamage. The same on every
// machine.
void HitByMine(UnitGO& unitGO, Unit& mine, const TileGO& hex);
int32_t GetDeterministicMineDamage(const UnitGO& unitGO, int32_t maxDamage, const TileGO& hex);
void CheckAAattackDroppedParatroopers(UnitGO& unitGO);
