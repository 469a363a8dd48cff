// Roads, rivers and railways on land drawn as text.
#include "generator/ways.h"

#include "base/log.h"
#include "base/random.h"
#include "core/world/hex_layout.h"
#include "core/world/tile_catalogue.h"
#include "core/world/way_pieces.h"
#include "generator/railroads.h"
#include "generator/rivers.h"
#include "generator/roads.h"
#include "support/world.h"

#include <QSet>

#include <gtest/gtest.h>
#include <set>
#include <string>

namespace {

using Drawing = std::vector<std::string>;

// The northernmost row on top. A capital letter is a city that counts as a victory point, "o" one that
// doesn't, "~" sea, "=" river, "^" mountain.
class Land : public World {
  public:
    // The width comes from the first row, so the rows must be equally long. Columns are PosX from
    // the left.
    explicit Land(const Drawing& rows) : World(int(rows.front().size()), int(rows.size())), rows_(rows) {
        for (const auto& tile : map().TilesTable) {
            const char letter = LetterAt(*tile);
            tile->MPCost = 2;
            if (letter == '~') terrain("Sea", tile->PosX, tile->PosY);
            if (letter == '=') terrain("River", tile->PosX, tile->PosY);
            if (letter == '^') terrain("Mountain", tile->PosX, tile->PosY);
            if (letter == 'o' || std::isupper(letter)) terrain("City", tile->PosX, tile->PosY);
            tile->IsVictoryPoint = std::isupper(letter);
        }
    }
    char LetterAt(const Tile& tile) const {
        // PosY grows northwards while the text runs down: with six rows, PosY 5 reads rows_[0] and
        // PosY 0 reads rows_[5].
        return rows_[rows_.size() - 1 - size_t(tile.PosY)][size_t(tile.PosX)];
    }
    // The names of a column from north to south, or of a row.
    std::string Names(int column) {
        // A space follows each name, also the last, which is why expected strings end with one.
        std::string names;
        for (int row = map().SizeY - 1; row >= 0; --row)
            names += at(column, row).Name.text().toStdString() + ' ';
        return names;
    }

  private:
    const Drawing rows_;
};

}  // namespace

TEST(Ways, SidesLeadToNeighboursAcrossTheSeamToo) {
    // With 6 columns an odd column (5) meets column 0 at the seam, with 7 an even one (6), so both
    // pairings of parity are tried.
    for (const int columns : {6, 7}) {
        const World world(columns, 4, true);
        for (const auto& tile : world.game.map->TilesTable) {
            for (const Tile* next : tile->neighbours) {
                const int side = Ways::GetHexDirection(*tile, *next);
                // GetHexDirection must be the inverse of FindNeighbour: the side it names has to
                // lead back to the same hex.
                EXPECT_EQ(Utils::FindNeighbour(*world.game.map, tile->PosX, tile->PosY, side), next);
            }
        }
    }
}

TEST(Roads, JoinTownsByTheCheapestWay) {
    // A lies at (1, 4) and B at (1, 1), so the two hexes between them become the straight piece,
    // Road1.
    Land straight({"...", ".A.", "...", "...", ".B.", "..."});
    RoadGenerator::GenerateRoads(straight.map());
    EXPECT_EQ(straight.Names(1), "Plain City Road1 Road1 City Plain ");
    RoadGenerator::GenerateRoads(straight.map());
    EXPECT_EQ(straight.Names(1), "Plain City Road1 Road1 City Plain ") << "a second run changes nothing";

    // The direct way down column 1 would cross the river twice, while the land east of it is open.
    Land river({".A.....", ".=.....", "===....", ".B....."});
    RoadGenerator::GenerateRoads(river.map());
    EXPECT_EQ(river.at(1, 2).Type, "River") << "a detour over land is cheaper";

    // Sea parts the three towns, so no road is possible, and the vain search must leave no flags
    // behind.
    Land islands({"A~B", "~~~", "~o~"});
    RoadGenerator::GenerateRoads(islands.map());
    for (const auto& tile : islands.map().TilesTable) EXPECT_FALSE(tile->hasRoads || tile->hasBeenLinked);

    // The second town is no victory point and is joined all the same.
    Land village({"A...o"});
    RoadGenerator::GenerateRoads(village.map());
    EXPECT_EQ(village.at(4, 0).Type, "City") << "a road's end stays a town";
    EXPECT_TRUE(village.at(4, 0).hasRoads);
}

TEST(Roads, CrossOlderWaysWithoutCuttingThem) {
    // The name of the middle hex before and after a road runs through it. The first two have a
    // piece that shows both ways; the last two keep their look.
    const char* const cases[][2] = {{"River2", "River12Bridge"},
                                    {"Railroad3", "Road1Intersection"},
                                    {"RailroadCross1", "RailroadCross1"},
                                    {"River6", "River6"}};
    for (const auto& [before, after] : cases) {
        // The land is one column wide, so the road can't go round the middle hex.
        Land land({"A", ".", ".", ".", "B"});
        land.at(0, 2).Name = before;
        // The second run starts from the name the first one left, which must be stable.
        for (int run = 0; run < 2; ++run) {
            RoadGenerator::GenerateRoads(land.map());
            EXPECT_EQ(land.at(0, 2).Name, after);
        }
        // The road is still drawn straight beside the crossing, even where the crossing itself
        // kept its old piece.
        EXPECT_EQ(land.at(0, 1).Name, "Road1");
    }
}

