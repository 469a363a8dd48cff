/*
 * Rebuilds what the nation in turn knows of enemy arms; in peace everything stays zero and false.
 * A first pass over the nations at war with it notes which kinds of arms they own, seen or not. A
 * second pass goes through the units of all nations: those in sight are counted, those in the fog
 * can only raise a flag. Counts are turned into flags at the end, so a count of planes, tanks or
 * ships above zero always has its flag set.
 */
#include "ai/phases.h"
#include "ai/situation.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

namespace {

// All nations know what kinds of arms another has.
void LookAtArmyOf(EnemyForces& enemies, const Player& enemy) {
    for (const std::shared_ptr<Unit>& unit : enemy.ListOfUnits) {
        // Units that can't move, are aboard a boat or are paratroopers don't give away a kind of
        // arms.
        if (unit->MaxMP == 0 || unit->IsOnBoat || unit->IsParatrooper) continue;
        if (unit->Type == UnitTypes::Plane) {
            enemies.hasPlanes = true;
        } else if (unit->Type == UnitTypes::Tank) {
            enemies.hasTanks = true;
        } else if (unit->FilterType == UnitFilters::Boat) {
            enemies.hasShips = true;
        }
    }
}

void CountPlane(EnemyForces& enemies, const Unit& plane) {
    if (plane.MaxMP == 0 || plane.IsParatrooper || plane.IsRecon || plane.IsSupplyShip) return;
    const bool isFighter = plane.FilterType == UnitFilters::Fighter;
    // Planes of friends get this far because their fighters count as an answer to the enemy's;
    // those of other nations are dropped.
    if (!IsEnemy(&plane)) {
        if (isFighter && IsFriend(&plane)) ++enemies.fightersAgainst;
        return;
    }
    ++enemies.planes;
    if (isFighter) {
        ++enemies.fighters;
        return;
    }
    // One plane can raise both counts, or neither and show up only in the total.
    if (plane.FilterType == UnitFilters::Bomber) ++enemies.heavyBombers;
    if (plane.HasTorpedo) ++enemies.torpedoBombers;
}

void CountEnemyOnGround(EnemyForces& enemies, const Unit& unit) {
    if (unit.FilterType == UnitFilters::Boat) {
        ++enemies.ships;
        if (unit.IsSubmarine) ++enemies.submarines;
    } else if (unit.IsMine) {
        ++enemies.landMines;
    } else if (unit.Type == UnitTypes::Tank && unit.MaxMP > 0) {
        ++enemies.tanks;
    }
    // Stands outside the chain above, so a mobile unit of type Tank in the Antitank family adds
    // one to tanks and one to antitanks.
    if (unit.FilterType == UnitFilters::Antitank) ++enemies.antitanks;  // tank destroyers too
}

// Units that may hide in the fog are feared, whoever owns them.
void FearHidden(EnemyForces& enemies, const Unit& unit, bool isInTheAir) {
    if (unit.MaxMP == 0) return;
    if (isInTheAir) {
        enemies.hasPlanes |= unit.Type == UnitTypes::Plane && !unit.IsParatrooper;
        return;
    }
    // In the fog a tank needs armour to be feared, a condition that LookAtArmyOf doesn't set.
    enemies.hasTanks |= unit.Type == UnitTypes::Tank && unit.Armour > 0;
    enemies.hasShips |= unit.FilterType == UnitFilters::Boat;
}

void LookAtUnit(EnemyForces& enemies, const Unit& unit) {
    const TileGO* const hex = unit.unitGO ? unit.unitGO->tileGO : nullptr;
    if (!hex) return;
    const bool isInTheAir = hex->tile->AirUnit.get() == &unit;
    // The hex must hold this very unit in one of its two slots, otherwise the unit is passed over.
    if (!isInTheAir && hex->tile->GroundUnit.get() != &unit) return;
    if (!hex->tile->isVisible()) {
        FearHidden(enemies, unit, isInTheAir);
    } else if (isInTheAir) {
        if (unit.OwnerPlayer) CountPlane(enemies, unit);
    } else if (IsEnemy(&unit)) {
        CountEnemyOnGround(enemies, unit);
    }
}

}  // namespace

void CountEnemyUnits(Situation& s) {
    EnemyForces& enemies = s.enemies = {};
    if (!s.player->IsAtWar()) return;
    const GameData& game = GameData::Instance();
    for (const std::shared_ptr<Player>& player : game.listOfPlayers) {
        // The relation is asked of s.player here, but IsEnemy and IsFriend use the current
        // player's flags, so both have to be the same nation.
        if (player->IsAtWarWith(s.player)) LookAtArmyOf(enemies, *player);
    }
    for (const std::shared_ptr<Player>& player : game.listOfPlayers) {
        for (const std::shared_ptr<Unit>& unit : player->ListOfUnits) LookAtUnit(enemies, *unit);
    }
    // Adds what the first pass skipped, such as a ship in sight with no movement points.
    enemies.hasPlanes |= enemies.planes > 0;
    enemies.hasTanks |= enemies.tanks > 0;
    enemies.hasShips |= enemies.ships > 0;
}
