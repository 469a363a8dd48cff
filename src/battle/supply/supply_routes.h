// How much of its supplies reaches a unit.
#pragma once

class UnitGO;

void CalculateSupplyRoute(UnitGO& unitGO);  // Unit::SupplyPercentage and, on land, the supply line
void DrawSupplyLine(const UnitGO& unitGO);
