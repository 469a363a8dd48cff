// A board that no battle has made, as an editor would use it.
#include "board/board.h"

#include "battle/map_go.h"
#include "board/counter_look.h"
#include "board/counters.h"
#include "board/unit_go.h"
#include "board/victory_flag.h"
#include "core/settings/player_settings.h"
#include "core/units/unit_words.h"
#include "core/world/hex_layout.h"
#include "host/input.h"
#include "ports/map_camera.h"
#include "support/host.h"
#include "support/world.h"
#include "view/countryside.h"
#include "view/map_scene.h"

namespace {

// Holds a map of 30 by 9 hexes with one town each for Poland and France, far apart in the same
// row. The world exists before the constructor's body runs, and each test makes its own Board from
// it.
class BoardTest : public HostTest {
  protected:
    BoardTest() {
        PlayerSettings::Instance().ShowBorders = true;
        world.nation("Poland").town("Warsaw", 4, 4).nation("France").town("Paris", 20, 4);
    }
    World world{30, 9};
};

}  // namespace

TEST_F(BoardTest, IsDrawnWithoutABattle) {
    Board board(world.map());
    auto unit = std::make_shared<Unit>();
    unit->Type = UnitTypes::Infantry;
    unit->OwnerPlayer = &world.player("Poland");
    PutCounterOn(*world.at(5, 4).tileGO, unit);
    // Land has to be given to the countries before borders are drawn, since a border runs where
    // owners differ.
    world.map().territory.Spread(world.map());
    board.DrawBordersOnMap();
    board.TogglePoliticalMap();
    Host::RunFor(0.1);

    EXPECT_EQ(MapGO::instance, nullptr);
    EXPECT_EQ(world.at(4, 4).tileGO->extras()->flagGO->representation->sprite.name, "Poland");
    EXPECT_EQ(board.countryNames().size(), 2u);
    EXPECT_EQ(board.borderHexes().size(), 18u);
    MapScene scene;
    const MapScene::View view{HexLayout::MapArea(30, 9), 30, 1};
    // A copy of the drawing, kept to prove further down that the picture changes once the unit has
    // left.
    const auto shown = scene.Draw(board, view);
    EXPECT_FALSE(shown.empty());
    // Set by hand in place of a real pointer. LeaveMap has to clear it, or the range of a unit
    // that is gone would stay on the map.
    board.overlays.range.hexes = {world.at(4, 4).tileGO};  // the pointer is on the unit
    LeaveMap(*unit);
    EXPECT_TRUE(board.overlays.range.hexes.empty());
    EXPECT_EQ(world.at(5, 4).GroundUnit, nullptr);
    Host::RunFor(0.1);
    EXPECT_NE(scene.Draw(board, view), shown);
}

// Seen from near, at 30 pixels, the gun is marked with no shots and with 1 of 6. From afar, at 9
// pixels, only the empty one is.
TEST_F(BoardTest, FromAfarAGunIsMarkedOnlyWhenItIsEmpty) {
    Board board(world.map());
    auto gun = std::make_shared<Unit>();
    gun->MaxAmmo = 6;
    PutCounterOn(*world.at(5, 4).tileGO, gun);
    const auto isMarked = [&](int16_t shots, double pixels) {
        gun->CurrAmmo = shots;
        // The look is worked out here, so it must follow the change of ammunition and come before
        // the colour is read.
        gun->unitGO->UpdateCounter();
        const QRgb colour = gun->unitGO->look().ammo.rgb();
        MapScene scene;
        for (const SceneBatch& batch : scene.Draw(board, {HexLayout::MapArea(30, 9), pixels, 1})) {
            // Both sides are opaque colours, so they can be compared as whole numbers.
            const auto isIt = [&](const MapVertex& at) { return qRgb(at.r, at.g, at.b) == colour; };
            if (std::ranges::any_of(batch.mesh.vertices, isIt)) return true;
        }
        return false;
    };
    EXPECT_TRUE(isMarked(0, 30) && isMarked(1, 30) && isMarked(0, 9));
    EXPECT_FALSE(isMarked(1, 9));
}

TEST_F(BoardTest, ThePointerDoesWhatItsUserSays) {
    // Lives outside the block because the pointer's callbacks write to it for as long as the board
    // exists.
    QStringList heard;
    {
        Board board(world.map());
        PutCounterOn(*world.at(5, 4).tileGO, std::make_shared<Unit>());
        PortInstallations ports;
        // Pixels and map positions become the same, so the mouse can be sent straight to the
        // position of a hex.
        ports.Install(MapCamera::PlaceAt, [](QPointF pixel) { return pixel; });
        board.pointer.enterHex = [&](const TileGO& hex) { heard << QString::number(hex.tile->PosX); };
        board.pointer.leaveUnit = [&](const UnitGO&) { heard << "unit left"; };
        Input::MoveMouse(world.at(5, 4).tileGO->position());
        Host::RunFor(0.1);
        Input::MoveMouse(world.at(6, 4).tileGO->position());
        Host::RunFor(0.1);
        // The unit is left before the next hex is entered, and the empty hex 6 reports no unit.
        EXPECT_EQ(heard, QStringList({"5", "unit left", "6"}));
    }
    // The board takes its hex objects with it. Moving the mouse afterwards must reach none of the
    // callbacks.
    EXPECT_EQ(world.at(5, 4).tileGO, nullptr);
    Input::MoveMouse({1, 1});
    Host::RunFor(0.1);
    EXPECT_EQ(heard.size(), 3);
}

// The map draws just those blocks anew that a painted hex reaches.
TEST_F(BoardTest, PaintedLandIsFeltAsFarAsTheMapIsDrawnAnew) {
    // Taken before the hex is painted. It then no longer knows that hex but still knows the
    // neighbour, so a change is noticed hex by hex.
    const Countryside before(world.map());
    world.terrain("ThickForest", 10, 4);
    EXPECT_FALSE(before.Knows(world.at(10, 4)));
    EXPECT_TRUE(before.Knows(world.at(11, 4)));
    const Countryside after(world.map());
    EXPECT_TRUE(after.Knows(world.at(10, 4)));
    const auto differs = [&](const Countryside& old, int column) {
        return std::abs(old.At(world.map(), column, 4).soil[0] - after.At(world.map(), column, 4).soil[0]) >
               1e-5f;
    };
    // The soil changes up to one hex short of kReach and no longer one hex beyond it. Were the
    // influence to reach further, land outside the redrawn blocks would keep its old look.
    EXPECT_TRUE(differs(before, 10 + Countryside::kReach - 1));
    EXPECT_FALSE(differs(before, 10 + Countryside::kReach + 1));
    Countryside refreshed = before;
    // Only the painted hex is named, yet the result must match a map built from scratch in every
    // column of this row.
    refreshed.Refresh(world.map(), {10, 4, 1, 1});
    EXPECT_TRUE(refreshed.Knows(world.at(10, 4)));
    for (int column = 0; column < world.map().SizeX; ++column)
        EXPECT_FALSE(differs(refreshed, column)) << column;
}

// The bocage lies six columns from Warsaw and ten from Paris, so its fields come from the terrain
// and not from a town nearby. The hex at column 2 is the counterpart without bocage.
TEST_F(BoardTest, BocageShowsItsFieldsWhereNobodyLives) {
    world.terrain("Bocage", 10, 4);
    const Countryside land(world.map());
    EXPECT_GT(land.At(world.map(), 10, 4).features[Land::Tilled], 0.9f);
    EXPECT_LT(land.At(world.map(), 2, 4).features[Land::Tilled], 0.3f);
}
