#include "ai/phases.h"
#include "ai/situation.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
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
void FearHidden(Situation& s, const Unit& unit, bool isInTheAir) {
    if (unit.MaxMP == 0) return;
    if (isInTheAir) {
        s.enemyHasPlanes |= unit.Type == UnitTypes::Plane && !unit.IsParatrooper;
        return;
    }
    s.enemyHasTanks |= unit.Type == UnitTypes::Tank && unit.Armour > 0;
    s.enemyHasShips |= unit.FilterType == UnitFilters::Boat;
}

void LookAtUnit(Situation& s, const Unit& unit) {
    const TileGO* const hex = unit.unitGO ? unit.unitGO->tileGO : nullptr;
    if (!hex) return;
    const bool isInTheAir = hex->tile->AirUnit.get() == &unit;
    if (!isInTheAir && hex->tile->GroundUnit.get() != &unit) return;
    if (!hex->tile->isVisible()) {
        FearHidden(s, unit, isInTheAir);
    } else if (isInTheAir) {
        if (unit.OwnerPlayer) CountPlane(s, unit);
    } else if (IsEnemy(&unit)) {
        CountEnemyOnGround(s, unit);
    }
}

}  // namespace

void CountEnemyUnits(Situation& s) {
    ResetEnemyForces(s);
    if (!s.player->IsAtWar()) return;
    const GameData& game = GameData::Instance();
    for (const std::shared_ptr<Player>& player : game.listOfPlayers) {
        if (player->IsAtWarWith(s.player)) LookAtArmyOf(s, *player);
    }
    for (const std::shared_ptr<Player>& player : game.listOfPlayers) {
        for (const std::shared_ptr<Unit>& unit : player->ListOfUnits) LookAtUnit(s, *unit);
    }
    s.enemyHasPlanes |= s.numberOfEnemyPlanes > 0;
    s.enemyHasTanks |= s.numberOfEnemyTanks > 0;
    s.enemyHasShips |= s.numberOfEnemyShips > 0;
}
