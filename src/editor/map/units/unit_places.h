// Units on the map under edit: how they come to stand on a hex and how they leave it again. An author gives
// no orders: nothing is paid, nobody moves, the records simply are as he wants them.
#pragma once

#include "core/refusal.h"

#include <memory>

struct GameData;
struct Unit;
class TileGO;

Refusal AskToPlace(const Unit& unit, const TileGO& hex);
Refusal PlaceUnit(const std::shared_ptr<Unit>& unit, TileGO& hex);  // out of the reserve
// One that stood there when the map was saved: whoever put it there knew that it may.
void SpawnTheUnit(const std::shared_ptr<Unit>& unit, TileGO& hex);

void SendToReserve(TileGO& hex);  // both of its units
// For good. Goals are no longer goals, and what can be bought a few times only can be bought again.
void RemoveUnits(TileGO& hex);
void RemoveUnitsFromTowns();
void RemoveAllUnits();  // those in reserve too

// The units whose loss decides the scenario, anew: those on the map first, then those in reserve.
void ListKillGoals(GameData& game);
