/*
 * Checks how a unit's walk across the map goes: what it costs, where it ends, what stops it, and
 * what a save, a peer or another order finds while it is under way. Most tests draw a field,
 * change units, hexes or the shared settings and rules, give an order, and then look either at
 * once or after waiting for the walk to end. With quick movement a walk is over when the order
 * returns, unless an ambush is still to come. The shared settings are changed after the field is
 * built and before the order is given. The last tests cover step easing, routines that outlive
 * their scene, and the overlays for hexes in reach.
 */
#include "battle/moves/walk.h"

#include "battle/diplomacy/player_control.h"
#include "battle/moves/dive.h"
#include "battle/moves/reach.h"
#include "battle/moves/step_animation.h"
#include "battle/moves/swap.h"
#include "battle/moves/walk_field.h"
#include "battle/saving.h"
#include "battle/selection.h"
#include "battle/selection_overlays.h"
#include "battle/unit_orders.h"
#include "calls/tell.h"
#include "core/players/seats.h"
#include "i18n/translate.h"

// All that a walk may change.
static std::string Describe(WalkField& field) {
    const Unit& unit = field.unit;
    const auto word = [](const char* name, int value) {
        return ' ' + std::string(name) + std::to_string(value);
    };
    // The hex comes from the walker's own tile and the last word from the slot of that same hex,
    // so a unit that the map does not hold where it believes it stands ends in "there0". Flags are
    // turned into 0 or 1.
    return field.place() + word("MP", unit.CurrMP) + word("fuel", unit.CurrAutonomy) +
           word("HP", unit.CurrHP) + word("steps", unit.NumberOfTilesMovedDuringCurrentTurn) +
           word("actions", unit.ActionPoints) + word("moves", unit.NumberOfTimesTheUnitMoved) +
           word("moved", unit.HasMoved) + word("undo", field.unitGO.canUndo) +
           word("there", field.isInSlotOf(field.place()));
}

TEST(Walk, LeavesTheSameAtEverySpeed) {
    for (const char* ground : {"AbcD.", "AbEcD", "AbMcD"}) {  // open, held by a hidden enemy, mined
        std::vector<std::string> results;
        // The second entry changes nothing and so stands for the default speed. The last one
        // hurries only computers and allies, and must make no difference to the outcome either.
        const std::vector<std::function<void(PlayerSettings&)>> speeds = {
            [](PlayerSettings& settings) { settings.IsQuickMovement = true; },
            [](PlayerSettings&) {},
            [](PlayerSettings& settings) { settings.IsMovementInertia = settings.IsAISlowMode = true; },
            [](PlayerSettings& settings) { settings.FastAI = settings.FastAllies = true; },
        };
        for (const auto& speed : speeds) {
            WalkField field({ground});
            speed(PlayerSettings::Instance());
            Unit other = Kinds::Infantry();
            // The same infantry serves as enemy or as mine, depending on the drawing: only "AbMcD"
            // has an M.
            other.IsMine = std::string(ground).find('M') != std::string::npos;
            for (const char place : {'E', 'M'}) {
                // A drawing holds at most one of the two letters, and "AbcD." holds neither, so
                // nothing is put there.
                if (std::string(ground).find(place) == std::string::npos) continue;
                field.put("Soviet Union", other, place);
                field.hide(place);
            }
            EXPECT_TRUE(field.order('D'));
            // True only for "AbEcD", where index 2 is E and index 3 is c. In "AbcD." index 3 is D,
            // and in "AbMcD" index 2 is M. An ambushed unit is still busy even with quick
            // movement, because the shot has yet to fall.
            const bool isAmbushed = ground[3] == 'c' && ground[2] == 'E';
            EXPECT_EQ(field.unitGO.isMoving, isAmbushed || !PlayerSettings::Instance().IsQuickMovement);
            field.finish();
            results.push_back(Describe(field));
        }
        // No fixed values are expected here, only that each speed gives what the first one gave. A
        // change of the rules that hits all speeds alike passes this test.
        EXPECT_EQ(results, std::vector<std::string>(speeds.size(), results.front())) << ground;
    }
}

