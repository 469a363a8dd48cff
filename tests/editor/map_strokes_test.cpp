// What the brush of the map editor does to the ground.
#include "board/board.h"
#include "core/content/official_catalogues.h"
#include "core/world/tile_catalogue.h"
#include "core/world/way_pieces.h"
#include "editor/map/hand.h"
#include "editor/map/strokes.h"
#include "host/input.h"
#include "support/host.h"
#include "support/world.h"

namespace {

// The fixture fills the shared catalogue with the few kinds that the brush may pick or turn into,
// then draws on a 9 by 9 world. A test picks a kind, drags over places and compares the names of
// the tiles left behind.
class MapStrokes : public HostTest {
  protected:
    MapStrokes() {
        add("Plain", "Plain");
        add("Road", "Road");
        add("Sea", "Sea");
        add("Naval convoy route", "Sea");
        add("Beach", "Beach");
        for (const WayPiece& piece : WayPieces::kRoads) add(piece.name, "Road");
        // Railway pieces count as Plain ground, while roads and rivers have types of their own.
        for (const WayPiece& piece : WayPieces::kRailroads) add(piece.name, "Plain");
        for (const WayPiece& piece : WayPieces::kRivers) add(piece.name, "River");
        for (const WayCrossing& bridge : WayPieces::kBridges) add(bridge.name, "Bridge");
        // A coast is named by a mask of six sides, one bit each. Mask 0 has no land and 63 has
        // land all round, so only 1 to 62 are coasts.
        for (int side = 1; side < 63; ++side) add(Utils::CoastWith(uint8_t(side)).text(), "Sea");
    }
    // The catalogue is a singleton and would hand these kinds on to the next test.
    ~MapStrokes() override { OfficialTiles::GetInstance().Tiles->clear(); }
    static void add(const QString& name, const char* type) {
        Tile kind;
        kind.Name = name;
        kind.Type = type;
        kind.Season = "Summer";
        kind.IsOfficial = true;
        kind.Bridge = kind.Type == Symbol("Bridge");
        OfficialTiles::GetInstance().Tiles->push_back(std::make_shared<Tile>(kind));
    }
    // The result of the search is dereferenced unchecked, so the name must be one that the
    // constructor added for summer.
    void Pick(const char* name) {
        hand.selectedTileGO = name;
        hand.selectedTile = PickKind(*TileCatalogue().find(name, "Summer"));
    }
    using Places = std::vector<QPoint>;
    // One stroke lasts for the whole drag and so can remember where the hand came from. The first
    // place begins the stroke and is then painted like the others, so the list must not be empty.
    // Each step refreshes the hexes that SetTile reports.
    void Drag(const Places& places) {
        Stroke stroke;
        BeginStroke(hand, stroke, world.at(places[0].x(), places[0].y()));
        for (const QPoint place : places)
            RefreshLand(SetTile(hand, stroke, *world.at(place.x(), place.y()).tileGO, true));
    }
    QStringList Names(const Places& places) {
        QStringList names;
        for (const QPoint place : places) names << world.at(place.x(), place.y()).Name.text();
        return names;
    }

    Hand hand;
    World world{9, 9};
    // The board is built from the world's map, so it must be declared after the world.
    Board board{world.map()};
};

}  // namespace

