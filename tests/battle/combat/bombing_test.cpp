/*
 * Strikes from the air against places on the ground are tested here, from the player's click to
 * the ruin and its repair. A test sets up a town or bridge, puts a bomber above it, selects the
 * plane and clicks on its counter, which strikes the tile beneath. The click passes through the
 * host's input, so the fixture binds the attack key and lets frames run. Computer players and
 * events take other ways, by AttackTile and DestroyTile.
 */
#include "battle/combat/bombing.h"

#include "battle/combat/targets.h"
#include "battle/selection.h"
#include "battle/unit_orders.h"
#include "core/content/mod_pictures.h"
#include "front.h"
#include "host/input.h"
#include "ports/dialogs.h"

namespace {

class Bombings : public Front {
  protected:
    Bombings() {
        for (const char* ruin : {"City", "Airport", "Bridge"}) {
            // Registers a picture for each kind of ruin under the name that a summer tile has once
            // destroyed.
            ModContent::moddedTilesGraphics.push_back(
                {QString("Summer %1 destroyed").arg(ruin), "ruin.png", {}});
        }
        PlayerSettings::Instance().AttackUnit = KeyCode::Mouse0;
        Input::MoveMouse({-1e6, -1e6});
    }
    // The list of pictures is static and outlives the fixture, so without this each test would add
    // its three to the last one's.
    ~Bombings() { ModContent::moddedTilesGraphics.clear(); }

    Tile& place(const char* kind, int column, int row) {
        // Land, town and terrain are set first and the tile's own values afterwards, so that the
        // calls can't overwrite them.
        field.nation("Soviet Union").town("Viipuri", column, row).terrain(kind, column, row);
        Tile& tile = field.at(column, row);
        tile.FilterType = "FilterVP";
        tile.MoneyProductionPerTurn = 10;
        return tile;
    }
    void click(UnitGO& counter) {
        Input::Press(KeyCode::Mouse0);
        // Press and release each get a frame of their own, so that the game sees a full click
        // before the pointer is reported over the tile.
        Host::Frame(0.05);
        Input::Release(KeyCode::Mouse0);
        Host::Frame(0.05);
        counter.tileGO->OnPointerOver();
    }
    const Unit bomber = Kinds::Any("Plane", "FilterBomber");
};

}  // namespace

TEST_F(Bombings, ClickOnTheBomberStrikesWhatLiesBelowIt) {
    const struct {
        const char* kind;
        bool isBridge = false;
        bool isAtomic = false;
        int turnsOfRepair = 0;
    } cases[] = {
        {"City", false, false, 5}, {"Airport", false, false, 3}, {"City", false, true, 15}, {"Bridge", true}};
    int column = 0;
    for (const auto& row : cases) {
        SCOPED_TRACE(row.kind);
        Tile& tile = place(row.kind, column, 4);
        tile.Bridge = row.isBridge;
        tile.IsVictoryPoint = !row.isBridge;
        Unit& plane = ours(With(bomber, [&](Unit& u) { u.HasABomb = row.isAtomic; }), column, 4);
        // Two columns further for each case, so that no case touches the tile of the one before.
        column += 2;
        SelectUnit(*plane.unitGO, false);
        click(*plane.unitGO);
        EXPECT_EQ(tile.Name, QString(row.kind) + " destroyed");
        // A city needs 5 turns, an airport 3, and an atomic bomb triples the city's to 15. A
        // bridge has no such count.
        EXPECT_EQ(tile.NumberOfTurnsAtLowProd, row.turnsOfRepair);
        EXPECT_EQ(tile.IsBridgeDestroyed, row.isBridge);
        // Against a tile even the atomic strike costs one round, from 10 to 9.
        EXPECT_EQ(plane.CurrAmmo, 9);
        EXPECT_EQ(plane.ActionPoints, 1);
        EXPECT_EQ(plane.XP, 2);
        // What already lies in ruins must not be offered as a target again.
        FindTargets(*plane.unitGO);
        EXPECT_TRUE(Selection::now().listOfTargetedUnit.empty());
    }
    EXPECT_EQ(finland.TotalTilesBombed, 4);
}

TEST_F(Bombings, UnitAndTownAreHitWithOneAction) {
    Tile& town = place("City", 4, 4);
    Unit& plane = ours(bomber, 4, 4);
    Unit& enemy = theirs(Kinds::Infantry(), 4, 4);
    SelectUnit(*plane.unitGO, false);
    click(*plane.unitGO);
    EXPECT_LT(enemy.CurrHP, 100);
    EXPECT_EQ(town.NumberOfTurnsAtLowProd, 5);
    // Both hits together cost one action point of 2 and one round of 10.
    EXPECT_EQ(plane.ActionPoints, 1);
    EXPECT_EQ(plane.CurrAmmo, 9);
}

TEST_F(Bombings, ASecondClickOverOnesOwnBridgeLetsGoAndAsks) {
    Tile& bridge = place("Bridge", 4, 4);
    bridge.Bridge = true;
    bridge.IsVictoryPoint = false;
    bridge.terrainOwner = &finland;
    Unit& plane = ours(bomber, 4, 4);
    std::function<void()> yes;
    PortInstallations ports;
    // Catches the question and keeps its answer, so the test can look at the bridge before it says
    // yes.
    ports.Install(Dialogs::AskToDestroy, [&](const QString&, std::function<void()> act) { yes = act; });
    SelectUnit(*plane.unitGO, false);
    click(*plane.unitGO);
    // Until the answer comes the bridge stands, and the plane is no longer selected.
    EXPECT_FALSE(bridge.IsBridgeDestroyed || Selection::now().selectedUnitGO);
    // Stops the test here if nothing was asked, since calling an empty function would throw.
    ASSERT_TRUE(yes);
    yes();
    EXPECT_TRUE(bridge.IsBridgeDestroyed);
}

TEST_F(Bombings, ComputersSpareBridges) {
    finland.IsComputer = true;
    Tile& bridge = place("Bridge", 4, 4);
    bridge.Bridge = true;
    bridge.IsVictoryPoint = false;
    Unit& plane = ours(bomber, 4, 4);
    FindTargets(*plane.unitGO);
    // Even a direct order, past the choice of targets, is refused without spending a round.
    AttackTile(*plane.unitGO, *bridge.tileGO);
    EXPECT_FALSE(bridge.IsBridgeDestroyed);
    EXPECT_EQ(plane.CurrAmmo, 10);
}

TEST_F(Bombings, ABridgeThatAnEventDestroysServesAgainOnceEngineersHaveRepairedIt) {
    Tile& bridge = place("Bridge", 4, 4);
    bridge.Bridge = true;
    bridge.IsVictoryPoint = false;
    DestroyTile(bridge);
    EXPECT_TRUE(bridge.tileGO->extras()->smoke);
    const Unit& engineers = ours(With(Kinds::Infantry(), [](Unit& unit) { unit.IsEngineers = true; }), 4, 4);
    // The same call blows up or repairs, depending on the bridge's state. As it is already
    // destroyed, the engineers mend it, and both the flag and the waiting turns are cleared.
    BlowUpRepairBridge(*engineers.unitGO);
    EXPECT_FALSE(bridge.IsBridgeDestroyed || bridge.NumberOfTurnsAtLowProd);
    EXPECT_FALSE(bridge.tileGO->extras()->smoke);
}