TEST(Walk, FriendsHurryWhereAPersonWantsToWatchHisEnemies) {
    for (const bool isFriend : {true, false}) {
        WalkField field({"AbcD."});
        PlayerSettings::Instance().FastAllies = true;
        field.player("Finland").IsComputer = true;
        Player& watching = field.player("Soviet Union");
        // With a shared faction the walk counts as an ally's and is over at once. Without it the
        // watcher sees an enemy, and the walk takes its time although FastAllies is set.
        if (isFriend) watching.Faction = field.player("Finland").Faction;
        Seats::now().SitDown(&watching);
        EXPECT_TRUE(field.order('D'));
        EXPECT_EQ(field.unitGO.isMoving, !isFriend);
    }
}

TEST(Walk, PaysForEachHexAndEndsTheMove) {
    WalkField field({"AbC.."}, Kinds::Tank());
    PlayerSettings::Instance().IsQuickMovement = true;
    field.hex('b').MPCost = 3;  // open land: half, rounded down
    field.hex('C').MPCost = 2;
    field.hex('C').Type = "Hill";
    field.hex('C').SetRuntimeOptimizations();
    field.unit.EntrenchmentLevel = 2;
    EXPECT_TRUE(field.order('C'));
    // The tank starts with 4 MP. Hex b costs 3 / 2 = 1 and the hill its full 2, which leaves 4 - 1
    // - 2 = 1.
    EXPECT_EQ(Describe(field), "C MP1 fuel37 HP100 steps2 actions1 moves1 moved1 undo1 there1");
    EXPECT_EQ(field.unit.EntrenchmentLevel, 0);
    EXPECT_FALSE(field.isInSlotOf('A'));
    EXPECT_EQ(field.unitGO.beforeMove.tile, &field.at('A'));
    // The state before the move outlives the walk, with the starting hex and the MP not yet spent.
    EXPECT_EQ(field.unitGO.beforeMove.MP, 4);
    EXPECT_FALSE(field.order('A')) << "it has moved";
}

TEST(Walk, SomeUnitsMoveOrAttack) {
    for (const bool isEither : {false, true}) {
        WalkField field({"AB"});
        PlayerSettings::Instance().IsQuickMovement = true;
        field.unit.MoveOrAttack = isEither;
        EXPECT_TRUE(field.order('B'));
        EXPECT_EQ(field.unit.HasAttacked, isEither);
    }
}

TEST(Walk, HiddenEnemiesStopItAndStillCostTheMove) {
    PortRecorder ports;
    // In the first drawing the unit gets as far as b, next to the enemy. In the second the enemy
    // is its very first step, so it never leaves A and has used up its move all the same.
    for (const auto& [ground, end] : {std::pair("AbE.D", 'b'), std::pair("AE..D", 'A')}) {
        WalkField field({ground});
        PlayerSettings::Instance().IsQuickMovement = true;
        field.put("Soviet Union", Kinds::Infantry(), 'E');
        field.hide('E');
        // Empties the record, so that the count below covers this walk alone.
        ports.take();
        // The order counts as carried out although D is not reached. The checks below hold as soon
        // as it returns, without waiting for the shot.
        EXPECT_TRUE(field.order('D'));
        EXPECT_EQ(field.place(), end);
        EXPECT_TRUE(field.unit.HasMoved);
        EXPECT_TRUE(field.hex('E').isVisible());
        EXPECT_FALSE(field.unitGO.canUndo) << "it has learnt something";
        EXPECT_EQ(ports.take().filter(Translate("info-obstructed path")).size(), 1);
    }
}

