#include "ai/phases.h"
#include "ai/situation.h"
#include "ai/surroundings.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "units/unit.h"
#include "units/unit_words.h"

namespace {

void ResetEnemyForces(Situation& s) {
    for (int32_t* number :
         {&s.numberOfEnemyPlanes, &s.numberOfEnemyFighters, &s.numberOfEnemyHeavyBombers,
          &s.numberOfEnemyTorpedoBombers, &s.numberOfAlliedFighters, &s.numberOfEnemyShips,
          &s.numberOfEnemySubmarines, &s.numberOfEnemyTanks, &s.numberOfEnemyAT, &s.numberOfEnemyLandMines}) {
        *number = 0;
    }
    s.enemyHasTanks = s.enemyHasPlanes = s.enemyHasShips = false;
}

// Everybody knows what kinds of arms a nation has.
void LookAtArmyOf(Situation& s, const Player& enemy) {
    for (const std::shared_ptr<Unit>& unit : enemy.ListOfUnits) {
        if (unit->MaxMP == 0 || unit->IsOnBoat || unit->IsParatrooper) continue;
        if (unit->Type == UnitTypes::Plane) {
            s.enemyHasPlanes = true;
        } else if (unit->Type == UnitTypes::Tank) {
            s.enemyHasTanks = true;
        } else if (unit->FilterType == UnitFilters::Boat) {
            s.enemyHasShips = true;
        }
    }
}

void CountPlane(Situation& s, const Unit& plane) {
    if (plane.MaxMP == 0 || plane.IsParatrooper || plane.IsRecon || plane.IsSupplyShip) return;
    const bool isFighter = plane.FilterType == UnitFilters::Fighter;
    if (!IsEnemy(&plane)) {
        if (isFighter && IsFriend(&plane)) ++s.numberOfAlliedFighters;
        return;
    }
    ++s.numberOfEnemyPlanes;
    if (isFighter) {
        ++s.numberOfEnemyFighters;
        return;
    }
    if (plane.FilterType == UnitFilters::Bomber) ++s.numberOfEnemyHeavyBombers;
    if (plane.HasTorpedo) ++s.numberOfEnemyTorpedoBombers;
}

void CountEnemyOnGround(Situation& s, const Unit& unit) {
    if (unit.FilterType == UnitFilters::Boat) {
        ++s.numberOfEnemyShips;
        if (unit.IsSubmarine) ++s.numberOfEnemySubmarines;
    } else if (unit.IsMine) {
        ++s.numberOfEnemyLandMines;
    } else if (unit.Type == UnitTypes::Tank && unit.MaxMP > 0) {
        ++s.numberOfEnemyTanks;
    }
    if (unit.FilterType == UnitFilters::Antitank) ++s.numberOfEnemyAT;  // tank destroyers too
}

// What may hide in the fog is feared, whoever owns it.
void FearHidden(Situation& s, const Tile& tile) {
    const Unit* const above = tile.AirUnit.get();
    if (above && above->Type == UnitTypes::Plane && above->MaxMP > 0 && !above->IsParatrooper)
        s.enemyHasPlanes = true;
    const Unit* const below = tile.GroundUnit.get();
    if (!below || below->MaxMP == 0) return;
    if (below->Type == UnitTypes::Tank && below->Armour > 0) s.enemyHasTanks = true;
    if (below->FilterType == UnitFilters::Boat) s.enemyHasShips = true;
}

}  // namespace

void CountEnemyUnits(Situation& s) {
    ResetEnemyForces(s);
    if (!s.player->IsAtWar()) return;
    const GameData& game = GameData::Instance();
    for (const std::shared_ptr<Player>& player : game.listOfPlayers) {
        if (player->IsAtWarWith(s.player)) LookAtArmyOf(s, *player);
    }
    for (const std::shared_ptr<Tile>& tile : game.map->TilesTable) {
        if (!tile->GroundUnit && !tile->AirUnit) continue;
        if (!tile->isVisible) {
            FearHidden(s, *tile);
            continue;
        }
        if (tile->AirUnit && tile->AirUnit->OwnerPlayer) CountPlane(s, *tile->AirUnit);
        if (IsEnemy(tile->GroundUnit.get())) CountEnemyOnGround(s, *tile->GroundUnit);
    }
    s.enemyHasPlanes |= s.numberOfEnemyPlanes > 0;
    s.enemyHasTanks |= s.numberOfEnemyTanks > 0;
    s.enemyHasShips |= s.numberOfEnemyShips > 0;
}
