// Where a unit of the reserve may enter the map this turn. The reserve panel, the computer player and
// deployments themselves ask here.
#pragma once

#include "base/ordered.h"

#include <cstdint>

struct Tile;
struct Unit;
class TileGO;
class UnitGO;

struct DeploymentZone {
    OrderedSet<TileGO*> hexes;
    OrderedMap<TileGO*, int32_t> countdowns;  // sources that open in so many turns
    OrderedMap<TileGO*, UnitGO*> builders;    // who would build the unit there
};
DeploymentZone FindDeploymentZone(const Unit& unit);  // for the current player
// The same for SpawnUnit: fills Session::listOfSpawnableTiles. For a person the map shows it.
DeploymentZone PrepareSpawningZone(const Unit& unit);

// These count on the players' "given player" flags.
bool CanDeployUnitToTile(const Unit& unit, const Tile& tile, bool sourceIsReinforcementTile);
bool IsTileBesieged(const Tile& tile, const Unit& unit);
