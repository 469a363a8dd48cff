// The map editor's tools for the whole map.
#include "board/board.h"
#include "core/world/scenario_events.h"
#include "editor/map/land_tools.h"
#include "editor/map/map_size.h"
#include "support/host.h"
#include "support/world.h"

namespace {

// The world has 10 columns and 4 rows, and the limits and shifted places below are reckoned from
// these numbers.
class MapTools : public HostTest {
  protected:
    World world{10, 4};
};

}  // namespace

TEST_F(MapTools, SizesAreAdmitted) {
    struct Case {
        MapSide side;
        int wish;
        std::optional<int> change;
    };
    // A change on the left is rounded away from zero to an even number, 3 to 4 and -1 to -2, so
    // that odd columns stay odd and keep their half-hex offset. Thus -9 becomes -10, which would
    // take all ten columns and is refused. On the right -9 is allowed, as one column remains. No
    // change at all and an enormous one are refused too.
    const Case cases[] = {{MapSide::LEFT, 3, 4},    {MapSide::LEFT, -1, -2},
                          {MapSide::LEFT, -9, {}},  // rounded to all of them
                          {MapSide::RIGHT, -9, -9}, {MapSide::RIGHT, -10, {}},
                          {MapSide::DOWN, -3, -3},  {MapSide::UP, 0, {}},
                          {MapSide::UP, 30000, {}}};
    for (const Case& one : cases)
        EXPECT_EQ(AdmitResize(world.map(), one.side, one.wish), one.change) << one.wish;
}

TEST_F(MapTools, EverythingMovesWithTheLand) {
    world.nation("Finland").unit("Lost", 1, 1).unit("Kept", 5, 2).unit("Reserve", 6, 3).town("Oulu", 5, 2);
    // The unit is looked up through its hex, so it must be marked before the hex is emptied on the
    // next line. It then belongs to its nation but stands nowhere.
    world.unitAt(6, 3).IsReserve = world.unitAt(6, 3).IsKillGoal = true;
    world.at(6, 3).GroundUnit.reset();
    world.unitAt(1, 1).IsKillGoal = world.unitAt(5, 2).IsKillGoal = true;
    Map& map = world.map();
    // Both places enter the goals, one in the columns to be cut and one that stays. The reserve
    // unit is only marked as a goal and not put in the list.
    for (const QPoint at : {QPoint(1, 1), QPoint(5, 2)}) {
        map.listOfUnitsThatNeedToBeKilled[world.at(at.x(), at.y()).GroundUnit] = false;
        map.listOfVPThatNeedsToBeHeld[map.TilesTable.at(at.x(), at.y())] = "Axis";
    }
    auto event = std::make_shared<Event>();
    event->VPsToBeLost = {{1, 1}, {5, 2}};
    for (const int column : {1, 5}) {
        event->EventActions.push_back(std::make_shared<EventAction>());
        event->EventActions.back()->Type = ActionTypes::ADD_VP;
        event->EventActions.back()->PosX = column;
        event->EventActions.back()->PosY = 2;
    }
    map.Events = {event};

    // Cutting two columns on the left lowers each column by 2, and a new row below raises each row
    // by 1. So (5,2) moves to (3,3), while (1,1) falls off the map.
    ResizeMap(world.game, MapSide::LEFT, -2);
    ResizeMap(world.game, MapSide::DOWN, 1);
    EXPECT_TRUE(map.SizeX == 8 && map.SizeY == 5);
    const Tile& town = world.at(3, 3);
    EXPECT_EQ(town.CityName, "Oulu");
    EXPECT_TRUE(town.PosX == 3 && town.PosY == 3);
    // The new bottom row is filled with sea.
    EXPECT_EQ(world.at(0, 0).Name, "Sea");
    EXPECT_EQ(map.listOfVPThatNeedsToBeHeld.size(), 1u);
    const auto& units = world.player("Finland").ListOfUnits;
    ASSERT_EQ(units.size(), 2u);
    EXPECT_TRUE(units[0]->Name == "Kept" && units[1]->Name == "Reserve");
    const auto& goals = map.listOfUnitsThatNeedToBeKilled;
    // The reserve unit is in the list now although nobody put it there, so its mark was enough.
    // The lost unit is gone from the goals as from its nation.
    EXPECT_TRUE(goals.size() == 2 && goals.contains(units[0]) && goals.contains(units[1]));
    EXPECT_EQ(event->VPsToBeLost, (std::vector<Coordinates>{{3, 3}}));
    // The action at column 1 vanished with its tile, and the other one moved along from (5,2) to
    // (3,3).
    ASSERT_EQ(event->EventActions.size(), 1u);
    EXPECT_TRUE(event->EventActions[0]->PosX == 3 && event->EventActions[0]->PosY == 3);
}

TEST_F(MapTools, SeasonsGoByTheLastColumn) {
    for (const auto& tile : world.map().TilesTable) tile->Season = "Winter";
    // In the last column the desert says nothing about the season, so the summer tile above it
    // decides. Most of the map is in winter, but the first change still leads to winter.
    world.at(9, 0).Season = "Desert";
    world.at(9, 1).Season = "Summer";
    world.at(3, 3).SeasonNeverChanges = true;
    world.at(4, 0).CanFreezeInWinter = true;
    ChangeSeasonOfAllTiles(world.map());
    EXPECT_TRUE(world.at(9, 1).Season == "Winter" && world.at(4, 0).isFrozen);
    ChangeSeasonOfAllTiles(world.map());
    EXPECT_TRUE(world.at(0, 0).Season == "Summer" && !world.at(4, 0).isFrozen);
    // The fixed tile was in winter from the start and misses the turn to summer. The desert goes
    // through both changes as it is.
    EXPECT_TRUE(world.at(3, 3).Season == "Winter" && world.at(9, 0).Season == "Desert");
}

TEST_F(MapTools, TerrainIsSpreadAndLevelled) {
    world.nation("Finland").town("Oulu", 5, 2);
    RandomizeTerrain(world.map());
    EXPECT_GT(std::ranges::count_if(world.map().TilesTable, [](auto& tile) { return tile->Name != "Plain"; }),
              5);
    world.terrain("Jungle", 0, 0);
    ResetTerrain(world.map());
    // Whatever the random spread made of the 40 tiles, just two may differ from Plain after the
    // reset, and the town is still counted as a city.
    EXPECT_EQ(std::ranges::count_if(world.map().TilesTable, [](auto& tile) { return tile->Name != "Plain"; }),
              2);
    EXPECT_EQ(CountCities(world.map()), 1);
}
