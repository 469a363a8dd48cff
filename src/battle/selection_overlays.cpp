/*
 * Turns the reach, path and range of a unit into lists of hexes in the overlays of the Board.
 * ShowPotentialPaths finds the hexes and copies them into the Selection, ShowPotentialtileColor
 * makes a cover for each hex of that copy, and DestroyPotentialTilesAboveMap empties both. The
 * range marks live apart from these: ShowRangedRadius fills them only while they are empty, so
 * ClearCommanderTiles has to come before another unit's range can be shown.
 */
#include "battle/selection_overlays.h"

#include "base/numbers.h"
#include "battle/combat/targets.h"
#include "battle/moves/reach.h"
#include "battle/places_around.h"
#include "board/board.h"
#include "board/map_overlays.h"
#include "board/selection.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "ports/peers.h"

namespace {

// Builds a name such as "Winter move horse". Open sea looks like summer in every season, while
// frozen sea counts as land and can look like winter.
Symbol LookOf(const Tile& tile, const char* way) {
    const bool isWater = tile.enumType == TileTypes::SEA && !tile.isFrozen;
    const bool isWinter = tile.enumSeason == TileSeason::WINTER && !isWater;
    return QLatin1StringView(isWinter ? "Winter " : "Summer ") + QLatin1StringView(way);
}

// The first match wins: a motorized unit on a boat or a train moves plainly, and one that is both
// horsed and motorized goes by its horses.
const char* WayOf(const Unit& unit) {
    if (unit.IsOnBoat || unit.IsTrain) return "move";
    return unit.IsHorsed       ? "move horse"
           : unit.IsMotorized  ? "move motorized"
           : unit.IsMechanized ? "move mechanized"
                               : "move";
}

void MarkWhereFuelRunsOut(const UnitGO& plane, std::vector<HexCover>& covers) {
    const std::vector<const Tile*> places = FindRefuellingPoints(*plane.unit);
    for (HexCover& cover : covers) {
        // The way to the hex and the way from there to fuel are added up. With 10 left, a hex at
        // distance 6 with 5 more to fuel is marked, since 10 < 11; with 4 more it isn't.
        const Tile& tile = *cover.hex->tile;
        cover.isOutOfFuel =
            plane.unit->CurrAutonomy <
            Utils::GetHeuristicDistance(*plane.tileGO->tile, tile) + GetWayToFuel(tile, places);
    }
}

// Whether another player in the room commands the unit.
bool IsCommandedElsewhere(const Unit& unit) {
    // False on a computer's turn, so that ShowPotentialPaths still does its search then.
    const Player* const current = Turn::now().currPlayer;
    return current && !current->IsComputer && Peers::IsRealtimeMultiplayer() && unit.OwnerPlayer &&
           !unit.OwnerPlayer->IsLocalClientPlayer();
}

}  // namespace

void ShowPotentialPaths(UnitGO& unitGO) {
    if (IsCommandedElsewhere(*unitGO.unit)) {
        unitGO.listOfpotentialTiles.clear();
        return;
    }
    FindPotentialTiles(unitGO);
    // Empties the copy in the Selection, not the unit's own list that was just found and is copied
    // below.
    DestroyPotentialTilesAboveMap();
    ShowPotentialTargets(unitGO);
    Selection& selection = Selection::now();
    const auto isComputer = [](const Player* player) { return player && player->IsComputer; };
    // The search has filled the unit's own list by now, which is all that happens for a computer;
    // the rest is for the eyes of a person.
    if (isComputer(Turn::now().currPlayer) || isComputer(unitGO.unit->OwnerPlayer)) return;
    Board::instance->overlays.path.clear();  // the old path led through what could be reached before
    selection.listOfPotentialTilesAboveTheMap = unitGO.listOfpotentialTiles;
    if (selection.selectedUnitGO) ShowPotentialtileColor(false);
}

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
    // The list in the Selection is emptied even without a Board, whose overlays are the only part
    // that needs one.
    Selection::now().listOfPotentialTilesAboveTheMap.clear();
    if (!Board::instance) return;
    Board::instance->overlays.covers.clear();
    Board::instance->overlays.townNotes.clear();
}

void ShowMovementPath(const UnitGO& unitGO) {
    std::vector<TileGO*>& path = Board::instance->overlays.path;
    path.clear();
    // A path that ends out of reach isn't shortened; nothing of it is shown.
    if (unitGO.currentPath.empty() || !IsInReach(unitGO, unitGO.currentPath.back())) return;
    path = unitGO.currentPath;
    // Only the drawn copy begins at the unit's own hex; currentPath stays as it is.
    path.insert(path.begin(), unitGO.tileGO);
}

namespace {

bool IsRadarStation(const Unit& unit) {
    return unit.IsRADAR && unit.MaxMP == 0;
}

// Policies add 30% for a commander and 50% for a radar station, with halves rounded to the even
// number. A commander with range 4 gets 4 + 1 = 5, a radar station with range 5 gets 5 + 2 = 7. A
// commander never gets the radar bonus as well.
int MarkedRadius(const Unit& unit) {
    const float range = unit.Range;
    if (unit.IsCommander) {
        return unit.Range +
               (OwnerHas(unit, Policies::Type::Improved_HQ) ? RoundHalfEven<int>(range * 0.3f) : 0);
    }
    const bool isImproved = IsRadarStation(unit) && OwnerHas(unit, Policies::Type::Improved_radars);
    return unit.Range + (isImproved ? RoundHalfEven<int>(range * 0.5f) : 0);
}

}  // namespace

void ShowRangedRadius(UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    RangeMarks& marks = Board::instance->overlays.range;
    const bool isFar =
        unit.Range > 1 || unit.FilterType == UnitFilters::Artillery || unit.FilterType == UnitFilters::Boat;
    // A range of 1 is marked only for artillery and boats. A unit on a boat shows nothing unless
    // it is a commander.
    if (!isFar || (unit.IsOnBoat && !unit.IsCommander) || unit.IsMine || !marks.hexes.empty()) return;
    marks.isOfCommand = unit.IsCommander || IsRadarStation(unit);
    for (const Tile* tile : Utils::GetAllTilesInRadiusAround(*unitGO.tileGO->tile, MarkedRadius(unit))) {
        // The radius of a commander or a radar station includes the hex it stands on, that of a
        // weapon doesn't.
        if (marks.isOfCommand || tile->tileGO != unitGO.tileGO) marks.hexes.push_back(tile->tileGO);
    }
}

void ClearCommanderTiles() {
    if (Board::instance) Board::instance->overlays.range.hexes.clear();
}
