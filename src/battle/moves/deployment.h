// Units from the reserve enter the map.
#pragma once

#include "battle/deployment_zone.h"

#include <memory>

struct SpawnOptions {
    bool playSound = false;
    bool selectNextUnitToDeploy = false;  // for the person at the reserve panel
};
// Puts the unit on a hex of `zone`: FindDeploymentZone's, or whatever the caller allows. False when the unit
// can't stand there.
bool SpawnUnit(TileGO& hex, const std::shared_ptr<Unit>& unit, const DeploymentZone& zone,
               SpawnOptions options = {});
// The hex becomes what the unit stands for. False when no terrain has that name any more.
bool BuildTile(TileGO& hex, const std::shared_ptr<Unit>& unit);
