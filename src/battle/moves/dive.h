// Submarines go below, and come up.
#pragma once

#include "core/refusal.h"

class UnitGO;

Refusal AskDive(const UnitGO& unitGO);  // why the submarine can't dive or surface now
void DiveUndiveSubmarine(UnitGO& unitGO);
