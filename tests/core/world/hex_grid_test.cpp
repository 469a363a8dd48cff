/*
 * Checks the hex map's geometry on small boards, comparing the game's answers with hand-written
 * neighbour lists and with a plain search over those lists. Once the first test has fixed the
 * neighbours, Steps can use them as ground truth for radius and distance queries. The last two
 * tests cover the seam of a circular map and the numbering of land, sea and river areas.
 */
#include "core/world/hex_grid.h"

#include "support/world.h"

#include <gtest/gtest.h>
#include <map>

namespace {

using Places = std::vector<std::pair<int, int>>;

Places PlacesOf(const auto& tiles) {
    Places places;
    for (const Tile* tile : tiles) places.emplace_back(tile->PosX, tile->PosY);
    return places;
}

// Steps from a hex to every other, by a search that knows only the neighbours.
struct Steps {
    // Breadth-first search. The loop goes by index because order grows while it is read, and
    // emplace refuses a hex already reached, so the first and shortest count stays.
    explicit Steps(Tile& start) : order{&start}, to{{&start, 0}} {
        for (size_t next = 0; next < order.size(); ++next) {
            for (Tile* neighbour : order[next]->neighbours) {
                if (to.emplace(neighbour, to.at(order[next]) + 1).second) order.push_back(neighbour);
            }
        }
    }
    // Since order never falls in step count, the first hex further than radius ends the list;
    // radius 0 gives just the start.
    std::vector<Tile*> within(int radius) const {
        const auto isFurther = [&](const Tile* tile) { return to.at(tile) > radius; };
        return {order.begin(), std::ranges::find_if(order, isFurther)};
    }

    std::vector<Tile*> order;
    std::map<const Tile*, int> to;
};

}  // namespace

TEST(HexGrid, NeighboursStandInTheirOrder) {
    struct Case {
        int columns, rows;
        bool isCircular;
        int x, y;
        Places neighbours;
    };
    // A hex in an even column touches its own row and the one above in the columns beside it, one
    // in an odd column its own row and the one below. With five circular columns, two even columns
    // meet at the seam, so 4,1 touches 0,1 and 0,0 and not 0,2.
    const Case cases[] = {
        {5, 4, false, 0, 0, {{0, 1}, {1, 1}, {1, 0}}},
        {5, 4, false, 1, 0, {{1, 1}, {0, 0}, {2, 0}}},
        {5, 4, false, 1, 1, {{1, 2}, {1, 0}, {0, 1}, {2, 1}, {0, 0}, {2, 0}}},
        {5, 4, false, 2, 3, {{2, 2}, {1, 3}, {3, 3}}},
        {6, 4, true, 0, 0, {{0, 1}, {5, 1}, {1, 1}, {5, 0}, {1, 0}}},
        {6, 4, true, 5, 1, {{5, 2}, {5, 0}, {4, 1}, {0, 1}, {4, 0}, {0, 0}}},
        {5, 3, true, 4, 1, {{4, 2}, {4, 0}, {3, 2}, {0, 1}, {3, 1}, {0, 0}}},
        {1, 1, false, 0, 0, {}},
    };
    for (const Case& c : cases) {
        World world(c.columns, c.rows, c.isCircular);
        EXPECT_EQ(PlacesOf(world.at(c.x, c.y).neighbours), c.neighbours)
            << c.columns << " x " << c.rows << " at " << c.x << "," << c.y;
    }
}

TEST(HexGrid, DistanceAndRadiusCountSteps) {
    for (const auto& [columns, rows, isCircular] :
         {std::tuple{7, 6, false}, {11, 12, false}, {8, 5, true}, {7, 6, true}, {3, 9, true}}) {
        World world(columns, rows, isCircular);
        for (const auto& center : world.map().TilesTable) {
            const Steps steps(*center);
            std::vector<Tile*> around;
            for (int radius = 0; radius <= 4; ++radius) {
                // The same vector serves each radius, so the call must replace its content, and
                // the order must match the search too.
                Utils::GetAllTilesInRadiusAround(*center, radius, around);
                ASSERT_EQ(around, steps.within(radius))
                    << radius << " around " << center->PosX << "," << center->PosY;
            }
            for (const auto& [tile, count] : steps.to) {
                ASSERT_EQ(Utils::GetHeuristicDistance(*center, *tile), count)
                    << columns << " columns, " << center->PosX << "," << center->PosY << " to " << tile->PosX
                    << "," << tile->PosY;
            }
        }
    }
}

TEST(HexGrid, OnlyStepsAcrossTheSeamCrossIt) {
    World world(6, 4, true);
    EXPECT_TRUE(Utils::IsCrossingMapSeam(world.map(), world.at(0, 1), world.at(5, 1)));
    EXPECT_FALSE(Utils::IsCrossingMapSeam(world.map(), world.at(2, 1), world.at(3, 1)));
    world.map().CircularMap = false;
    EXPECT_FALSE(Utils::IsCrossingMapSeam(world.map(), world.at(0, 1), world.at(5, 1)));
}

// The sea in column 3 cuts the land in two. The harbour counts as both sea and land, so the water
// body has 4 hexes, while the flood fill from 3,1 finds only the 3 of plain sea.
TEST(HexGrid, AreasOfLandSeaAndRivers) {
    World world(7, 3);
    for (int row = 0; row < 3; ++row) world.terrain("Sea", 3, row);
    world.terrain("River", 1, 1).terrain("River", 2, 1).terrain("River", 5, 1).terrain("River", 4, 1);
    world.terrain("Harbour", 4, 2);
    Utils::AssignGeographicalAreas(world.map());
    EXPECT_EQ(world.at(0, 0).landAreaIndex, 0);
    EXPECT_EQ(world.at(6, 0).landAreaIndex, 1);
    EXPECT_EQ(world.at(3, 0).landAreaIndex, std::nullopt);
    EXPECT_EQ(world.at(1, 1).riverAreaIndex, 0) << "both rivers end in one sea";
    EXPECT_EQ(world.at(5, 1).riverAreaIndex, 0);
    EXPECT_EQ(world.at(5, 1).landAreaIndex, 1) << "land goes on under a river";
    EXPECT_EQ(world.at(4, 2).seaAreaIndex, 0);
    EXPECT_EQ(world.at(4, 2).landAreaIndex, 1);
    EXPECT_EQ(world.map().GetWaterBodiesSize(), (OrderedMap<int16_t, int32_t>{{0, 4}}));
    EXPECT_EQ(world.map().GetFloodFillSize(world.at(3, 1)), 3);
    EXPECT_EQ(world.map().FindTile(-1, 0), nullptr);
    EXPECT_EQ(world.map().FindTile(7, 0), nullptr);
}