TEST(Roads, PiecesShowWhereTheyLead) {
    // Sides are numbered 0 to 5, and 0 lies opposite 3. Roads at 0, 1 and 3 give Road7 with or
    // without a town at 2, and a single road side leaves the hex Plain.
    const struct {
        std::vector<int> roads, towns;  // sides
        const char* piece;
    } cases[] = {{{0, 3}, {}, "Road1"},         {{1, 4}, {}, "Road4"},     {{3, 5}, {}, "Road10"},
                 {{0, 1, 3}, {}, "Road7"},      {{1, 2, 4}, {}, "Road16"}, {{0, 1, 5}, {}, "Road2"},
                 {{0, 4, 5}, {}, "Road11"},     {{0, 5}, {}, "Road"},      {{0, 1, 2, 3}, {}, "Road6"},
                 {{1, 2, 3}, {0}, "Road13"},    {{0, 1, 3}, {2}, "Road7"}, {{2}, {}, "Plain"},
                 {{0, 1, 2, 4}, {5}, "Road14"}, {{}, {}, "Plain"}};
    for (const auto& one : cases) {
        World world(3, 3);
        // The flags are set by hand and no case has more than one town, so there is no pair to
        // join and the piece follows from the surroundings of the middle hex.
        world.at(1, 1).hasRoads = true;
        for (const int side : one.roads) {
            const QPoint place = HexLayout::Neighbour(1, 1, side);
            world.at(place.x(), place.y()).hasRoads = true;
        }
        for (const int side : one.towns) {
            const QPoint place = HexLayout::Neighbour(1, 1, side);
            world.at(place.x(), place.y()).IsVictoryPoint = true;
        }
        RoadGenerator::GenerateRoads(world.map());
        EXPECT_EQ(world.at(1, 1).Name, one.piece);
    }
}

namespace {

// A land with everything that rivers and railways can meet.
const Drawing kBusyLand = {
    "..........~~~~~~..........", "..A........~~~........C...", "......................^...",
    "..........................", ".............B............", "....^...............~~....",
    "....^^..............~~~...", "..........................", "..........................",
    "...D................E.....", "..........................", "............F............."};

// A copy of the fields in which a way can show, taken by value so that it stays as it was while
// the tile changes.
struct Look {
    Symbol name, type, filter;
    bool bridge, railroad;
    explicit Look(const Tile& tile)
        : name(tile.Name),
          type(tile.Type),
          filter(tile.FilterType),
          bridge(tile.Bridge),
          railroad(tile.Railroad) {}
    bool operator==(const Look&) const = default;
};

// The looks stand in the order of TilesTable, and callers look them up by tile.index, so the index
// has to equal the position in that table.
std::vector<Look> LooksOf(const Map& map) {
    std::vector<Look> looks;
    for (const auto& tile : map.TilesTable) looks.emplace_back(*tile);
    return looks;
}

using Generate = std::vector<Tile*> (*)(Map&, int32_t, const TileCallback&, const TileCallback&);

// Exactly the reported hexes have changed, and the ways that were there go on as they did.
void ExpectCarefulWork(Map& map, Generate generate, int wanted, uint8_t WayPieces::Sides::*own) {
    // The snapshot is taken at each call, so a second generator is measured against what the first
    // one left, not against bare land.
    const std::vector<Look> old = LooksOf(map);
    std::set<const Tile*> before, after;
    const auto course = generate(
        map, wanted,
        [&](Tile& tile) {
            // The first callback has to come before the change: the tile must still look as it did
            // in the snapshot.
            EXPECT_EQ(Look(tile), old[size_t(tile.index)]);
            before.insert(&tile);
        },
        [&](Tile& tile) { after.insert(&tile); });
    // Each tile announced before a change must also be reported after it, and the other way round.
    EXPECT_EQ(before, after);
    const std::set<const Tile*> laid(course.begin(), course.end());
    for (const auto& tile : map.TilesTable) {
        const Look& then = old[size_t(tile->index)];
        // A tile that wasn't announced must look the same as before.
        EXPECT_TRUE(before.contains(tile.get()) || Look(*tile) == then);
        // An announced tile must belong to the returned course, so no change happens beside the
        // way.
        EXPECT_TRUE(!before.contains(tile.get()) || laid.contains(tile.get()));
        WayPieces::Sides was = WayPieces::SidesOf(then.name), is = WayPieces::SidesOf(tile->Name);
        // The generator's own kind is blanked on both sides, leaving the other two to compare. A
        // river laid across Road1 may add river sides, but the road must still lead to sides 0 and
        // 3.
        was.*own = is.*own = 0;
        EXPECT_EQ(std::tie(was.road, was.railroad, was.river), std::tie(is.road, is.railroad, is.river))
            << then.name.text().toStdString() << " became " << tile->Name.text().toStdString();
    }
}

}  // namespace