TEST(Walk, RefusesWhereThereIsNoWay) {
    WalkField field({"AB.."});
    // Search and move are called one by one, because order() would search again and already know
    // of the broken bridge. The move itself has to notice that the way is gone.
    FindPotentialTiles(field.unitGO);
    field.hex('B').IsBridgeDestroyed = true;  // since it looked
    EXPECT_FALSE(MoveUnitToTile(field.unitGO, field.at('B')));
    EXPECT_FALSE(field.unit.HasMoved);
    EXPECT_EQ(field.unit.ActionPoints, 2);
}

TEST(Walk, NeverEndsOnAnother) {
    WalkField field({"AFg."});
    PlayerSettings::Instance().IsQuickMovement = true;
    Unit& friendly = field.put("Finland", Kinds::Gun(), 'F');
    field.unit.CurrMP = 1;  // enough for the hex where the friend stands
    // The path is set by hand to go past the search. One MP pays for F but not for g, so the
    // walker would run dry on its friend's hex and has to end on A instead.
    field.unitGO.currentPath = {&field.at('F'), &field.at('g')};
    field.unitGO.StartRoutine(CR_MoveUnitToAllTilesOfItsPath(field.unitGO, field.at('g')));
    EXPECT_EQ(field.hex('F').GroundUnit.get(), &friendly);
    EXPECT_TRUE(field.isInSlotOf('A'));
}

// On its way a unit stands in no hex. A game written meanwhile must hold it all the same.
TEST(Walk, SavesFindUnitsOnTheirWay) {
    WalkField field({"AFcD"});
    field.put("Finland", Kinds::Gun(), 'F');
    ASSERT_TRUE(field.order('D'));
    EXPECT_FALSE(field.isInSlotOf('A'));
    PutOnRecord();
    // F holds the gun, so the record puts the walker back into A instead of pushing the gun out of
    // its slot.
    EXPECT_TRUE(field.isInSlotOf('A')) << "the next hex is taken";
    Host::RunUntil([&] { return field.place() == 'c'; });
    // The slot lent for the record is given up again once the walk goes on, or the unit would
    // stand in two hexes.
    EXPECT_FALSE(field.isInSlotOf('A'));
    PutOnRecord();
    EXPECT_TRUE(field.isInSlotOf('c'));
    field.finish();
    EXPECT_FALSE(field.isInSlotOf('c'));
    EXPECT_TRUE(field.isInSlotOf('D'));
}

// Whoever leaves a room comes back with his save, but tells nobody of the walk's end.
TEST(Walk, PeersFindUnitsOnTheirWayWhereSavesDo) {
    WalkField field({"AbcD"});
    PortInstallations ports;
    Peers::Arguments told;
    // Keeps just the newest call, so what is read below is the last thing the peers were told.
    ports.Install(Peers::RPC, [&](const QString&, const Peers::Arguments& values) { told = values; });
    ASSERT_TRUE(field.order('D'));
    Host::RunUntil([&] { return field.place() == 'c'; });
    PutOnRecord();
    const auto walk = Peers::Read<Calls::MoveUnit>(told);
    EXPECT_EQ(walk.unit.get(), &field.unit);
    // The order was for D, yet the path told ends at c, the hex where the record has just put the
    // unit.
    EXPECT_EQ(walk.path.back().X, field.hex('c').PosX);
}

