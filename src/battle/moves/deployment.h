// Units from the reserve enter the map.
#pragma once

#include <memory>

struct Unit;
class TileGO;

// On a hex of `Session::listOfSpawnableTiles` (battle/deployment_zone.h). False when it can't stand there.
bool SpawnUnit(TileGO& hex, const std::shared_ptr<Unit>& unit, bool playSound, bool sendRPC,
               bool selectNextUnitToDeploy);
void BuildTile(TileGO& hex, const std::shared_ptr<Unit>& unit);  // the hex becomes what the unit stands for
