#include "ai/phases.h"
#include "ai/situation.h"
#include "battle/deployment_zone.h"
#include "battle/moves/deployment.h"
#include "core/players/player.h"
#include "core/session.h"
#include "units/unit.h"

void DeployUnits(Situation& situation, bool forBorderGuarding) {
    if (forBorderGuarding) return;
    const auto units = situation.player->ListOfUnits;
    for (const std::shared_ptr<Unit>& unit : units) {
        if (!unit->IsReserve || unit->TurnToProduce > 0 || unit->IsDead) continue;
        const DeploymentZone zone = PrepareSpawningZone(*unit);
        if (!zone.hexes.empty()) SpawnUnit(**zone.hexes.begin(), unit, false, true, false);
    }
    Session::now().listOfSpawnableTiles.clear();
}