TEST_F(MapStrokes, WaysJoin) {
    // Rows count northwards and odd columns sit half a hex off. North-east of an even column is
    // therefore one row up, (2,2) to (3,3), but in the same row for an odd one, (3,3) to (4,3).
    const Places north{{2, 2}, {2, 3}, {2, 4}}, northEast{{2, 2}, {3, 3}, {4, 3}};
    struct Case {
        const char* picked;
        Places drag;
        const char* drawn;
    };
    // Earlier pieces are redrawn as the hand moves on. Road1 runs north, Road13 is its turn to the
    // north-east and Road4 carries on that way. In the sharp corner, (2,2) to (2,3) to (3,3), the
    // last hex also touches the first, so (2,3) becomes Plain again and the road goes directly.
    // When the hand goes back from (2,4) to (2,3), the hex it left is cleared.
    const Case cases[] = {
        {"Road1", northEast, "Road13 Road4 Road4"},
        {"Road", northEast, "Road13 Road4 Road4"},
        {"Railroad1", northEast, "Railroad7 Railroad2 Railroad2"},
        {"River1", northEast, "River8 River2 River2"},
        {"Road2", north, "Road2 Road2 Road2"},  // no piece goes on from there
        {"Road1", {{2, 2}, {2, 3}, {3, 4}, {4, 4}}, "Road1 Road13 Road4 Road4"},
        {"Road1", {{2, 2}, {2, 3}, {3, 3}}, "Road13 Plain Road4"},               // a corner too sharp is cut
        {"Road1", {{2, 2}, {2, 3}, {2, 4}, {2, 3}}, "Road1 Road1 Plain Road1"},  // the hand goes back
    };
    for (const Case& one : cases) {
        // Every case starts from bare ground, because roads of the case before would otherwise
        // join in.
        for (const auto& tile : world.map().TilesTable) tile->Name = tile->Type = "Plain";
        Pick(one.picked);
        Drag(one.drag);
        EXPECT_EQ(Names(one.drag).join(' '), one.drawn) << one.picked;
    }
}

TEST_F(MapStrokes, RoadsBendToTownsAndLeaveThemStanding) {
    world.nation("Finland").town("Oulu", 3, 5);  // north-east of where the road ends
    Pick("Road1");
    Drag({{2, 2}, {2, 3}, {2, 4}});
    EXPECT_EQ(Names({{2, 4}})[0], "Road13");
    // This road runs through the town itself: the town keeps its place, and the piece beyond it is
    // drawn as usual.
    Drag({{4, 4}, {3, 5}, {3, 6}});
    EXPECT_EQ(Names({{3, 5}, {3, 6}}).join(' '), "City Road1");

    // The bent end is wiped and control held down, which switches the pull of the town off. The
    // same drag now ends in the straight Road1.
    world.terrain("Plain", 2, 4);
    Input::Press(KeyCode::LeftControl);
    Host::RunFor(0.05);
    Drag({{2, 2}, {2, 3}, {2, 4}});
    EXPECT_EQ(Names({{2, 4}})[0], "Road1");
}

TEST_F(MapStrokes, WaysBridgeAndForkEachOther) {
    Pick("River1");
    // The river runs north-east and the road north, so they share only (3,4). That hex becomes a
    // bridge with the river's piece in its name, and the river on both sides is untouched.
    Drag({{1, 3}, {2, 3}, {3, 4}, {4, 4}});
    Pick("Road1");
    Drag({{3, 2}, {3, 3}, {3, 4}, {3, 5}});
    EXPECT_EQ(Names({{2, 3}, {3, 4}, {4, 4}}).join(' '), "River2 River12Bridge River2");
    EXPECT_TRUE(world.at(3, 4).Bridge);
    Pick("Road1");
    // This road comes from the north-east and ends on the first one at (3,3), where the piece
    // changes to a fork.
    Drag({{5, 4}, {4, 3}, {3, 3}});
    EXPECT_EQ(world.at(3, 3).Name, "Road7");
    // Drawing a road over a destroyed bridge builds it up again.
    world.at(3, 4).IsBridgeDestroyed = true;
    Pick("Road1");
    Drag({{3, 5}, {3, 4}, {3, 3}});
    EXPECT_TRUE(world.at(3, 4).Bridge && !world.at(3, 4).IsBridgeDestroyed);
}

TEST_F(MapStrokes, ARoadLeavesARiverWholeWhereNoBridgeFits) {
    struct Case {
        const char* river;
        Places road;
        const char* drawn;
    };
    const Case cases[] = {{"River8", {{3, 3}, {3, 4}, {3, 5}}, "Road1 River8 Road1"},
                          // A bridge would fit until the road turns.
                          {"River2", {{3, 3}, {3, 4}, {4, 4}}, "Road1 River2 Road4"},
                          // What is only clicked takes the river's place.
                          {"River8", {{3, 4}}, "Road1"}};
    for (const Case& one : cases) {
        // Only the river hex is laid anew. Roads from the earlier cases stay around it, and the
        // single click must still give a plain Road1.
        world.terrain(one.river, 3, 4);
        Pick("Road1");
        Drag(one.road);
        EXPECT_EQ(Names(one.road).join(' '), one.drawn) << one.river;
    }
}

