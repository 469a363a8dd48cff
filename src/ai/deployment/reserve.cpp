/*
 * Holds the waiting units, the nation's towns with their danger, and the hexes where each unit may
 * enter, and does the placing and disbanding for the whole deployment. The constructor takes a
 * snapshot of all three, and Place keeps the entry hexes up to date afterwards. Placed or
 * disbanded units stay in the list, so whoever walks it must ask IsReady.
 */
#include "ai/deployment/reserve.h"

#include "ai/nation/market.h"
#include "ai/ranking.h"
#include "ai/situation.h"
#include "ai/surroundings.h"
#include "battle/army.h"
#include "battle/deployment_zone.h"
#include "battle/moves/deployment.h"
#include "battle/nation/holdings.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/absent_friend.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/towns.h"

namespace {

int32_t RateGroundUnit(const Unit& unit) {
    // An elite tank rates 4 + 1 = 5, as much as plain infantry.
    const int32_t bonus = int32_t(unit.IsEliteUnit) + int32_t(unit.IsPoliticalUnit);
    if (unit.FilterType == UnitFilters::Boat || unit.IsCommander) return 1 + bonus;
    if (unit.Type == UnitTypes::Artillery || unit.Type == UnitTypes::AA) return 2 + bonus;
    return (unit.Type == UnitTypes::Tank ? 4 : 5) + bonus;
}

int32_t RatePlane(const Unit& unit) {
    return unit.IsParatrooper ? 3 + int32_t(unit.IsEliteUnit) + int32_t(unit.IsPoliticalUnit) : 1;
}

VPDangerData RateTown(TileGO& town) {
    VPDangerData danger{&town};
    for (const Tile* tile : Utils::GetAllTilesInRadiusAround(*town.tile, 3)) {
        if (!tile->isVisible()) continue;
        const Unit *const below = tile->GroundUnit.get(), *const above = tile->AirUnit.get();
        // Enemies that cannot move threaten no town and are left out. Infantry, a tank and an
        // artillery piece in sight give a danger of 5 + 4 + 2 = 11, but only 2 enemies to match.
        if (IsEnemy(below) && below->MaxMP != 0) {
            danger.dangerValue += RateGroundUnit(*below);
            danger.enemyToMatch += below->Type == UnitTypes::Infantry || below->Type == UnitTypes::Tank;
        }
        if (IsEnemy(above) && above->MaxMP != 0) danger.dangerValue += RatePlane(*above);
    }
    return danger;
}

}  // namespace

bool IsReady(const Unit& unit) {
    return unit.IsReserve && !unit.IsDead && !IsInProduction(unit);
}

void Spawn(Situation& situation, const std::shared_ptr<Unit>& unit, TileGO& hex, const DeploymentZone& zone) {
    SpawnUnit(hex, unit, zone);
    // Adds to the total that DeployUnits has set, which therefore must be done before the first
    // Spawn.
    situation.currentUpkeepCost += unit->GetUpkeepCost(false);
}

bool MayDisbandUnit(const Unit& unit) {
    return unit.Lvl <= 2 && !unit.IsKillGoal && !StandsInForFriend(*unit.OwnerPlayer);
}

bool ShouldDisbandUnit(const Situation& situation, const Unit& unit) {
    const Player& player = *situation.player;
    if (!MayDisbandUnit(unit) || unit.Hero) return false;
    // A nation with less money than one turn's income disbands at once: 100 in hand against an
    // income of 150 is enough. Upkeep is only asked about after that, and only if the rules have
    // it.
    if (player.MoneyAmount < player.turnIncome) return true;
    return Rules::now().upkeep &&
           GetUpkeepToBaseIncomeRatio(situation, player) > GetUpkeepThresholdForAcceptingNewUnits(player);
}

void DisbandUnit(const std::shared_ptr<Unit>& unit) {
    Player& player = *unit->OwnerPlayer;
    // The flags make IsReady false for everyone who still holds the unit, such as Reserve.
    // RemoveUnit then takes it out of the player's list, so callers must walk a list of their own.
    unit->CurrHP = 0;
    unit->IsDead = true;
    unit->IsReserve = false;
    AddManpower(player, unit->manpowerCost);
    AddMoney(player, unit->GetPricePaid());
    RemoveUnit(player, *unit);
}

Reserve::Reserve(Situation& s) : situation(s), player(*s.player) {
    for (const Tile* town : Towns::now().victoryPoints) {
        if (town->ownerPlayer && town->OwnerName == player.Name) towns_.push_back(RateTown(*town->tileGO));
    }
    // Danger is sorted first and the primary objective last, so the objective outranks danger and
    // danger decides among equals.
    SortHighestFirst(towns_, [](const VPDangerData& danger) { return danger.dangerValue; });
    SortHighestFirst(towns_, [](const VPDangerData& danger) { return danger.town->tile->PrimaryObjective; });

    // A reference, so the sorting also reorders the player's own list. As the last sort weighs
    // most, infantry comes first, then AA, artillery and antitank, then the rest, each group by
    // falling cost.
    std::vector<std::shared_ptr<Unit>>& army = player.ListOfUnits;
    SortHighestFirst(army, [](const auto& unit) { return unit->Cost; });
    for (const Symbol family : {UnitFilters::Antitank, UnitFilters::Artillery, UnitFilters::AA})
        SortHighestFirst(army, [family](const auto& unit) { return unit->FilterType == family; });
    SortHighestFirst(army, [](const auto& unit) { return unit->Type == UnitTypes::Infantry; });

    for (const std::shared_ptr<Unit>& unit : army) {
        if (!IsReady(*unit)) continue;
        units_.push_back(unit);
        DeploymentZone zone = FindDeploymentZone(*unit);
        // A unit without an entry hex gets no zone but stays in units_, where it can still be
        // disbanded.
        if (!zone.hexes.empty()) zones_.insert(unit.get(), std::move(zone.hexes));
    }
}

bool Reserve::isEmpty() const {
    return std::none_of(units_.begin(), units_.end(), [](const auto& unit) { return IsReady(*unit); });
}

bool Reserve::HasZone(const Unit& unit) const {
    const OrderedSet<TileGO*>* const zone = zones_.find(&unit);
    return zone && !zone->empty();
}

bool Reserve::CanEnter(const Unit& unit, const TileGO& hex) const {
    const OrderedSet<TileGO*>* const zone = zones_.find(&unit);
    return zone && zone->contains(const_cast<TileGO*>(&hex));
}

void Reserve::Place(const std::shared_ptr<Unit>& unit, TileGO& hex) {
    Spawn(situation, unit, hex, {.hexes = {&hex}});
    zones_.remove(unit.get());
    // The hex is closed to all others, ground and air alike, so two units can't be sent to the
    // same place from these zones.
    for (auto& [other, zone] : zones_) zone.remove(&hex);
}
