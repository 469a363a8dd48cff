// What units can do on the largest map is asked thousands of times a turn.
#include "battle/moves/arrival.h"
#include "battle/moves/journey.h"
#include "battle/moves/path_search.h"
#include "battle/moves/reach.h"
#include "battle/sight/fog_of_war.h"
#include "battle/supply/supply_routes.h"
#include "board/board.h"
#include "board/counters.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/towns.h"
#include "measurement.h"
#include "open_scenario.h"

namespace {

// The pointers are borrowed from the board and hold only as long as it keeps its counters.
std::vector<UnitGO*> FindUnits() {
    std::vector<UnitGO*> units;
    for (const auto& counter : Board::instance->units().objects()) {
        if (!counter->HasEnded()) units.push_back(counter.get());
    }
    return units;
}

// German infantry, which may cross most of the continent, or else the first unit.
UnitGO* FindTraveller(const std::vector<UnitGO*>& units) {
    const auto found = std::find_if(units.begin(), units.end(), [](const UnitGO* unitGO) {
        return unitGO->unit->OwnerName == "Nazi Germany" && unitGO->unit->Type == "Infantry";
    });
    // The fallback needs at least one unit on the map.
    return found == units.end() ? units.front() : *found;
}

// The town with the longest way for the unit. Its currentPath then holds that way.
Tile* FindFarthestTown(UnitGO& unitGO) {
    Tile* farthest = nullptr;
    size_t hexes = 0;
    for (Tile* town : Towns::now().victoryPoints) {
        GetPathToTile(unitGO, *town, true);
        // On a tie the first town stays, and a way of no hexes can't win. At least one town must
        // therefore be within reach, as the result is used without a check.
        if (unitGO.currentPath.size() <= hexes) continue;
        hexes = unitGO.currentPath.size();
        farthest = town;
    }
    // The loop leaves the way to the last town it tried. With ways of 12, 30 and 25 hexes the
    // second town wins while currentPath holds the 25, so the winner is searched once more.
    GetPathToTile(unitGO, *farthest, true);
    return farthest;
}

void MeasureMoves(Report& report, const std::vector<UnitGO*>& units) {
    size_t hexes = 0;
    const double reach = report.time("reach of every unit", 0.2 * double(units.size()), [&] {
        // Report::time calls this many times. Without starting again from 0 the sum would grow
        // with each run and spoil the average below.
        hexes = 0;
        for (UnitGO* unit : units) {
            FindPotentialTiles(*unit);
            hexes += unit->listOfpotentialTiles.size();
        }
    });
    // Milliseconds for all units become microseconds for one: 60 ms for 500 units is 120 µs. The
    // aim of 200 is the same as the 0.2 ms a unit above.
    report.value("reach of one unit", 1000 * reach / double(units.size()), "µs", 200);
    report.value("hexes in it", double(hexes) / double(units.size()), "");

    UnitGO& traveller = *FindTraveller(units);
    const std::vector<Tile*>& towns = Towns::now().victoryPoints;
    report.time("ways to " + QString::number(towns.size()) + " towns, many out of reach",
                2 * double(towns.size()), [&] {
                    for (Tile* town : towns) GetPathToTile(traveller, *town, true);
                });
    Tile& target = *FindFarthestTown(traveller);
    // The label reads the length from the way that FindFarthestTown has just left in currentPath,
    // so nothing may search for this unit in between.
    report.time("the longest, of " + QString::number(traveller.currentPath.size()) + " hexes", 2,
                [&] { GetPathToTile(traveller, target, true); });
    report.time("the same as a journey", 2, [&] { FindJourney(traveller, target); });
    const auto sea = std::ranges::find_if(GameData::Instance().map->TilesTable, [](const auto& tile) {
        return tile->enumType == TileTypes::SEA && !tile->GroundUnit && tile->PosX == 0;
    });
    // The traveller gives up its hex before it boards and is set down on a free sea hex at the
    // map's edge. It isn't brought back, so measurements that need it on land belong above this,
    // and those of sight and supplies find it at sea.
    LeaveHex(traveller);
    traveller.unit->EmbarkDisembarkBoat();
    AssignUnitToTile(traveller, *(*sea)->tileGO);
    report.time("journeys from the ocean to each town", 2 * double(towns.size()), [&] {
        for (Tile* town : towns) FindJourney(traveller, *town);
    });
}

void MeasureSight(Report& report) {
    report.time("fog over the whole map", 0, PlaceFogOfWarEverywhere);
    report.time("land goes to the nearest town", 0, [] { ProcessFogOfWar(true); });
    report.time("borders drawn anew", 5, [] { Board::instance->DrawBordersOnMap(); });
    report.time("all units look around", 0, RemoveFogOfWarAroundUnits);
    // Covering the map first gives each run the same work, since the fog lifted by the run before
    // is back. The single steps above have mostly an aim of 0, which reports them without judging.
    report.time("the whole sight of a side", 20, [] {
        PlaceFogOfWarEverywhere();
        RemoveFogOfWarAroundVictoryPoints();
        ProcessFogOfWar(false);
        RemoveFogOfWarAroundUnits();
    });
}

void MeasureSupplies(Report& report) {
    const auto& players = GameData::Instance().listOfPlayers;
    const Player& player = **std::max_element(
        players.begin(), players.end(),
        [](const auto& a, const auto& b) { return a->CountOurUnits() < b->CountOurUnits(); });
    const QString army = QString::number(player.CountOurUnits()) + " units";
    report.time("supplies of the largest army, " + army, 20, [&] {
        // Built inside the timed run, so the cost of preparing the routes counts too. One object
        // then serves all units of the player, and those without a counter are left out.
        SupplyRoutes routes(player);
        for (const std::shared_ptr<Unit>& unit : player.ListOfUnits) {
            if (unit->unitGO) routes.Calculate(*unit->unitGO);
        }
    });
}

const Measurement kBattle("battle", "rules of the battle on Europe 1939", [](Report& report) {
    OpenScenario("Europe 1939");
    const std::vector<UnitGO*> units = FindUnits();
    report.value("units on the map", double(units.size()), "");
    MeasureMoves(report, units);
    MeasureSight(report);
    MeasureSupplies(report);
});

}  // namespace
