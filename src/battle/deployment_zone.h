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
    OrderedMap<TileGO*, Refusal> closed;      // sources that would take it, but not now
    OrderedMap<TileGO*, UnitGO*> builders;    // who would build the unit there
};
DeploymentZone FindDeploymentZone(const Unit& unit);  // for the current player
Refusal AskDeploy(const Unit& unit);                  // can it enter this turn?
Refusal AskPlaceToDeploy(const Unit& unit);           // will there be a place once it is made, or back?
bool CanDeployAnyone(const Player& player);           // whose turn it is
void PrepareSpawningZone(const Unit& unit);           // shows it to the person whose turn it is
QString WhyNotHere(const Unit& unit, TileGO& hex);    // outside its zone
