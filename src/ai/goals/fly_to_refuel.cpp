/*
 * Sends a plane back to the nearest place to refuel when it is damaged, short of ammo or at risk
 * of not getting back. FindAirports gathers the places with their distances and MustRefuel judges
 * the plane by the nearest one. Paratroopers, missiles and planes that have attacked are passed
 * on, as is a plane with nowhere to go.
 */
#include "ai/goals/steps.h"
#include "ai/ranking.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"
#include "core/world/towns.h"

namespace {

bool IsOpenAirport(const Tile& tile) {
    return !tile.unreachable && (tile.enumType == TileTypes::AIRPORT || tile.IsReinforcementTile) &&
           tile.NumberOfTurnsAtLowProd == 0 && tile.ownerPlayer &&
           tile.ownerPlayer->isAlliedWithCurrentPlayer;
}

// The open airports; beside an airport that is taken there is room too.
OrderedMap<TileGO*, float> FindAirports(const GoalSearch& search) {
    OrderedMap<TileGO*, float> airports;
    const auto add = [&](TileGO* hex) { airports.insert(hex, GetDistance(*hex, search.hex)); };
    for (const Tile* town : Towns::now().victoryPoints) {
        if (!IsOpenAirport(*town)) continue;
        // A plane over the airport may well be this one; then the hexes beside it are offered, not
        // the airport.
        if (!town->tileGO->airUnitGO) {
            add(town->tileGO);
            continue;
        }
        for (const Tile* near : town->neighbours) {
            if (!near->tileGO->airUnitGO && !IsNeutralLand(*near)) add(near->tileGO);
        }
    }
    if (!search.unit.CanBeRefueledOnCarrier) return airports;
    for (const auto& ship : search.situation.player->ListOfUnits) {
        // Unlike at airports, a plane over the carrier doesn't rule it out.
        if (ship->IsCarrier && !ship->IsDead && ship->unitGO) add(ship->unitGO->tileGO);
    }
    return airports;
}

bool MustRefuel(const Unit& plane, float distance) {
    const float health = plane.GetHPPercent(false);
    if (Turn::now().isBadWeather) {
        // In bad weather the distance doesn't matter: a single missing round is enough to turn
        // back.
        return plane.CurrAmmo < plane.MaxAmmo || health <= 0.75f ||
               plane.CurrAutonomy < plane.MaxAutonomy / 2;
    }
    return health <= 0.5f ||
           float(plane.CurrMP) * kDistanceOfRange + distance > float(plane.CurrAutonomy * 6) ||
           (plane.CurrAmmo == 0 && plane.MaxAmmo >= 1);
}

}  // namespace

Goal FlyToRefuel(GoalSearch& search) {
    const Unit& plane = search.unit;
    if (plane.Type != UnitTypes::Plane || plane.IsParatrooper || plane.IsMissile || plane.HasAttacked)
        return AskNext;
    const OrderedMap<TileGO*, float> airports = FindAirports(search);
    const auto nearest = std::min_element(airports.begin(), airports.end(),
                                          [](const auto& a, const auto& b) { return a.second < b.second; });
    // With no airport there is no distance to read, so that test must come first.
    if (nearest == airports.end() || !MustRefuel(plane, nearest->second)) return AskNext;
    search.goingForRepair = true;
    return GoTo(*nearest->first);
}
