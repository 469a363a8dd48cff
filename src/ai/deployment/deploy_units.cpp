/*
 * Brings the AI nation's waiting units onto the map. DeployUnits first sets the running upkeep,
 * then places engineers' buildings, missiles and ship-borne planes, which have rules of their own.
 * What still waits goes to the border guards in peace or, at war, through a Reserve that serves
 * threatened towns before the others. The steps share one Situation, whose upkeep total grows with
 * each Spawn.
 */
#include "ai/deployment/reserve.h"
#include "ai/phases.h"
#include "ai/situation.h"
#include "ai/surroundings.h"
#include "battle/deployment_zone.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/tile.h"

namespace {

bool TouchesEnemy(const Tile& tile) {
    return std::any_of(tile.neighbours.begin(), tile.neighbours.end(),
                       [](const Tile* near) { return IsEnemy(near->GroundUnit.get()); });
}

// Places buildings that engineers raise, and missiles.
void Build(Situation& situation, const std::shared_ptr<Unit>& unit) {
    const DeploymentZone zone = FindDeploymentZone(*unit);
    for (TileGO* hex : zone.hexes) {
        // Only a supply depot is kept away from hexes beside an enemy. If no hex fits, the unit
        // stays in reserve.
        if (!unit->IsSupplyDepot || !TouchesEnemy(*hex->tile)) return Spawn(situation, unit, *hex, zone);
    }
}

bool CanCarry(const Unit& ship, const Unit& plane) {
    const bool isFit =
        (plane.CanBeRefueledOnCarrier && ship.IsCarrier) || (plane.IsCatapultPlane && ship.CanCatapultPlanes);
    // The ship must already stand on the map, and its hex must have no aircraft, so a ship takes
    // one plane at a time.
    return isFit && !ship.IsReserve && !ship.IsDead && ship.CurrHP != 0 && ship.unitGO &&
           ship.unitGO->tileGO && !ship.unitGO->tileGO->airUnitGO;
}

void PutOnShip(Situation& situation, const std::shared_ptr<Unit>& plane) {
    if (ShouldDisbandUnit(situation, *plane)) return DisbandUnit(plane);
    const auto& army = situation.player->ListOfUnits;
    const auto ship =
        std::find_if(army.begin(), army.end(), [&](const auto& unit) { return CanCarry(*unit, *plane); });
    if (ship == army.end()) return;
    TileGO& deck = *(*ship)->unitGO->tileGO;
    Spawn(situation, plane, deck, {.hexes = {&deck}});
}

void PlaceSpecialUnits(Situation& situation) {
    // A copy, because DisbandUnit takes units out of the player's own list while this loop runs.
    const auto army = situation.player->ListOfUnits;
    for (const std::shared_ptr<Unit>& unit : army) {
        if (!IsReady(*unit)) continue;
        if (unit->BuiltByEngineers || unit->IsMissile) {
            Build(situation, unit);
        } else if (unit->IsCatapultPlane || unit->CanBeRefueledOnCarrier) {
            PutOnShip(situation, unit);
        }
    }
}

}  // namespace

void DeployUnits(Situation& situation, bool forBorderGuarding) {
    Player& player = *situation.player;
    if ((!forBorderGuarding && !player.IsAtWar()) || !player.AreThereUnitsReadyForDeployment()) return;
    situation.currentUpkeepCost = player.CalculateTotalUnitsUpkeep(true);
    PlaceSpecialUnits(situation);
    if (forBorderGuarding && !player.IsAtWar()) {
        DeployBorderGuards(situation);
    } else {
        // Built only now, since the constructor collects the units that are still ready, among
        // them planes that found no ship.
        Reserve reserve(situation);
        ReinforceThreatenedTowns(reserve);
        PlaceRemainingReserve(reserve);
    }
}
