/*
 * Feeds simulated mouse and finger input to the battle screen and checks which order comes out.
 * The Clicks tests run once per device through a shared helper that presses, releases, lets frames
 * pass in between and then tells a hex that the pointer is over it. What a click means follows
 * from the state before it: the selected unit, a unit waiting to be placed, a held key. The last
 * test stands on Front directly and binds several orders to one button.
 */
#include "battle/selection.h"
#include "board/floating_texts.h"
#include "core/content/official_catalogues.h"
#include "core/world/hex_grid.h"
#include "front.h"
#include "host/input.h"
#include "ports/map_camera.h"

namespace {

// So far off the screen that the input position hits no hex, which leaves the explicit pointer
// calls to say which hex is meant.
constexpr QPointF kOffThePanels{-1e6, -1e6};

// Each click is one press and release, by mouse or by finger.
class Clicks : public Front, public testing::WithParamInterface<bool> {
  protected:
    // Move and attack share one button here, so the content of the hex has to decide between them.
    Clicks() {
        PlayerSettings::Instance().AttackUnit = PlayerSettings::Instance().MoveUnit = KeyCode::Mouse0;
        PlayerSettings::Instance().Waypoints = KeyCode::LeftControl;
        Input::MoveMouse(kOffThePanels);
        Host::RunFor(1.1);  // after a pinch it takes a while until a finger gives orders
    }
    // Ends the same way for both devices: the hex hears of the pointer after the release has had
    // its frame. The finger needs OnPointerUp on the hex as well.
    void click(int column, int row) {
        TileGO& hex = *field.at(column, row).tileGO;
        if (GetParam()) {
            Input::MoveTouch(1, kOffThePanels);
            Host::Frame(0.05);
            Input::EndTouch(1);
            Host::Frame(0.05);
            hex.OnPointerUp();
        } else {
            Input::Press(KeyCode::Mouse0);
            Host::Frame(0.05);
            Input::Release(KeyCode::Mouse0);
            Host::Frame(0.05);
        }
        hex.OnPointerOver();
        Host::Frame(0.01);
    }
    // Null while no unit is selected.
    const UnitGO* selected() const { return Selection::now().selectedUnitGO; }
};

}  // namespace

// Bool() yields false and true, which the name function turns into the suffixes Mouse and Finger.
INSTANTIATE_TEST_SUITE_P(ByMouseAndFinger, Clicks, testing::Bool(),
                         [](const auto& info) { return info.param ? "Finger" : "Mouse"; });

// The three clicks select, attack and move, with no pause between the attack and the move.
TEST_P(Clicks, AMoveMayFollowAnAttackAtOnce) {
    Unit& tank = ours(Kinds::Tank(), 3, 3);
    Unit& enemy = theirs(Kinds::Infantry(), 3, 4);
    click(3, 3);
    ASSERT_EQ(selected(), tank.unitGO);
    click(3, 4);
    EXPECT_LT(enemy.CurrHP, 100);
    EXPECT_EQ(tank.unitGO->tileGO, field.at(3, 3).tileGO) << "one release, one order";
    click(3, 2);
    Host::RunFor(3);
    EXPECT_EQ(tank.unitGO->tileGO, field.at(3, 2).tileGO);
}

TEST_P(Clicks, AWaypointThatCantBeReachedSaysSo) {
    PortInstallations screen;
    screen.Install(MapCamera::IsWatched, [] { return true; });
    // A column of sea cuts the board in two, so column 7 can't be reached on foot from column 3.
    for (int row = 0; row < 9; ++row) field.terrain("Sea", 5, row);
    field.terrain("Mountain", 2, 3);
    // The areas have to be numbered anew after the terrain has changed. Clearing the old indices
    // first keeps the undivided map from showing through.
    for (const auto& tile : field.map().TilesTable) tile->landAreaIndex.reset();
    Utils::AssignGeographicalAreas(field.map());
    Unit& infantry = ours(Kinds::Infantry(), 3, 3);
    click(3, 3);
    // The key stays down for the rest of the test, so the presses that follow set waypoints
    // instead of giving move orders.
    Input::Press(KeyCode::LeftControl);
    // A reference to the live list, so each check below reads the count of that moment.
    const auto& words = Board::instance->floatingTexts.objects();
    // Unlike click(), the mouse branch reports the pointer while the button is still down.
    const auto press = [&](int column) {
        if (GetParam()) return click(column, 3);
        Input::Press(KeyCode::Mouse0);
        Host::Frame(0.02);
        field.at(column, 3).tileGO->OnPointerOver();
        Input::Release(KeyCode::Mouse0);
        Host::Frame(0.02);
    };
    press(1);
    EXPECT_TRUE(words.empty());
    press(7);
    EXPECT_EQ(words.size(), 1u);
    press(7);
    EXPECT_EQ(words.size(), 1u) << "it is taken back";
    press(2);
    EXPECT_EQ(words.size(), 2u);
    // An unreachable waypoint is reported but still kept. Column 1 makes one, 7 makes two, 7 again
    // goes back to one, and 2 makes two.
    EXPECT_EQ(infantry.Waypoints->size(), 2u);
    infantry.MaxMP = 0;
    press(0);
    EXPECT_FALSE(infantry.HasWaypoints()) << "a supply depot takes none";
}

