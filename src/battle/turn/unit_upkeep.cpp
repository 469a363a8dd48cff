/*
 * Applies what a change of turns does to the units of the player in Turn::now().currPlayer: fuel
 * burnt, supplies bought, wounds healed, and units sent off the map. Apart from ReturnToReserve,
 * which takes a single unit, the public functions walk that player's ListOfUnits, so they must run
 * while he is still, or already, the current player. SufferBadWeather relies on
 * Turn::now().isBadWeather, which ManageWeather sets, so the weather has to be settled first. Fuel
 * is CurrAutonomy throughout, and an airport around the hex spares it for planes.
 */
#include "battle/turn/unit_upkeep.h"

#include "base/log.h"
#include "base/numbers.h"
#include "battle/army.h"
#include "battle/moves/closed_way.h"
#include "battle/moves/kept_waypoints.h"
#include "battle/moves/transport.h"
#include "battle/places_around.h"
#include "battle/supply/service.h"
#include "battle/supply/supply_routes.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/scope.h"
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/kept_words.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "ports/peers.h"

namespace {

constexpr int kFirstYearOfEngines = 1900;  // until then planes are balloons, and need no fuel

bool HasEngines() {
    return GameData::Instance().map->Date.year() >= kFirstYearOfEngines;
}

// River hexes and bridges carry an army without ice too, so a thaw there drives nobody away.
bool IsAtWater(const Tile& tile) {
    return tile.Type == "River" || tile.Bridge;
}

}  // namespace

void SpendFuelOfParkedPlanes() {
    if (Rules::now().infiniteAmmoAndFuel) return;
    for (const std::shared_ptr<Unit>& plane : Turn::now().currPlayer->ListOfUnits) {
        if (plane->HasMoved || !plane->unitGO || !plane->unitGO->tileGO) continue;
        const Tile& tile = *plane->unitGO->tileGO->tile;
        // The list holds units of every kind. Only one that fills the air slot of its hex is a
        // plane aloft here, so ground units and ships drop out.
        if (tile.AirUnit != plane) continue;
        if (HasEngines() && plane->CurrAutonomy >= 1 && !IsThereACertainTileAround(tile, Places::Airport)) {
            --plane->CurrAutonomy;
        }
        // Lifts a negative value back to 0. A plane with 1 left goes to 0 and stays there, as the
        // test above needs at least 1.
        plane->CurrAutonomy = std::max<int16_t>(plane->CurrAutonomy, 0);
    }
}

void ManageAutoResupply(bool endOfTurn) {
    Player& player = *Turn::now().currPlayer;
    // A copy, so that sorting does not reorder the player's own list.
    auto units = player.ListOfUnits;
    // Dear units are served first, so that they get what money there is. Units of equal cost keep
    // their order.
    std::stable_sort(units.begin(), units.end(), [](auto& a, auto& b) { return a->Cost > b->Cost; });
    SupplyRoutes routes(player);
    for (const std::shared_ptr<Unit>& unit : units) {
        if (player.MoneyAmount <= 0) return;
        if (unit->IsReserve || !unit->AutoSupplies || !unit->unitGO) continue;
        const int32_t money = player.MoneyAmount;
        routes.Calculate(*unit->unitGO);
        // Healing comes before ammunition and fuel, so whatever it costs is no longer there for
        // them.
        if (endOfTurn) Heal(*unit);
        ResupplyAmmoAndFuel(*unit);
        // The counter is redrawn only if something was paid for.
        if (player.MoneyAmount != money && unit->unitGO) unit->unitGO->UpdateCounter();
    }
}

namespace {

// Whether the unit stands on the land of a nation that is neither friend nor enemy, where it may not stay.
bool IsOnForeignLand(const Unit& unit, const Tile& tile) {
    if (tile.enumType == TileTypes::SEA || !unit.OwnerPlayer) return false;
    const Player& owner = *unit.OwnerPlayer;
    const Player* host = tile.terrainOwner;
    // Land without an owner is closed only to a nation of the default faction for which IsPersons
    // is false.
    if (!host) return owner.Faction == Player::DEFAULT_FACTION && !IsPersons(owner);
    if (host->Name == owner.Name || host->Country == "Neutral") return false;
    // An ally's land is open, and so is an enemy's, since war is fought there. What remains is a
    // third nation at peace.
    return !host->IsAlliedWith(&owner) && !owner.IsAtWarWith(host);
}

// Whether a ship is frozen in, or the ice under an army has melted.
bool HasLostItsGround(Unit& unit, const Tile& tile) {
    if (unit.Type == UnitTypes::Plane || !tile.CanFreezeInWinter) return false;
    if (!GameData::Instance().map->IsWinter) {
        // After the thaw an army on foot loses its hex unless that is a river or bridge. Ships and
        // units aboard one float again.
        return !unit.IsOnBoat && !IsAtWater(tile) && unit.FilterType != UnitFilters::Boat;
    }
    // In winter a real ship is frozen in and must go, but an army carried by ship just steps off
    // onto the ice below. So this question can change the unit.
    if (!unit.IsOnBoat) return unit.FilterType == UnitFilters::Boat;
    unit.EmbarkDisembarkBoat();
    unit.unitGO->SetSprite();
    return false;
}

}  // namespace