// Whoever has walked into a trap does nothing before the shot has fallen, and no save escapes it.
TEST(Walk, LastsUntilTheAmbushIsOver) {
    for (const char* ground : {"AbE.D", "AE..D"}) {
        for (const bool isWritten : {false, true}) {
            WalkField field({ground});
            PlayerSettings::Instance().IsQuickMovement = true;
            Unit& enemy = field.put("Soviet Union", Kinds::Infantry(), 'E');
            field.hide('E');
            ASSERT_TRUE(field.order('D'));
            EXPECT_TRUE(field.unitGO.isMoving);
            EXPECT_EQ(field.unit.CurrHP, 100);
            if (isWritten) {
                PutOnRecord();
                // Writing the record brings the shot forward: 100 - 20 = 80 HP at once.
                EXPECT_EQ(field.unit.CurrHP, 80);
            }
            field.finish();
            // Still 80 when the walk is over, so a shot brought forward by the record does not
            // fall a second time. The ammunition below shows the same from the enemy's side.
            EXPECT_EQ(field.unit.CurrHP, 80);
            EXPECT_EQ(enemy.CurrAmmo, 9);
            EXPECT_EQ(Selection::now().selectedUnitGO, &field.unitGO);
        }
    }
}

TEST(Walk, SavesFindRoomAheadWhenThereIsNoneBehind) {
    WalkField field({"AFGdE"});
    for (const char place : {'F', 'G'}) field.put("Finland", Kinds::Gun(), place);
    ASSERT_TRUE(field.order('d'));
    // A is free for the gun only because the walker left its slot when it set out. Now A, F and G
    // are taken, and the goal d is the first free hex of its way.
    field.put("Finland", Kinds::Gun(), 'A');
    PutOnRecord();
    EXPECT_TRUE(field.isInSlotOf('d'));
    field.finish();
    EXPECT_TRUE(field.isInSlotOf('d'));
}

// Others have closed up behind it, and somebody was faster.
TEST(Walk, SavesFindRoomBesideAFullWay) {
    WalkField field({"^^^..", "AFGd^"});
    for (const char place : {'F', 'G'}) field.put("Finland", Kinds::Gun(), place);
    ASSERT_TRUE(field.order('d'));
    for (const char place : {'A', 'd'}) field.put("Finland", Kinds::Gun(), place);
    PutOnRecord();
    const auto& tiles = field.map().TilesTable;
    // Which hex it gets is left open. A count of 0 would mean that the save loses the unit, and 2
    // that it doubles it.
    EXPECT_EQ(std::ranges::count_if(tiles, [&](auto& tile) { return tile->GroundUnit.get() == &field.unit; }),
              1);
    field.finish();
    // Its goal was taken meanwhile, so the unit goes to the reserve.
    EXPECT_TRUE(field.unit.IsReserve);
}

TEST(Walk, PlanesThatFallTakeNobodysPlace) {
    Unit kind = Kinds::Plane();
    // Two hexes use up all the fuel, so the plane arrives at D with none left and falls.
    kind.CurrMP = kind.CurrAutonomy = 2;
    WalkField field({"AbD"}, kind);
    Rules::now().realisticPlanes = true;
    // Holds on to the plane, which may be taken off the map when it falls, so that IsDead can
    // still be read.
    const std::shared_ptr<Unit> plane = field.unitGO.unit;
    ASSERT_TRUE(field.order('D'));
    const Unit& faster = field.put("Finland", Kinds::Plane(), 'D');
    Host::RunFor(5);
    EXPECT_TRUE(plane->IsDead);
    EXPECT_EQ(field.hex('D').AirUnit.get(), &faster);
}

TEST(Walk, OrdersWaitUntilItIsOver) {
    Unit kind = Kinds::Plane();
    kind.IsDropable = kind.IsEngineers = kind.IsSubmarine = true;  // all at once
    WalkField field({"AbcD"}, kind);
    for (const auto& tile : field.map().TilesTable) tile->Bridge = true;
    const auto areOpen = [&] {
        // An answer that is given is a refusal, so each order without one counts as open. The
        // three have to agree: a sum of 1 or 2 means that one of them overlooks the walk.
        const int open = !AskDrop(field.unitGO).isGiven() + !AskBridge(field.unitGO).isGiven() +
                         !AskDive(field.unitGO).isGiven();
        EXPECT_TRUE(open == 0 || open == 3);
        return open == 3;
    };
    EXPECT_TRUE(areOpen());
    ASSERT_TRUE(field.order('D'));
    EXPECT_FALSE(areOpen());
    Host::RunUntil([&] { return field.place() == 'c'; });
    EXPECT_FALSE(areOpen());
    field.finish();
    EXPECT_TRUE(areOpen());
}

