// Submarines go below, and come up.
#pragma once

#include "core/refusal.h"

class UnitGO;

Refusal AskDive(const UnitGO& unitGO);  // or to surface
void DiveUndiveSubmarine(UnitGO& unitGO);
