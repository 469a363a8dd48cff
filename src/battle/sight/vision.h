// What one unit sees.
#pragma once

#include "base/ordered.h"
#include "core/world/sight.h"

struct Player;
class TileGO;
class UnitGO;

// The hexes where radar or sonar of the side that has the turn has found somebody
struct Contacts {
    OrderedSet<TileGO*> radarDetections;  // planes
    OrderedSet<TileGO*> sonarDetections;  // ships

    static Contacts& now();
};

// Clears the hex on the screen. What the nation that has the turn finds stays clear when the game is saved
// and opened again.
void LiftFog(TileGO& hex, const Player* finder, bool smooth);

// The unit looks around: hexes become visible, contacts are noted, sleepers wake. Never puts fog back.
void RemoveFogOfWarAroundUnit(UnitGO& unitGO);

// The same without a redraw, for passes over all units on the map. ViewersOf tells for whom a nation sees.
Sight::Viewers ViewersOf(const Player& nation);
void LookAround(UnitGO& unitGO, Sight::Viewers viewers);