TEST(Ways, CrossOthersOnlyWhereAPieceShowsBoth) {
    Log::SetThreshold(Log::Level::Warning);
    std::set<std::string> crossings;
    for (int seed = 0; seed < 60; ++seed) {
        SCOPED_TRACE(seed);
        Random::rules().seed(uint64_t(seed));
        Land land(kBusyLand);
        RoadGenerator::GenerateRoads(land.map());
        // Odd seeds lay rivers before railways, even seeds the reverse, so each kind has to cross
        // the other as the older one.
        const bool isRiverFirst = seed % 2;
        for (const bool isRiver : {isRiverFirst, !isRiverFirst}) {
            isRiver
                ? ExpectCarefulWork(land.map(), RiverGenerator::GenerateRivers, 4, &WayPieces::Sides::river)
                : ExpectCarefulWork(land.map(), RailroadGenerator::GenerateRailroads, 3,
                                    &WayPieces::Sides::railroad);
        }
        for (const auto& tile : land.map().TilesTable) {
            // The set counts each piece once. More than 20 different ones prove that the checks
            // above really met crossings.
            if (tile->Bridge || tile->Name.text().contains("Intersection"))
                crossings.insert(tile->Name.text().toStdString());
        }
    }
    Log::SetThreshold(Log::Level::Info);
    EXPECT_GT(crossings.size(), 20u);
}

TEST(Rivers, RunFromWaterOrEdgeToAnother) {
    Log::SetThreshold(Log::Level::Warning);
    for (int seed = 0; seed < 60; ++seed) {
        SCOPED_TRACE(seed);
        Random::rules().seed(uint64_t(seed));
        Land land(kBusyLand);
        const auto course = RiverGenerator::GenerateRivers(land.map(), 1);
        // A shorter or empty course would leave the loop below with little to check.
        ASSERT_GE(course.size(), 6u);
        for (size_t i = 0; i < course.size(); ++i) {
            const Tile& tile = *course[i];
            if (tile.Type != "River") continue;  // a town
            const uint8_t sides = WayPieces::SidesOf(tile.Name).river;
            // At i = 0, i - 1 wraps round to the largest size_t, which the next line skips like
            // the place past the end.
            for (const size_t next : {i - 1, i + 1}) {
                if (next >= course.size()) continue;
                // Bit n of the mask stands for side n, so the piece must open towards the hexes
                // before and after it in the course.
                EXPECT_TRUE(sides >> Ways::GetHexDirection(tile, *course[next]) & 1);
            }
            // True for a neighbour that lies in the course more than one place away, where the
            // river would touch itself.
            const auto isNext = [&](const Tile* other) {
                const auto place = std::find(course.begin(), course.end(), other);
                return place != course.end() && std::abs(place - course.begin() - ptrdiff_t(i)) > 1;
            };
            // In a course of eight hexes, i + 3 > 8 lets off the last two, at 6 and 7.
            EXPECT_TRUE(std::none_of(tile.neighbours.begin(), tile.neighbours.end(), isNext) ||
                        i + 3 > course.size())
                << "it touches itself only at its end";
        }
    }
    Log::SetThreshold(Log::Level::Info);
}

TEST(Railroads, JoinAPairOfTownsOnce) {
    Land land({"A......B"});
    // The route includes both towns: seven steps, eight hexes.
    const auto route = RailroadGenerator::GenerateRailroads(land.map(), 1);
    EXPECT_EQ(route.size(), 8u);
    // Laying a railway leaves the hex's Type alone, and a town keeps its name too; the Railroad
    // flag tells that it is joined.
    EXPECT_EQ(land.at(3, 0).Type, "Plain");
    EXPECT_EQ(land.at(0, 0).Name, "City");
    EXPECT_TRUE(land.at(0, 0).Railroad);
    const QString pair = RailroadGenerator::GetRailroadPairKey(route);
    // The key is made of the coordinates of the two ends, as x,y|x,y.
    EXPECT_EQ(pair, "0,0|7,0");
    // The pair is remembered in generatedRailroadPairs, so the same towns aren't joined twice.
    // Removing the pair by its key empties that list again.
    EXPECT_TRUE(RailroadGenerator::GenerateRailroads(land.map(), 1).empty());
    RailroadGenerator::RemoveGeneratedRailroadPair(land.map(), pair);
    EXPECT_TRUE(land.map().generatedRailroadPairs.empty());

    Land near({"A....B"});
    EXPECT_TRUE(RailroadGenerator::GenerateRailroads(near.map(), 1).empty()) << "five steps are too few";
}
