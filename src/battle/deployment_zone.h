// Where a unit of the reserve may enter the map this turn. The reserve panel, the computer player and
// deployments themselves ask here.
#pragma once

#include "base/ordered.h"
#include "core/refusal.h"

#include <QString>

#include <cstdint>

struct Player;
struct Unit;
class TileGO;
class UnitGO;

struct DeploymentZone {
    OrderedSet<TileGO*> hexes;
    OrderedMap<TileGO*, int32_t> countdowns;  // sources that open in so many turns
    OrderedMap<TileGO*, Refusal> closed;      // sources that would take the unit, but not now
    OrderedMap<TileGO*, UnitGO*> builders;    // the units that would build it there
};
DeploymentZone FindDeploymentZone(const Unit& unit);  // for the current player
Refusal AskDeploy(const Unit& unit);                  // can the unit enter this turn?
Refusal AskPlaceToDeploy(const Unit& unit);           // will there be a place once the unit is made, or back?
bool CanDeployAnyone(const Player& player);           // for the player whose turn it is
void PrepareSpawningZone(const Unit& unit);           // shows the zone to the person whose turn it is
QString WhyNotHere(const Unit& unit, TileGO& hex);    // for a hex outside the unit's zone
