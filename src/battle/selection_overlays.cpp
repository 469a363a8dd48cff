#include "battle/moves/reach.h"
#include "battle/selection.h"
#include "board/board.h"
#include "board/map_overlays.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/towns.h"

namespace {

Symbol LookOf(const Tile& tile, const char* way) {
    const bool isWater = tile.enumType == TileTypes::SEA && !tile.isFrozen;
    const bool isWinter = tile.enumSeason == TileSeason::WINTER && !isWater;
    return QLatin1StringView(isWinter ? "Winter " : "Summer ") + QLatin1StringView(way);
}

const char* WayOf(const Unit& unit) {
    if (unit.IsOnBoat || unit.IsTrain) return "move";
    return unit.IsHorsed       ? "move horse"
           : unit.IsMotorized  ? "move motorized"
           : unit.IsMechanized ? "move mechanized"
                               : "move";
}

// Airfields, reinforcement hexes and carriers of its side.
std::vector<const Tile*> FindRefuellingPoints(const Unit& plane) {
    std::vector<const Tile*> places;
    const auto isFriend = [&](const Player* player) {
        return player && player->IsAlliedWith(plane.OwnerPlayer);
    };
    for (const Tile* hex : Towns::now().victoryPoints) {
        const Tile& tile = *hex;
        const bool isPlace = tile.IsReinforcementTile || tile.enumType == TileTypes::AIRPORT;
        if (isPlace && !tile.OwnerName.isEmpty() && isFriend(tile.ownerPlayer)) places.push_back(&tile);
    }
    if (!plane.CanBeRefueledOnCarrier) return places;
    for (const auto& counter : Board::instance->units().objects()) {
        const Unit& unit = *counter->unit;
        if (!counter->HasEnded() && counter->tileGO && unit.IsCarrier && !unit.IsDead && !unit.IsReserve &&
            isFriend(unit.OwnerPlayer)) {
            places.push_back(counter->tileGO->tile);
        }
    }
    return places;
}

void MarkWhereFuelRunsOut(const UnitGO& plane, std::vector<HexCover>& covers) {
    const std::vector<const Tile*> places = FindRefuellingPoints(*plane.unit);
    for (HexCover& cover : covers) {
        const Tile& tile = *cover.hex->tile;
        int64_t back = std::numeric_limits<int32_t>::max();
        for (const Tile* place : places)
            back = std::min<int64_t>(back, Utils::GetHeuristicDistance(tile, *place));
        cover.isOutOfFuel =
            plane.unit->CurrAutonomy < Utils::GetHeuristicDistance(*plane.tileGO->tile, tile) + back;
    }
}

}  // namespace

void ShowPotentialtileColor(bool isDeployment) {
    const Selection& selection = Selection::now();
    const UnitGO* const selected = selection.selectedUnitGO;
    const char* const way = isDeployment ? "deploy" : selected ? WayOf(*selected->unit) : "move";
    std::vector<HexCover>& covers = Board::instance->overlays.covers;
    covers.clear();
    for (const TileGO* hex : selection.listOfPotentialTilesAboveTheMap) {
        covers.push_back({hex, LookOf(*hex->tile, way)});
    }
    if (selected && selected->unit->Type == UnitTypes::Plane) MarkWhereFuelRunsOut(*selected, covers);
}

void DestroyPotentialTilesAboveMap() {
    Selection::now().listOfPotentialTilesAboveTheMap.clear();
    if (!Board::instance) return;
    Board::instance->overlays.covers.clear();
    Board::instance->overlays.countdowns.clear();
}

void ShowMovementPath(const UnitGO& unitGO) {
    std::vector<TileGO*>& path = Board::instance->overlays.path;
    path.clear();
    if (unitGO.currentPath.empty() || !IsInReach(unitGO, unitGO.currentPath.back())) return;
    path = unitGO.currentPath;
    path.insert(path.begin(), unitGO.tileGO);
}
