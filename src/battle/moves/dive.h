// Submarines go below, and come up.
#pragma once

#include "core/refusal.h"

struct Unit;
class UnitGO;

Refusal AskToGoBelow(const Unit& submarine);  // why it can't dive this turn, or not again once it comes up
Refusal AskDive(const UnitGO& unitGO);        // why the submarine can't dive or surface now
void DiveUndiveSubmarine(UnitGO& unitGO);
