/*
 * Sends reserve units to the towns that need them most. ReinforceThreatenedTowns picks the towns,
 * and Reinforce walks the reserve in its placing order, looking for a hex in or beside the town
 * that the unit may enter and where it is of use. The count of defenders is kept in the town's
 * VPDangerData and taken afresh at each call, so units placed in the first pass count in the
 * second.
 */
#include "ai/deployment/reserve.h"
#include "ai/ranking.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

constexpr int32_t kFrontIsNear = 10;

bool IsBalloon(const Unit& unit) {
    return unit.Type == UnitTypes::Plane && unit.GetNameToLower().contains("balloon");
}

// The first enemy of that class in sight, around the hex.
const Unit* FindEnemyAround(Tile& tile, Symbol type) {
    // Stops at the first match, so callers that compare armour judge by this one unit, even if a
    // heavier one stands further on.
    for (const Tile* near : Utils::GetAllTilesInRadiusAround(tile, 2)) {
        if (!near->isVisible()) continue;
        for (const Unit* unit : {near->GroundUnit.get(), near->AirUnit.get()}) {
            if (IsEnemy(unit) && unit->Type == type) return unit;
        }
    }
    return nullptr;
}

// Looks at the hex itself and its neighbours, to spread units of one kind over the front.
bool IsThereSimilarUnitAround(Tile& tile, const Unit& unit) {
    const std::vector<Tile*> around = Utils::GetAllTilesInRadiusAround(tile, 1);
    return std::any_of(around.begin(), around.end(), [&unit](const Tile* near) {
        const Unit* const other = near->isVisible() ? near->GroundUnit.get() : nullptr;
        return IsFriend(other) && other->FilterType == unit.FilterType;
    });
}

bool IsUsefulThere(const Unit& unit, Tile& tile) {
    if (IsBalloon(unit))
        return tile.Capturable && tile.MoneyProductionPerTurn >= 15 && tile.NumberOfTurnsAtLowProd == 0;
    // Damage has to exceed armour: 8 against 8 does not count. Without a tank the answer is false,
    // so tank hunters go only where an enemy tank is seen.
    const auto hurts = [&unit](const Unit* tank) { return tank && unit.HardDamage > tank->GetArmour(); };
    if (unit.FilterType == UnitFilters::AA)
        return FindEnemyAround(tile, UnitTypes::Plane) && !IsThereSimilarUnitAround(tile, unit);
    const bool isTankHunter = unit.FilterType == UnitFilters::Antitank ||
                              (unit.Type == UnitTypes::Infantry && unit.Name.text().contains("AT"));
    if (isTankHunter)
        return hurts(FindEnemyAround(tile, UnitTypes::Tank)) && !IsThereSimilarUnitAround(tile, unit);
    if (unit.FilterType == UnitFilters::Artillery)
        return tile.IsVictoryPoint || !AreThereEnemiesAround(*tile.tileGO, 1, false, true);
    if (unit.Type != UnitTypes::Tank) return true;
    // Unlike a tank hunter, a tank may also go where no enemy tank is in sight; if there is one,
    // it must be able to hurt it.
    const Unit* const tank = FindEnemyAround(tile, UnitTypes::Tank);
    return (!tank || hurts(tank)) && !IsThereSimilarUnitAround(tile, unit);
}

// The town itself first, then the hexes around by cover; tanks like open ground.
std::vector<Tile*> PlacesAround(const Unit& unit, Tile& town) {
    // The sorts run from the weakest key to the strongest, so each must keep the order of equal
    // hexes. Swapping them would let cover outrank the town itself.
    std::vector<Tile*> places = Utils::GetAllTilesInRadiusAround(town, 1);
    if (unit.Type == UnitTypes::Plane) {
        SortHighestFirst(
            places, [](const Tile* tile) { return !tile->GroundUnit || IsFriend(tile->GroundUnit.get()); });
    } else {
        // The sign turns the order round. With modificators of 10 and 30, a tank compares 10 and
        // 30 and tries the 10 first; infantry compares -10 and -30 and tries the 30 first.
        const int32_t sign = unit.Type == UnitTypes::Tank ? 1 : -1;
        SortLowestFirst(places, [sign](const Tile* tile) { return sign * tile->DamageModificator; });
    }
    SortHighestFirst(places, [](const Tile* tile) { return tile->IsVictoryPoint; });
    return places;
}

