// Units on the map under edit: how they are put on a hex and taken away. Nothing is paid and nobody moves:
// the author sets the records as he wants them.
#pragma once

#include "core/refusal.h"

#include <memory>

struct GameData;
struct Unit;
class TileGO;

Refusal AskToPlace(const Unit& unit, const TileGO& hex);
Refusal PlaceUnit(const std::shared_ptr<Unit>& unit, TileGO& hex);  // out of the reserve
// For a unit that stood there when the map was saved: it isn't asked again whether it may.
void SpawnTheUnit(const std::shared_ptr<Unit>& unit, TileGO& hex);

void SendToReserve(TileGO& hex);  // both units of the hex
// Removes units for good. They are no longer goals, and units that can be bought only a few times can be
// bought again.
void RemoveUnits(TileGO& hex);
void RemoveUnitsFromTowns();
void RemoveAllUnits();  // those in reserve too

// Makes the list of units whose loss decides the scenario anew: those on the map first, then those in
// reserve.
void ListKillGoals(GameData& game);
