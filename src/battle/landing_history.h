// When history lets the nations of computer players land on foreign shores, and where. People land as they
// like.
#pragma once

#include "base/date.h"
#include "base/symbol.h"

struct Map;
struct Player;
struct Tile;
struct Unit;

namespace LandingHistory {

bool IsFollowedOn(const Map& map);                     // nations land when they did in history
bool MayLand(const Player& nation, bool isDesertWar);  // anywhere, now
// The western Allies come back to Europe step by step: by Africa and Italy to Normandy.
bool IsNextStep(Symbol country, Date date, const Tile& from, const Tile& town);
// Whether the unit may come from the reserve on that hex. Only hexes of the sea are ever closed.
bool MayEnter(const Player& nation, const Unit& unit, const Tile& coast);

}  // namespace LandingHistory