bool IsNearFront(Tile& town) {
    const std::vector<Tile*> around = Utils::GetAllTilesInRadiusAround(town, kFrontIsNear);
    return std::any_of(around.begin(), around.end(), [](const Tile* tile) {
        return (tile->terrainOwner && tile->terrainOwner->isAtWarWithCurrentPlayer) || IsEnemyOnTile(*tile);
    });
}

bool IsMatch(const Unit& unit) {
    return unit.Type == UnitTypes::Infantry || unit.Type == UnitTypes::Tank;
}

// Counts the nation's own infantry and tanks within three hexes, but no allies. A unit that sits
// in another town is left out, as it has that town to hold.
int32_t CountDefenders(const Reserve& reserve, Tile& town) {
    const std::vector<Tile*> around = Utils::GetAllTilesInRadiusAround(town, 3);
    return int32_t(std::count_if(around.begin(), around.end(), [&](const Tile* tile) {
        const Unit* const unit = tile->GroundUnit.get();
        const bool isOtherTown = tile->IsVictoryPoint && tile != &town;
        return unit && !isOtherTown && IsMatch(*unit) && unit->OwnerName == reserve.player.Name;
    }));
}

// Damaged units, staffs, trains and units that cannot move are left for PlaceRemainingReserve.
bool MayReinforce(const Unit& unit) {
    return IsReady(unit) && unit.MaxMP != 0 && unit.CurrHP >= unit.MaxHP && !unit.IsCommander &&
           !unit.IsArmouredTrain;
}

void Reinforce(Reserve& reserve, VPDangerData& danger, bool isOneEnough) {
    Tile& town = *danger.town->tile;
    danger.matchingUnitsDeployed = CountDefenders(reserve, town);
    for (const std::shared_ptr<Unit>& unit : reserve.units()) {
        if (!MayReinforce(*unit)) continue;
        // With two enemies to match and one defender found, one infantry unit raises the count to
        // 2 and the next candidate ends the loop. Guns and planes may be placed too but don't
        // raise it. If enemyToMatch is 0, this test never ends the loop.
        if (danger.enemyToMatch >= 1 && danger.matchingUnitsDeployed >= danger.enemyToMatch) return;
        if (ShouldDisbandUnit(reserve.situation, *unit)) {
            DisbandUnit(unit);
            continue;
        }
        // Comes after the disbanding, so even a unit with nowhere to enter can be given up for its
        // cost.
        if (!reserve.HasZone(*unit)) continue;
        const std::vector<Tile*> places = PlacesAround(*unit, town);
        const auto place = std::find_if(places.begin(), places.end(), [&](Tile* tile) {
            return reserve.CanEnter(*unit, *tile->tileGO) && IsUsefulThere(*unit, *tile);
        });
        if (place == places.end()) continue;
        danger.matchingUnitsDeployed += IsMatch(*unit);
        reserve.Place(unit, *(*place)->tileGO);
        if (isOneEnough) return;
    }
}

}  // namespace

// First one unit for each empty town near the front, then as many as the enemy has.
void ReinforceThreatenedTowns(Reserve& reserve) {
    for (const bool isFirstPass : {true, false}) {
        for (VPDangerData& danger : reserve.towns()) {
            // The first pass ignores danger and serves only empty towns near the front. The second
            // also takes towns in danger that already have a garrison.
            const bool isThreatened = !isFirstPass && danger.dangerValue > 0;
            if (!isThreatened && (danger.town->groundUnitGO || !IsNearFront(*danger.town->tile))) continue;
            Reinforce(reserve, danger, isFirstPass);
            if (reserve.isEmpty()) break;
        }
    }
}