TEST(Walk, WhomTheComputerHasSentIsInNobodysHandWhenItArrives) {
    WalkField field({"AbcD"});
    Player& finland = field.player("Finland");
    finland.IsComputer = true;
    SelectUnit(field.unitGO, false);
    ASSERT_TRUE(field.order('D'));
    SwitchPlayerControl(finland);
    // The selection goes when control changes hands in mid-walk, and the arrival must not bring it
    // back, as it does for a walker in a person's hands.
    EXPECT_FALSE(Selection::now().selectedUnitGO);
    field.finish();
    EXPECT_EQ(field.place(), 'D');
    EXPECT_FALSE(Selection::now().selectedUnitGO) << "the next click would send it on";
}

// In a port troops change their ship for their feet while they still arrive.
TEST(Walk, NobodyWalksTwoWaysAtOnce) {
    Unit troops = Kinds::Infantry();
    troops.IsOnBoat = true;
    troops.Type = "Boat";
    troops.TampMaxMP = troops.TampMP = 4;
    troops.TampMaxAutonomy = troops.TampAutonomy = 40;
    WalkField field({"AHb.."}, troops);
    field.terrain("Sea", 0, 0);
    field.nation("Finland").town("Hanko", 1, 0).terrain("Harbour", 1, 0);
    SelectUnit(field.unitGO, false);
    ASSERT_TRUE(field.order('H'));
    // The unit already counts as standing on H, but its walk is not over. The second order falls
    // into just this gap and has to be refused.
    Host::RunUntil([&] { return field.place() == 'H'; });
    EXPECT_FALSE(MoveUnitToTile(field.unitGO, field.at('b')));
    field.finish();
    EXPECT_TRUE(field.isInSlotOf('H'));
}

TEST(Walk, NobodyChangesPlacesWithAWalker) {
    WalkField field({".F..", "AbcD"});
    Unit& other = field.put("Finland", Kinds::Infantry(), 'F');
    // Shows that the two may change places while both stand still, so the refusal below can only
    // come from the walk.
    EXPECT_TRUE(CanSwapUnits(*other.unitGO, &field.unitGO));
    ASSERT_TRUE(field.order('D'));
    ASSERT_TRUE(field.unitGO.isMoving);
    EXPECT_FALSE(CanSwapUnits(*other.unitGO, &field.unitGO));
}

TEST(Walk, WinterWearsDownWhoIsNotUsedToIt) {
    WalkField field({"AB."});
    PlayerSettings::Instance().IsQuickMovement = true;
    Rules::now().winterDamage = 3;
    field.hex('B').Season = "Winter";
    field.hex('B').SetRuntimeOptimizations();
    EXPECT_TRUE(field.order('B'));
    EXPECT_EQ(field.unit.CurrHP, 97);
}

TEST(Walk, ConvoysDeliverToAllies) {
    for (const int32_t authorsPrice : {301, 0}) {
        SCOPED_TRACE(authorsPrice);
        Unit convoy = Kinds::Ship();
        convoy.IsConvoy = true;
        convoy.CustomCost = authorsPrice;
        convoy.CurrHP = 50;
        WalkField field({"~A~B~"}, convoy);
        PlayerSettings::Instance().IsQuickMovement = true;
        field.alliance("Finland", "Sweden");
        field.nation("Sweden").town("Lulea", 4, 0);
        field.terrain("Sea", 3, 0);
        // Prices the local convoy, which serves only for the expected sum.
        convoy.CalculateAndSetUnitPrice();
        EXPECT_TRUE(field.order('B'));
        // A convoy at 50 HP brings half its price, rounded up: a Cost of 301 gives (301 + 1) / 2 =
        // 151, where plain halving would give 150.
        EXPECT_EQ(field.player("Sweden").MoneyAmount, (convoy.Cost + 1) / 2);
        // With a Cost of 0 the check above would pass with nothing on both sides, since (0 + 1) /
        // 2 is 0.
        EXPECT_GT(field.player("Sweden").MoneyAmount, 0);
        EXPECT_TRUE(field.unitGO.convoyArrived);
    }
}

