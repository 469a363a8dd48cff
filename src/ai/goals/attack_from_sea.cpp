/*
 * Chooses where a warship goes to fight. Survey looks over all that the ship could fire at and
 * sorts it into the lists of the search, and AttackFromSea then tries them in turn: a free town, a
 * sure kill, flight, prey at sea and at last targets ashore. The lists are filled only if Survey
 * finds no free town, and later goals read some of them.
 */
#include "ai/goals/attack_positions.h"
#include "ai/goals/steps.h"
#include "ai/ranking.h"
#include "ai/surroundings.h"
#include "battle/combat/damage_breakdown.h"
#include "battle/sight/vision.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"

namespace {

void NoteTarget(GoalSearch& search, TileGO& hex) {
    UnitGO& target = *hex.groundUnitGO;
    const Unit& unit = *target.unit;
    // Capital ships other than carriers and submarines enter no damage list. An enemy one is noted
    // only if the ship can sink it.
    const bool isCapital = unit.IsCarrier || unit.IsConvoy || UnitWords::HasBattle(unit.Name);
    if (!IsEnemy(&unit)) {
        // Carriers and battleships don't escort others.
        const bool mayEscort = !search.unit.IsCarrier && !UnitWords::HasBattle(search.unit.Name);
        if (isCapital && !unit.IsSubmarine && mayEscort && IsFriend(&unit))
            search.friendliesToEscort.push_back(&hex);
        return;
    }
    const int32_t damage = GetPotentialDamage(search.unit, &target).FinalDamage;
    if (unit.IsSubmarine) {
        search.submarineDamage.insert(&hex, damage);
    } else if (unit.IsCarrier) {
        search.carrierDamage.insert(&hex, damage);
    } else if (!isCapital) {
        (unit.IsOnBoat ? search.landingCraftsDamage : search.groundDamage).insert(&hex, damage);
    }
    if (damage >= unit.CurrHP) search.unitsWeCanKill.insert(&target, unit.Cost);
}

void LookAt(GoalSearch& search, const Tile& tile) {
    TileGO& hex = *tile.tileGO;
    if (tile.unreachable) return;
    // Sonar contacts are noted even where the hex itself is out of sight, so this comes before the
    // test of visibility.
    if (IsEnemy(tile.GroundUnit.get()) && Contacts::now().sonarDetections.contains(&hex))
        search.sonarSignals.push_back(&hex);
    if (tile.isVisible() && hex.groundUnitGO && &hex != &search.hex) NoteTarget(search, hex);
}

// Notes the targets in reach. A free town in reach ends the survey: the richest one.
TileGO* Survey(GoalSearch& search) {
    const Lent<TileMarks> seen(search.situation.memory->marks);
    std::vector<TileGO*> reachable = search.reachable;
    // Puts the richest hexes first, so the first free town found below is also the richest.
    SortHighestFirst(reachable, [](const TileGO* hex) { return hex->tile->MoneyProductionPerTurn; });
    std::vector<Tile*> inRange;
    seen->begin(GameData::Instance().map->links.size());
    for (TileGO* hex : reachable) {
        const Tile& tile = *hex->tile;
        if (tile.unreachable) continue;
        if (tile.IsVictoryPoint && search.IsEnemyVP(*hex) && !tile.GroundUnit) return hex;
        Utils::GetAllTilesInRadiusAround(*hex->tile, search.unit.Range, inRange);
        for (const Tile* near : inRange) {
            // The ranges of neighbouring hexes overlap. The marks let each hex be looked at once,
            // or the same friend would be listed for escort many times.
            if (seen->mark(near->index)) LookAt(search, *near);
        }
    }
    return nullptr;
}

TileGO* Hunt(const GoalSearch& search, const OrderedMap<TileGO*, int32_t>& prey) {
    for (const auto& [target, damage] : HighestFirst(prey)) {
        // Sorted by falling damage, so after the first 0 nothing useful follows.
        if (damage == 0) break;
        if (TileGO* const hex = FindHexToFireFrom(search, *target)) return hex;
    }
    return nullptr;
}

TileGO* HuntByKind(GoalSearch& search) {
    const Unit& ship = search.unit;
    // Destroyers go for submarines before carriers. Only a submarine goes on to landing craft.
    TileGO* hex = ship.IsDestroyer ? Hunt(search, search.submarineDamage) : nullptr;
    if (!hex && !ship.IsCarrier) hex = Hunt(search, search.carrierDamage);
    if (hex || !ship.IsSubmarine) return hex;
    hex = Hunt(search, search.landingCraftsDamage);
    // Without prey the submarine lies in wait on the enemy's sea lanes.
    if (!hex) {
        // Changes the shared list of towns, so goals that run after this one see the new order
        // too.
        search.enemyVPsByDistance.putFirst(
            [](const TileGO& town) { return town.tile->enumType == TileTypes::SEA; });
    }
    return hex;
}

TileGO* Bombard(GoalSearch& search) {
    for (const auto& [target, damage] : HighestFirst(search.groundDamage)) {
        if (damage == 0) break;
        const Unit& unit = *target->groundUnitGO->unit;
        // A submarine keeps clear of destroyers with more than half their health.
        if (search.unit.IsSubmarine && unit.IsDestroyer && unit.GetHPPercent(false) > 0.5f) continue;
        TileGO* const hex = FindHexToFireFrom(search, *target);
        // Less than a tenth of the target's health is a scratch: 5 of 60 is about 0.08 and is
        // passed over, 9 of 60 is 0.15 and is worth firing. Boats are exempt.
        const bool isScratch = unit.Type != UnitTypes::Boat && float(damage) / float(unit.CurrHP) < 0.1f;
        if (!isScratch && hex) return hex;
        // Kept for later instead of fired at now. If no firing hex was found this stays null, and
        // the next scratch may fill it.
        if (isScratch && !search.weakShoreTarget) search.weakShoreTarget = hex;
    }
    return nullptr;
}

}  // namespace

Goal AttackFromSea(GoalSearch& search) {
    if (TileGO* const town = Survey(search)) return GoTo(*town);
    // A sure kill comes before flight, so even a ship in danger takes it if it can reach a firing
    // hex.
    for (const auto& [enemy, cost] : HighestFirst(search.unitsWeCanKill)) {
        if (TileGO* const hex = FindHexToFireFrom(search, *enemy->tileGO)) return GoTo(*hex);
    }
    if (const Goal flight = FleeToSurvive(search); flight.kind != Goal::Kind::AskNext) return flight;
    if (TileGO* const hex = HuntByKind(search)) return GoTo(*hex);
    // Carriers and convoys don't come close to shell the shore.
    if (search.unit.IsCarrier || search.unit.IsConvoy) return AskNext;
    TileGO* const hex = Bombard(search);
    return hex ? GoTo(*hex) : AskNext;
}
