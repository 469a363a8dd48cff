/*
 * Changes the owner, rank and name of towns on the map under edit and keeps the rest of the map in
 * step. SwitchVictoryPoint and ResetHex write the tile and its flag, let ForgetTown drop the goals
 * and events that name a town which is no longer a victory point, and call GenerateBorders last,
 * since it reads the owners. The list of towns to be held is keyed by the map's own tile pointers,
 * while events name towns by coordinates.
 */
#include "editor/map/units/victory_points.h"

#include "board/board.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "core/world/tile.h"
#include "editor/map/events/event_places.h"
#include "editor/map/units/unit_places.h"

namespace {

// The owner is kept both as a name and as a pointer, and the checks for "ours" read both, so they
// must change together. Null clears them.
void SetOwner(Tile& tile, Player* owner) {
    tile.OwnerName = owner ? owner->Name : Symbol();
    tile.ownerPlayer = tile.terrainOwner = owner;
}

}  // namespace

// Major wins if both marks are set. Normal is also the answer for a hex that is no victory point,
// so callers check that separately.
TownRank RankOf(const Tile& tile) {
    return tile.PrimaryObjective     ? TownRank::Major
           : tile.SecondaryObjective ? TownRank::Secondary
                                     : TownRank::Normal;
}

bool TakesTownAway(const Tile& town, TownRank rank, const Player& nation) {
    // A town without an owner counts as the nation's own.
    const bool isOurs = !town.ownerPlayer || town.OwnerName == nation.Name;
    return town.IsVictoryPoint && RankOf(town) == rank && isOurs;
}

void SwitchVictoryPoint(TileGO& hex, TownRank rank, Player& nation) {
    Tile& tile = *hex.tile;
    const bool isOurs = !tile.ownerPlayer || tile.OwnerName == nation.Name;
    // Asked before the marks below are rewritten. If the nation's Secondary town is switched as
    // Major, the ranks differ, so it stays a victory point and only changes rank.
    if (TakesTownAway(tile, rank, nation)) {
        tile.IsVictoryPoint = false;
    } else if (isOurs) {
        tile.IsVictoryPoint = true;
    }
    // Both marks are set anew from the rank, so they are never set together; Normal clears both.
    tile.PrimaryObjective = rank == TownRank::Major && tile.IsVictoryPoint;
    tile.SecondaryObjective = rank == TownRank::Secondary && tile.IsVictoryPoint;
    if (tile.IsVictoryPoint) {
        SetOwner(tile, &nation);
        hex.SetVPFlag();
    } else {
        SetOwner(tile, nullptr);
        hex.RemoveVPFlag();
        ForgetTown(tile);
    }
    GenerateBorders();
}

void ResetHex(TileGO& hex) {
    Tile& tile = *hex.tile;
    RemoveUnits(hex);
    SetCityName(hex, {});
    hex.RemoveVPFlag();
    SetOwner(tile, nullptr);
    tile.IsVictoryPoint = tile.PrimaryObjective = tile.SecondaryObjective = false;
    tile.OriginalCountryOwner = {};
    tile.EditorOverwrite_income = 0;
    tile.EditorOverwrite_manpower = 0;
    ForgetTown(tile);
    GenerateBorders();
}

namespace {

// The map's own pointer to this hex.
std::shared_ptr<Tile> Shared(const Tile& tile) {
    // Looked up by position, because a plain reference can't serve as the key of the list.
    return GameData::Instance().map->TilesTable.at(tile.PosX, tile.PosY);
}

}  // namespace

bool SwitchMustBeHeld(TileGO& hex, const Player* nation) {
    auto& towns = GameData::Instance().map->listOfVPThatNeedsToBeHeld;
    // An existing mark is removed whichever nation is given. The result is true if a mark was
    // removed or set.
    if (towns.remove(Shared(*hex.tile))) return true;
    if (nation) towns[Shared(*hex.tile)] = nation->Faction;
    return nation;
}

QColor ColourOfHolder(Symbol faction) {
    if (faction == "Axis") return {255, 0, 0};
    return faction == "Allies" || faction == "Communists" ? QColor(0, 0, 255) : QColor(255, 0, 255);
}

void SetCityName(TileGO& hex, const QString& name) {
    hex.tile->CityName = name;
    hex.SetCityName();
}

void SetOriginalOwner(Tile& tile, const QString& country) {
    if (tile.IsVictoryPoint) tile.OriginalCountryOwner = country;
}

bool IsNeeded(const Tile& town) {
    const Map& map = *GameData::Instance().map;
    if (map.listOfVPThatNeedsToBeHeld.contains(Shared(town))) return true;
    // An event can need the town in two ways: as the place whose loss it waits for, or as one of
    // its list of towns to be lost.
    return std::ranges::any_of(map.Events, [place = Coordinates{town.PosX, town.PosY}](const auto& event) {
        const Coordinates waited{event->CheckTileCoordinateX, event->CheckTileCoordinateY};
        return (event->CheckType == CheckTypes::VP_LOSS && waited == place) ||
               std::ranges::find(event->VPsToBeLost, place) != event->VPsToBeLost.end();
    });
}

void ForgetTown(const Tile& tile) {
    Map& map = *GameData::Instance().map;
    map.listOfVPThatNeedsToBeHeld.remove(Shared(tile));
    ForgetTowns(map, [&](const Coordinates& place) { return place == Coordinates{tile.PosX, tile.PosY}; });
}

void GenerateBorders() {
    Map& map = *GameData::Instance().map;
    // Each hex starts again from its own owner, so land given out by an earlier call doesn't count
    // when the territory is spread.
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) tile->terrainOwner = tile->ownerPlayer;
    map.territory.Spread(map);
    Board::instance->DrawBordersOnMap();
}
