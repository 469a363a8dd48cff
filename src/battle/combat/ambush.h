// Fights that nobody ordered: ambushes, mines, fire at paratroopers.
#pragma once

#include <cstdint>

class TileGO;
class UnitGO;

// True when the unit must stop before it enters the hex; an enemy there may open fire.
bool CheckForAmbush(UnitGO& unitGO, TileGO& tileAboutToEnterGO, TileGO& targetMoveTileGO,
                    bool weakToObstacles);
void CheckLandmineDrop(UnitGO& unitGO, bool sendRPC);
int32_t GetDeterministicMineDamage(const UnitGO& unitGO, int32_t maxDamage, const TileGO& hex);
void CheckAAattackDroppedParatroopers(UnitGO& unitGO);