TEST_F(MapStrokes, CoastsFollowTheLand) {
    Pick("Sea");
    hand.brushSize = 3;
    Drag({{4, 4}});
    EXPECT_EQ(world.at(4, 4).Name, "Sea");
    // A brush of 3 reaches two hexes, so (4,6) is the northern tip of the sea. Its north,
    // north-west and north-east sides touch land, which are the bits 1, 4 and 8.
    EXPECT_EQ(world.at(4, 6).Name, Utils::CoastWith(1 | 4 | 8));  // land in the north
    // Painting sea on sea changes nothing, so no hexes are reported. The temporary pointer keeps
    // its fresh stroke alive until the call is over.
    EXPECT_TRUE(SetTile(hand, *std::make_unique<Stroke>(), *world.at(4, 4).tileGO, true)
                    .empty());  // it is as it should be
    hand.brushSize = 1;
    Pick("Plain");
    Drag({{4, 4}});
    // The only land beside (4,5) is the hex just painted to its south, and that side is bit 2.
    EXPECT_EQ(world.at(4, 5).Name, Utils::CoastWith(2));
}

TEST_F(MapStrokes, OnWaterOnlyWaterFollowsTheLand) {
    Pick("Sea");
    hand.brushSize = 3;
    Drag({{4, 4}});
    hand.brushSize = 1;
    for (const char* kind : {"Naval convoy route", "Beach"}) {
        Pick(kind);
        // One place lies in open sea and the other on the shore, where plain sea would turn into a
        // coast. Both must keep the picked kind.
        Drag({{4, 4}, {4, 6}});
        RefreshWholeLand();  // as when the map is opened again
        EXPECT_EQ(Names({{4, 4}, {4, 6}}), QStringList(2, kind));
    }
    EXPECT_NE(world.at(4, 4).enumType, TileTypes::SEA) << "one can stand on a beach";
}

TEST_F(MapStrokes, BrushIsRound) {
    const auto count = [&](int column, int row, int size) {
        return FindNeighboursWithBrushSize(world.map(), *world.at(column, row).tileGO, size).size();
    };
    // Each step in size adds a ring: 1, then 1 + 6 = 7, then 7 + 12 = 19. In the corner the map's
    // edge leaves the hex itself and three neighbours.
    EXPECT_EQ(count(4, 4, 1), 1u);
    EXPECT_EQ(count(4, 4, 2), 7u);
    EXPECT_EQ(count(4, 4, 3), 19u);
    EXPECT_EQ(count(0, 0, 2), 4u);
}

TEST_F(MapStrokes, WinterMarksTakeTheOppositeOfTheFirst) {
    world.terrain("River", 2, 2).terrain("Sea", 2, 3);
    world.at(2, 3).CanFreezeInWinter = true;
    hand.paintMode = PaintMode::CAN_FREEZE;
    // The first hex is unmarked, so the whole stroke sets the mark. The sea at (2,3) already has
    // it and keeps it, where a switch per hex would take it away. The land at (2,4) cannot be
    // marked.
    Drag({{2, 2}, {2, 3}, {2, 4}});
    EXPECT_TRUE(world.at(2, 2).CanFreezeInWinter && world.at(2, 3).CanFreezeInWinter);
    EXPECT_FALSE(world.at(2, 4).CanFreezeInWinter);
    hand.paintMode = PaintMode::CAN_SEASON_CHANGE;
    world.at(3, 3).Season = "Desert";
    // The same rule fixes the season of (2,2), but a desert tile does not take this mark.
    Drag({{2, 2}, {3, 3}});
    EXPECT_TRUE(world.at(2, 2).SeasonNeverChanges);
    EXPECT_FALSE(world.at(3, 3).SeasonNeverChanges);
    hand.paintMode = PaintMode::TILE_PLACING;
    Pick("Plain");
    // Laying new ground also wipes the freezing mark of the old.
    Drag({{2, 2}});
    EXPECT_FALSE(world.at(2, 2).CanFreezeInWinter);
}
