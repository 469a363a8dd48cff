// Two friendly units side by side change places, and a supply unit fills up its neighbour.
#pragma once

#include <cstdint>

class UnitGO;

bool CanSwapUnits(const UnitGO& unitGO, const UnitGO* swapWithUnitGO);
void SwapUnits(UnitGO& unitGO, UnitGO& swapWithUnitGO);
void ConfirmationSwap(UnitGO& unitGO);  // with the selected unit, if they may

void ResupplyAlly(UnitGO& supplier, UnitGO& supplyTargetUnitGO);
int32_t GetResupplyAmount(int32_t current, int32_t max);
