// What a unit's place on the map and the units around it add to its attack.
#pragma once

#include <cstdint>

class TileGO;
class UnitGO;
enum class DamageTypes : uint8_t;

// The bonus of the best commander in reach: 0.1 is a tenth more
float ApplyCommandersBonuses(const UnitGO& unitGO, DamageTypes damageType);
float ApplyCombinedArmsBonus(const UnitGO& unitGO, const TileGO& tileOfUnitBeingAttacked);
float ApplyReconAttackBonus(const UnitGO& unitGO, const TileGO& targetTileGO);
int32_t CalculateEncirclement(const UnitGO& unitGO);  // enemies around it
