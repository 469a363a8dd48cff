// What one unit sees.
#pragma once

class UnitGO;

// It looks around: hexes become visible, contacts are noted, sleepers wake. Never puts fog back.
void RemoveFogOfWarAroundUnit(UnitGO& unitGO);
