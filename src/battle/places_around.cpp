/*
 * Answers which useful places lie on a hex or right beside it, and how far it is to fuel.
 * IsBuiltAs tells what a hex is, Is adds whether it works, and IsThereACertainTileAround adds
 * whose it is; CountTurnsToWait asks IsBuiltAs directly to find places that don't work yet.
 * FindRefuellingPoints gathers the places from which GetWayToFuel takes the nearest.
 */
#include "battle/places_around.h"

#include "board/board.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"
#include "core/world/tile_words.h"
#include "core/world/towns.h"

namespace {

// City, town and village share one type and are told apart by a word in the name. A harbour
// without the small word is big, so each harbour is one or the other.
bool IsBuiltAs(const Tile& tile, Places place) {
    const auto isNamed = [&](TileTypes type, const WordTest& word) {
        return tile.enumType == type && word(tile.Name);
    };
    switch (place) {
        case Places::Harbour:
            return tile.enumType == TileTypes::HARBOUR;
        case Places::BigHarbour:
            return tile.enumType == TileTypes::HARBOUR && !TileWords::HasSmall(tile.Name);
        case Places::SmallHarbour:
            return isNamed(TileTypes::HARBOUR, TileWords::HasSmall);
        case Places::City:
            return isNamed(TileTypes::CITY, TileWords::HasCity);
        case Places::Town:
            return isNamed(TileTypes::CITY, TileWords::HasTown);
        case Places::Village:
            return isNamed(TileTypes::CITY, TileWords::HasVillage);
        case Places::Factory:
            return tile.enumType == TileTypes::FACTORY;
        case Places::Airport:
            return tile.enumType == TileTypes::AIRPORT;
        // Reinforcement and Railroad end here: Is answers them from the hex's own fields before it
        // calls this, and CountTurnsToWait finds none.
        default:
            return false;
    }
}

bool Is(const Tile& tile, Places place) {
    if (place == Places::Reinforcement) return tile.IsReinforcementTile;
    if (place == Places::Railroad) return tile.Railroad;
    // A place with turns left at low production doesn't count at all.
    return tile.NumberOfTurnsAtLowProd == 0 && IsBuiltAs(tile, place);
}

}  // namespace

bool IsThereACertainTileAround(const Tile& tile, Places place, const Player* player) {
    if (!player) player = Turn::now().currPlayer;
    const auto matches = [&](const Tile& candidate) {
        if (!Is(candidate, place)) return false;
        // A railroad serves anyone, whoever owns the hex.
        if (place == Places::Railroad) return true;
        return candidate.ownerPlayer && candidate.ownerPlayer->IsAlliedWith(player);
    };
    return matches(tile) || std::any_of(tile.neighbours.begin(), tile.neighbours.end(),
                                        [&](const Tile* neighbour) { return matches(*neighbour); });
}

bool IsBeside(const UnitGO& unitGO, std::initializer_list<Places> places) {
    return std::any_of(places.begin(), places.end(), [&](Places place) {
        return IsThereACertainTileAround(*unitGO.tileGO->tile, place, unitGO.unit->OwnerPlayer);
    });
}

int32_t CountTurnsToWait(const UnitGO& unitGO, Places place) {
    const Player* const owner = unitGO.unit->OwnerPlayer;
    // 0 means that no such place is waiting, so the first one found replaces it: 4 turns here and
    // 2 beside give 2. Places that already work are passed over.
    int32_t least = 0;
    const auto look = [&](const Tile& tile) {
        const int32_t turns = tile.NumberOfTurnsAtLowProd;
        const bool isOurs = owner && tile.ownerPlayer && tile.ownerPlayer->IsAlliedWith(owner);
        if (turns > 0 && isOurs && IsBuiltAs(tile, place))
            least = least == 0 ? turns : std::min(least, turns);
    };
    const Tile& here = *unitGO.tileGO->tile;
    look(here);
    for (const Tile* neighbour : here.neighbours) look(*neighbour);
    return least;
}

std::vector<const Tile*> FindRefuellingPoints(const Unit& plane) {
    std::vector<const Tile*> places;
    const auto isFriend = [&](const Player* player) {
        return player && player->IsAlliedWith(plane.OwnerPlayer);
    };
    for (const Tile* town : Towns::now().victoryPoints) {
        // Airports are found only if they are among the victory points.
        const bool isPlace = town->IsReinforcementTile || town->enumType == TileTypes::AIRPORT;
        if (isPlace && !town->OwnerName.isEmpty() && isFriend(town->ownerPlayer)) places.push_back(town);
    }
    if (!plane.CanBeRefueledOnCarrier) return places;
    for (const auto& counter : Board::instance->units().objects()) {
        const Unit& unit = *counter->unit;
        // A carrier counts where it stands now, so the list is out of date once one moves.
        if (!counter->HasEnded() && counter->tileGO && unit.IsCarrier && !unit.IsDead && !unit.IsReserve &&
            isFriend(unit.OwnerPlayer)) {
            places.push_back(counter->tileGO->tile);
        }
    }
    return places;
}

int64_t GetWayToFuel(const Tile& from, const std::vector<const Tile*>& refuellingPoints) {
    // With no place at all the way stays at the largest 32-bit number, which reads as out of
    // reach; 64 bits leave callers room to add to it.
    int64_t way = std::numeric_limits<int32_t>::max();
    for (const Tile* place : refuellingPoints)
        way = std::min<int64_t>(way, Utils::GetHeuristicDistance(from, *place));
    return way;
}