TEST_P(Clicks, WhatIsBuiltUnderAUnitIsMeantForItsHex) {
    // The catalogue is shared by the whole process, so its tiles are kept here and put back at the
    // end. Otherwise later tests would find nothing but the trench.
    const auto kinds = OfficialTiles::GetInstance().Tiles;
    auto trench = std::make_shared<Tile>();
    trench->Name = "Trenches";
    trench->Type = "Trench";
    OfficialTiles::GetInstance().Tiles = std::make_shared<std::vector<std::shared_ptr<Tile>>>(1, trench);
    ours(With(Kinds::Infantry(), [](Unit& unit) { unit.IsEngineers = true; }), 3, 3);
    Unit& guard = ours(Kinds::Infantry(), 3, 4);
    // The works carry the same name as the catalogue's only tile, which ties the unit to be placed
    // to the terrain it becomes.
    const auto works = std::make_shared<Unit>(Kinds::Any("Artillery", "FilterBuilding"));
    works->Name = "Trenches";
    works->OwnerName = "Finland";
    works->IsReserve = works->TileBuilding = works->BuiltByEngineers = true;
    finland.ListOfUnits.push_back(works);
    // With a unit waiting here the next click places it instead of selecting the guard.
    Selection::now().unitToDeploy = works;
    click(3, 4);
    EXPECT_EQ(field.at(3, 4).Type, "Trench");
    EXPECT_EQ(field.at(3, 4).GroundUnit.get(), &guard);
    EXPECT_FALSE(selected());
    // The checks above are EXPECTs, which carry on after a failure, so this line is still reached.
    OfficialTiles::GetInstance().Tiles = kinds;
}

TEST_P(Clicks, OnlyWhoeverIsMarkedIsSupplied) {
    const auto hungry = [&](const Unit& kind, int column, int row) -> Unit& {
        return ours(With(kind, [](Unit& unit) { unit.CurrAmmo = 2; }), column, row);
    };
    // Leaves the new unit selected, so the click that follows is an order to this supplier.
    const auto supplier = [&](const Unit& kind, int column) -> Unit& {
        Unit& unit = ours(With(kind, [](Unit& one) { one.IsSupplyShip = true; }), column, 3);
        SelectUnit(*unit.unitGO, false);
        return unit;
    };
    Unit& beside = hungry(Kinds::Tank(), 1, 4);
    supplier(Kinds::Plane(), 1);
    click(1, 4);
    EXPECT_EQ(beside.CurrAmmo, 5);

    // Supplier and receiver share a hex here, one in the air and one on the ground.
    Unit& below = hungry(Kinds::Tank(), 4, 3);
    supplier(Kinds::Plane(), 4);
    click(4, 3);
    EXPECT_EQ(below.CurrAmmo, 5);

    // This ship's ammunition is untouched, so the click has nothing to supply and selects it
    // instead.
    Unit& full = ours(Kinds::Ship(), 7, 4);
    const Unit& ship = supplier(Kinds::Ship(), 7);
    click(7, 4);
    EXPECT_EQ(ship.ActionPoints, 2) << "it was only a look at the neighbour";
    EXPECT_EQ(selected(), full.unitGO);
}

TEST_F(Front, OneButtonForAllOrdersMeansNothingElse) {
    PlayerSettings& keys = PlayerSettings::Instance();
    keys.MoveUnit = keys.AttackUnit = keys.UnselectUnit = keys.ShowUnitHistory = KeyCode::Mouse1;
    keys.MoveCameraWithLeftClick = true;
    Input::MoveMouse(kOffThePanels);
    // The unit on the hex hears of the pointer while the button is down, the hex itself after the
    // release. An empty hex has no ground unit to tell, hence the check for null.
    const auto press = [&](KeyCode button, int column, int row, double held) {
        TileGO& hex = *field.at(column, row).tileGO;
        Input::Press(button);
        Host::Frame(0.02);
        if (hex.groundUnitGO) hex.groundUnitGO->OnPointerOver();
        Host::Frame(held);
        Input::Release(button);
        Host::Frame(0.02);
        hex.OnPointerOver();
        Host::Frame(0.02);
    };
    Unit& tank = ours(Kinds::Tank(), 3, 3);
    const Unit& enemy = theirs(Kinds::Infantry(), 3, 4);
    press(KeyCode::Mouse0, 3, 3, 0.05);
    // The long hold must not cost the tank its selection, since the attack and the move below
    // depend on it.
    press(KeyCode::Mouse0, 5, 5, 1);  // moves the camera
    press(KeyCode::Mouse1, 3, 4, 0.05);
    EXPECT_LT(enemy.CurrHP, 100);
    press(KeyCode::Mouse1, 3, 2, 0.05);
    Host::RunFor(3);
    EXPECT_EQ(tank.unitGO->tileGO, field.at(3, 2).tileGO);
}
