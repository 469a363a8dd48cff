// What one unit sees.
#pragma once

#include <vector>

struct Tile;
class UnitGO;

// False while peers are heard: they tell who has woken.
inline bool wakesSleepers = true;

// It looks around: hexes become visible, contacts are noted, sleepers wake. Never puts fog back.
void RemoveFogOfWarAroundUnit(UnitGO& unitGO);
// The same without a redraw, for passes over all units. Gives the hexes in sight.
std::vector<Tile*> LookAround(UnitGO& unitGO);
// Whether it sees for nobody whom the turn or the screen concerns, so that a pass over all units may leave it
// out.
bool IsLookInVain(const UnitGO& unitGO);
