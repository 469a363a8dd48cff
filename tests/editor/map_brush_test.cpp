// Mouse, fingers and keys on the map that is edited.
#include "board/board.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "editor/map/brush.h"
#include "editor/map/hand.h"
#include "editor/map/land_tab.h"
#include "editor/map/map_editor.h"
#include "editor/map/map_files.h"
#include "editor/map/palette.h"
#include "host/input.h"
#include "menus/menu.h"
#include "support/official_content.h"
#include "support/press_key.h"
#include "view/camera_go.h"

namespace {

// Drives the map editor with simulated mouse, touch and key input and reads the outcome back from
// the tiles and from Hand. The constructor opens a new 16 by 12 map and puts a ThickForest tile
// into the hand, so a test starts ready to paint. PixelOf turns a column and row into a pixel of
// the camera's picture, MoveTo puts the mouse there and runs one frame, and NameAt tells what has
// become of a tile.
class MapBrush : public MenuTest {
  protected:
    MapBrush() {
        Open();
        MapFiles::OpenNew("Alpine", 16, 12);
        Host::RunFor(0.2);
        Take("ThickForest");
    }
    static void Take(const char* kind) {
        Hand::now().selectedTileGO = kind;
        Hand::now().selectedTile = std::make_shared<Tile>();
        Hand::now().selectedTile->Name = Hand::now().selectedTile->Type = kind;
    }
    static QPointF PixelOf(int column, int row) {
        const CameraGO& camera = *CameraGO::instance;
        const QPointF at = camera.WorldToViewportPoint(HexLayout::Centre(column, row));
        return {at.x() * camera.PictureSize().width(), at.y() * camera.PictureSize().height()};
    }
    static void MoveTo(int column, int row) {
        Input::MoveMouse(PixelOf(column, row));
        Host::Frame(0.02);
    }
    static Symbol NameAt(int column, int row) {
        return GameData::Instance().map->FindTile(column, row)->Name;
    }
};

}  // namespace

TEST_F(MapBrush, AQuickHandLeavesNoGapsAndPaintsOnlyWhileItPresses) {
    MoveTo(4, 5);
    Input::Press(KeyCode::Mouse0);
    Host::Frame(0.02);
    // The mouse jumps from row 5 to row 9 within one frame, so rows 6 to 8 turn to forest if the
    // brush fills in the way between two positions.
    MoveTo(4, 9);
    for (int row = 5; row <= 9; ++row) EXPECT_EQ(NameAt(4, row), "ThickForest") << row;
    Input::Release(KeyCode::Mouse0);
    MoveTo(8, 9);
    EXPECT_EQ(NameAt(8, 9), "Plain");
    EXPECT_EQ(Board::instance->overlays.brush.size(), 1u);
}

TEST_F(MapBrush, AStrokeReachesThePlaceOfTheRelease) {
    MoveTo(4, 5);
    Input::Press(KeyCode::Mouse0);
    Host::Frame(0.02);
    Input::MoveMouse(PixelOf(4, 9));  // moved and released within one slow frame
    Input::Release(KeyCode::Mouse0);
    // No frame has run since the release, so the next one finds the mouse already at (8, 9). The
    // stroke has to end at (4, 9), where the button went up, and must not run on to the new place.
    MoveTo(8, 9);
    for (int row = 5; row <= 9; ++row) EXPECT_EQ(NameAt(4, row), "ThickForest") << row;
    EXPECT_EQ(NameAt(8, 9), "Plain");
}

TEST_F(MapBrush, EscapeDropsTheToolAndTheEyedropperTakesOneUp) {
    MoveTo(4, 5);
    PressKey(KeyCode::Escape);
    EXPECT_FALSE(Hand::now().HoldsTool());
    GameData::Instance().map->FindTile(4, 5)->Name = "Hill";
    Input::Press(PlayerSettings::Instance().EyedropperTile);
    Host::Frame(0.02);
    EXPECT_TRUE(Hand::now().HoldsTool());
    EXPECT_EQ(Hand::now().selectedTile->Name, "Hill");
}

TEST_F(MapBrush, AShortTapPaintsALongOneLooks) {
    Host::RunFor(1.2);
    Input::MoveTouch(1, PixelOf(4, 5));
    Host::RunFor(0.1);
    Input::EndTouch(1);
    Host::RunFor(0.1);
    EXPECT_EQ(NameAt(4, 5), "ThickForest");
    // This finger rests for 0.9 seconds instead of 0.1, which selects the placed tile and leaves
    // its kind alone.
    Input::MoveTouch(2, PixelOf(6, 5));
    Host::RunFor(0.9);
    Input::EndTouch(2);
    Host::RunFor(0.1);
    EXPECT_EQ(NameAt(6, 5), "Plain");
    ASSERT_TRUE(Hand::now().selectedPlacedTile);
    EXPECT_EQ(Hand::now().selectedPlacedTile->tile->PosX, 6);
}

TEST_F(MapBrush, NoTwoKindsOfAGroupAreCalledAlike) {
    LoadOfficial<OfficialTiles>();
    PalettePanel& palette = *PalettePanel::instance;
    for (FilterButton& group : palette.filters) {
        group.button.Click();
        const QStringList names = palette.tileChoiceContainer.options();
        // A set drops duplicates, so equal sizes mean that no name occurs twice. An empty group
        // fails too, since it would prove nothing.
        EXPECT_TRUE(!names.isEmpty() && names.size() == QSet(names.begin(), names.end()).size())
            << names.join(", ").toStdString();
    }
    Hand::now().filter = "FilterHarbour";
    OfficialTiles::GetInstance().Tiles->clear();
}

TEST_F(MapBrush, AllPanelsHideAndComeBack) {
    Hand::now().selectedPlacedTile = GameData::Instance().map->FindTile(4, 5)->tileGO;
    Host::Frame(0.02);
    LandTab& tab = *Scenes::Root().Find<LandTab>();
    EXPECT_TRUE(tab.shown());
    // ManageUI is a switch: the first call hides the panels, the second brings them back.
    MapEditorGO::instance->ManageUI();
    EXPECT_FALSE(tab.shown() || PalettePanel::instance->shown());
    MapEditorGO::instance->ManageUI();
    EXPECT_TRUE(PalettePanel::instance->shown());
}