TEST(StepAnimation, InertiaSlowsTheFirstAndTheLastStep) {
    Battlefield field(1, 1);
    EXPECT_EQ(GetMoveSpeedMultiplier({0, 3}), 1);
    PlayerSettings::Instance().IsMovementInertia = true;
    const struct {
        // A step is its index and the number of steps. Halfway through its time the first of three
        // has covered a quarter of the hex, the middle one half and the last three quarters. A
        // single step is first and last at once: the slowest, but even about its middle.
        WalkStep step;
        float speed, half;
    } cases[] = {{{0, 1}, 0.55f, 0.5f}, {{0, 3}, 0.75f, 0.25f}, {{1, 3}, 1, 0.5f}, {{2, 3}, 0.75f, 0.75f}};
    for (const auto& [step, speed, half] : cases) {
        EXPECT_FLOAT_EQ(GetMoveSpeedMultiplier(step), speed);
        EXPECT_FLOAT_EQ(ApplyMovementEasing(0.5f, step), half);
        // Whatever the easing, a step ends exactly on its hex.
        EXPECT_FLOAT_EQ(ApplyMovementEasing(1, step), 1);
    }
}

TEST(Walk, EndsWithItsScene) {
    WalkField field({"Abcd"});
    bool goesOn = false;
    field.unitGO.StartRoutine([&]() -> Routine {
        co_await NextFrame();
        goesOn = true;
    });
    // The routine is waiting for the next frame when the scene is replaced, and that frame must
    // not wake it.
    Scenes::Load(Scene::Game);
    Host::Frame(0.02);
    EXPECT_FALSE(goesOn) << "its game may be gone by now";
}

TEST(Overlays, CoverWhatIsInReachAndTurnRedWhereAPlaneWouldNotReturn) {
    WalkField field({"AbC..."}, Kinds::Plane());
    field.nation("Finland").town("Utti", 0, 0);
    // The airport at A is where the plane has to be able to return.
    field.hex('A').enumType = TileTypes::AIRPORT;
    field.hex('b').Season = "Winter";
    field.hex('b').SetRuntimeOptimizations();
    field.unit.CurrAutonomy = 4;  // two hexes there, two back
    Selection::now().selectedUnitGO = &field.unitGO;
    ShowPotentialPaths(field.unitGO);
    // A reference and not a copy, so that it shows the list emptied further down.
    const std::vector<HexCover>& covers = Board::instance->overlays.covers;
    ASSERT_EQ(covers.size(), 4u);
    EXPECT_EQ(covers[0].look, "Winter move");
    EXPECT_EQ(covers[1].look, "Summer move");
    EXPECT_FALSE(covers[1].isOutOfFuel);
    // The third hex takes 3 there and 3 back, 6 in all, with fuel for 4. The second needs 2 + 2 =
    // 4 and just manages. Four hexes are covered because the fuel reaches that far one way.
    EXPECT_TRUE(covers[2].isOutOfFuel);

    // Set by hand, without a walk, to see that unselecting a moving unit clears the overlays but
    // keeps the selection.
    field.unitGO.isMoving = true;
    UnselectUnit();
    EXPECT_TRUE(covers.empty());
    EXPECT_EQ(Selection::now().selectedUnitGO, &field.unitGO) << "a moving unit stays selected";
    field.unitGO.isMoving = false;
    UnselectUnit();
    EXPECT_FALSE(Selection::now().selectedUnitGO);
}