void ReturnToReserve(Unit& unit, const char* reason) {
    Log::Info(unit.Name.text() + " of " + unit.OwnerName.text() + " returns to the reserve: " + reason);
    // The halt is told before the unit goes to the reserve, while it still has its hex.
    if (unit.unitGO && unit.unitGO->tileGO) TellOfHalt(unit, WriteWords({"btn-to reserve"}));
    GoToReserve(unit, 2);
}

void RefreshUnitsOfNewPlayer() {
    // The master's events may have changed whose land a unit stands on: he tells which units had to leave it.
    const bool isLandKnown = !Peers::Scope::isMasterAwaited();
    // A copy, so the loop does not depend on what a return to the reserve does to the player's
    // list.
    const auto units = Turn::now().currPlayer->ListOfUnits;
    for (const std::shared_ptr<Unit>& unit : units) {
        if (unit->IsReserve) {
            if (unit->TurnToProduce > 0) --unit->TurnToProduce;
            continue;
        }
        if (!unit->unitGO) continue;
        unit->NextTurn();
        // A submarine has to surface once it has counted four turns under water.
        if (unit->NumberOfTurnsUnderWater >= 4) unit->IsSubmerged = false;
        if (!unit->unitGO->tileGO) continue;
        const Tile& tile = *unit->unitGO->tileGO->tile;
        // The flag is set in the same step as it is read, so a unit that goes on waiting is
        // reported once, not at each turn.
        if (WaitsForShip(*unit) && !std::exchange(unit->IsHeldUp, true))
            TellOfHalt(*unit, WriteNeedOfShip(tile));
        // Ice is judged even while the master is awaited, for it does not depend on who owns the
        // land. A unit returns for one reason at most.
        if (HasLostItsGround(*unit, tile)) {
            ReturnToReserve(*unit, "ice has formed or melted under it");
        } else if (isLandKnown && IsOnForeignLand(*unit, tile)) {
            ReturnToReserve(*unit, "the land is neither a friend's nor an enemy's");
        }
    }
}

namespace {

bool BurnsFuelInBadWeather(const Unit& unit) {
    if (Rules::now().infiniteAmmoAndFuel) return false;
    // Needs at least 1 left, so the caller's decrement never takes fuel below 0.
    if (unit.CurrAutonomy < 1 || !unit.unitGO || !unit.unitGO->tileGO) return false;
    const Tile& tile = *unit.unitGO->tileGO->tile;
    // A town shelters units of all kinds. Outside one, land units burn fuel wherever they are,
    // ships only away from a harbour.
    if (tile.IsVictoryPoint) return false;
    if (unit.Type == UnitTypes::Plane) {
        return HasEngines() && !IsThereACertainTileAround(tile, Places::Airport);
    }
    return unit.Type != UnitTypes::Boat || !IsThereACertainTileAround(tile, Places::Harbour);
}

}  // namespace

void SufferBadWeather() {
    if (!Turn::now().isBadWeather) return;
    for (const std::shared_ptr<Unit>& unit : Turn::now().currPlayer->ListOfUnits) {
        if (unit->IsReserve) continue;
        if (BurnsFuelInBadWeather(*unit)) --unit->CurrAutonomy;
        // Infantry and balloons keep their full movement in bad weather.
        const bool isSlowed =
            unit->FilterType != UnitFilters::Infantry && (unit->Type != UnitTypes::Plane || HasEngines());
        if (isSlowed && unit->CurrMP > 0) --unit->CurrMP;
        // Elite units are spared the loss of morale unless their level is 1.
        if (!unit->IsEliteUnit || unit->Lvl == 1) unit->AddMorale(-5);
    }
}

void CheckPlaneFuel() {
    if (Rules::now().realisticPlanes) return;  // with that rule planes without fuel crash on their way
    for (const std::shared_ptr<Unit>& plane : Turn::now().currPlayer->ListOfUnits) {
        if (plane->Type != UnitTypes::Plane || plane->CurrAutonomy > 0 || !plane->unitGO ||
            !plane->unitGO->tileGO ||
            IsThereACertainTileAround(*plane->unitGO->tileGO->tile, Places::Airport) ||
            HasSupplyShip(*plane->unitGO)) {
            continue;
        }
        plane->CurrAmmo = 0;
        // The plane gets a third of its movement and just as much fuel: with a MaxMP of 9, 3 of
        // each. It has no ammunition, so it can fly but not fight.
        plane->CurrMP = plane->MaxMP / 3;
        plane->CurrAutonomy = plane->CurrMP;
        plane->unitGO->UpdateCounter();
    }
}
