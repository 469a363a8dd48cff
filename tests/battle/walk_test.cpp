/*
 * Plays out single marches on small drawn maps and checks where a unit ends, what it has paid,
 * what it still remembers and what its player is told. A WalkField turns rows of letters into
 * hexes with a Finnish unit on A; a test then adds other units, hides some, and gives either a
 * direct order or a list of waypoints that is followed turn by turn. With IsQuickMovement an
 * unhindered walk is over when the order returns; otherwise frames must be run through Host before
 * the end can be checked. While it walks, a unit's tileGO and the slot of its hex may disagree, so
 * both are looked at.
 */
#include "battle/moves/walk.h"

#include "battle/diplomacy/player_control.h"
#include "battle/moves/closed_way.h"
#include "battle/moves/dive.h"
#include "battle/moves/kept_waypoints.h"
#include "battle/moves/reach.h"
#include "battle/moves/step_animation.h"
#include "battle/moves/swap.h"
#include "battle/moves/waypoints.h"
#include "battle/pointer/click.h"
#include "battle/pointer/map_pointer.h"
#include "battle/saving.h"
#include "battle/selection.h"
#include "battle/selection_overlays.h"
#include "battle/unit_orders.h"
#include "board/counters.h"
#include "board/floating_texts.h"
#include "calls/tell.h"
#include "core/players/seats.h"
#include "core/world/notification.h"
#include "host/input.h"
#include "i18n/translate.h"
#include "ports/map_camera.h"
#include "support/captions.h"
#include "support/drawn_field.h"
#include "support/errors.h"
#include "ui/dialogs.h"

#include <gtest/gtest.h>

namespace {

// Finland's turn, played by a person. Its infantry stands on A.
class WalkField : public DrawnField {
  public:
    // The references can be bound only once put has set the unit on the hex drawn as A, so unit
    // must stay declared before unitGO, which is read through it. The turn and the war come last,
    // when the map and the unit exist. A drawing without an A doesn't suit this class.
    explicit WalkField(const Drawing& rows, const Unit& kind = Kinds::Infantry())
        : DrawnField(rows), unit(put("Finland", kind, 'A')), unitGO(*unit.unitGO) {
        TakeTurn(player("Finland"));
        war("Finland", "Soviet Union");
    }
    // Goes the way of a click: first the reach is worked out, then the move is asked for. Without
    // the first call the move would be judged by an old reach or none. The result says only that
    // the order was accepted; without quick movement the unit has hardly left when it returns, and
    // after an ambush it may never get to the place.
    bool order(char place) {
        FindPotentialTiles(unitGO);
        return MoveUnitToTile(unitGO, at(place));
    }
    // Reads the hex under the unit's tileGO, which moves on with each step. Letters repeated in a
    // drawing can't be told apart by it, and an unmarked open hex gives a dot.
    char place() { return letterAt(*unitGO.tileGO->tile); }
    void finish() {
        // The handle is tested before isMoving is read, so a unit that is removed during the walk
        // ends the wait instead of being read after its end.
        const Handle<UnitGO> walker(&unitGO);  // it may leave the map
        Host::RunUntil([&] { return !walker || !walker->isMoving; }, 10'000);
    }
    // Compares addresses, so another unit of the same kind in that hex doesn't count. It looks
    // only at GroundUnit: for a plane it is false everywhere, and tests with planes ask for
    // AirUnit or place() instead.
    bool isInSlotOf(char place) { return hex(place).GroundUnit.get() == &unit; }
    // Its next turns lead it there, from one place to the next.
    void send(Unit& traveller, std::initializer_list<char> places) {
        // A new list replaces the old one rather than being appended to it, so anything that still
        // holds the earlier list keeps it as it was. Waypoints are stored as pairs of PosX and
        // PosY in the order of travel: sending a unit to A, c, A makes three entries, and the same
        // hex may come twice.
        traveller.Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>();
        for (const char place : places) traveller.Waypoints->push_back({hex(place).PosX, hex(place).PosY});
    }
    void send(char place) { send(unit, {place}); }

    Unit& unit;
    UnitGO& unitGO;
    ErrorWatch errors;
};

// Who stays where he is, as garrisons do
Unit Asleep() {
    Unit gun = Kinds::Gun();
    // Sleepers don't make room for a passing friend by changing places, so tests use them where a
    // hex has to stay taken for good.
    gun.AsleepState = AsleepStates::SLEEP;
    return gun;
}

// All that a walk may change.
std::string Describe(WalkField& field) {
    const Unit& unit = field.unit;
    const auto word = [](const char* name, int value) {
        return ' ' + std::string(name) + std::to_string(value);
    };
    // The letter comes first, then each value behind its name, with flags as 0 or 1, as in "C MP1
    // fuel37 HP100". One string lets whole outcomes be compared at once, and a failure shows which
    // part differs. The last word asks whether the slot of the hex agrees with the unit's own idea
    // of its place.
    return field.place() + word("MP", unit.CurrMP) + word("fuel", unit.CurrAutonomy) +
           word("HP", unit.CurrHP) + word("steps", unit.NumberOfTilesMovedDuringCurrentTurn) +
           word("actions", unit.ActionPoints) + word("moves", unit.NumberOfTimesTheUnitMoved) +
           word("moved", unit.HasMoved) + word("undo", field.unitGO.canUndo) +
           word("there", field.isInSlotOf(field.place()));
}

}  // namespace

// Runs one and the same order under four settings on three grounds and compares the descriptions
// after the end. The speed may change how long a walk is seen, but not its price, its end or
// whether it can be undone; otherwise the outcome of a game would depend on a player's display
// settings.
TEST(Walk, LeavesTheSameAtEverySpeed) {
    for (const char* ground : {"AbcD.", "AbEcD", "AbMcD"}) {  // open, held by a hidden enemy, mined
        std::vector<std::string> results;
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
            // One kind serves both letters: the unit is a mine only if the drawing has an M. On
            // open ground neither letter occurs and nothing is put.
            other.IsMine = std::string(ground).find('M') != std::string::npos;
            for (const char place : {'E', 'M'}) {
                if (std::string(ground).find(place) == std::string::npos) continue;
                field.put("Soviet Union", other, place);
                field.hide(place);
            }
            EXPECT_TRUE(field.order('D'));
            // True only for "AbEcD", where the third letter is E and the fourth is c. The mined
            // row has an M there, and the open one has c and D in these places.
            const bool isAmbushed = ground[3] == 'c' && ground[2] == 'E';
            // Quick movement is over when the order returns, with one exception: whoever runs into
            // a hidden enemy still counts as moving until the shot has been dealt with. FastAI and
            // FastAllies don't shorten the walk here, because a person plays Finland.
            EXPECT_EQ(field.unitGO.isMoving, isAmbushed || !PlayerSettings::Instance().IsQuickMovement);
            field.finish();
            results.push_back(Describe(field));
        }
        // The expected list is the first result repeated once for each speed, so a difference
        // prints the outcomes of all four speeds side by side.
        EXPECT_EQ(results, std::vector<std::string>(speeds.size(), results.front())) << ground;
    }
}

TEST(Walk, FriendsHurryWhereAPersonWantsToWatchHisEnemies) {
    for (const bool isFriend : {true, false}) {
        WalkField field({"AbcD."});
        PlayerSettings::Instance().FastAllies = true;
        field.player("Finland").IsComputer = true;
        Player& watching = field.player("Soviet Union");
        // Sharing a faction with the watching player is the only difference between the two
        // rounds. With FastAllies on, the computer's unit then arrives at once, while the same
        // walk by an enemy of the watcher is still shown step by step.
        if (isFriend) watching.Faction = field.player("Finland").Faction;
        Seats::now().SitDown(&watching);
        EXPECT_TRUE(field.order('D'));
        EXPECT_EQ(field.unitGO.isMoving, !isFriend);
    }
}

// The tank sets out with 4 movement points. The hex b costs 3, halved to 1 as open land; the hill
// C costs its full 2. So 4 - 1 - 2 leaves the 1 in the description. The walk also ends the
// entrenchment, empties the slot left behind and keeps the starting hex and points in beforeMove,
// from which a move can be undone.
TEST(Walk, PaysForEachHexAndEndsTheMove) {
    WalkField field({"AbC.."}, Kinds::Tank());
    PlayerSettings::Instance().IsQuickMovement = true;
    field.hex('b').MPCost = 3;  // open land: half, rounded down
    field.hex('C').MPCost = 2;
    field.hex('C').Type = "Hill";
    // Type has been written directly, so what the hex derives from it is brought up to date before
    // the order. The tests do the same after writing Season; where they use terrain() they don't
    // need the call.
    field.hex('C').SetRuntimeOptimizations();
    field.unit.EntrenchmentLevel = 2;
    EXPECT_TRUE(field.order('C'));
    EXPECT_EQ(Describe(field), "C MP1 fuel37 HP100 steps2 actions1 moves1 moved1 undo1 there1");
    EXPECT_EQ(field.unit.EntrenchmentLevel, 0);
    EXPECT_FALSE(field.isInSlotOf('A'));
    EXPECT_EQ(field.unitGO.beforeMove.tile, &field.at('A'));
    EXPECT_EQ(field.unitGO.beforeMove.MP, 4);
    EXPECT_FALSE(field.order('A')) << "it has moved";
}

TEST(Walk, SomeUnitsMoveOrAttack) {
    for (const bool isEither : {false, true}) {
        WalkField field({"AB"});
        PlayerSettings::Instance().IsQuickMovement = true;
        // For such units the walk uses up the attack as well, so HasAttacked must follow this flag
        // and stay false for the others.
        field.unit.MoveOrAttack = isEither;
        EXPECT_TRUE(field.order('B'));
        EXPECT_EQ(field.unit.HasAttacked, isEither);
    }
}

// In "AbE.D" the walker gets as far as b; in "AE..D" the enemy stands on the very next hex and it
// never leaves A. Both count as a move, since otherwise a player could feel for hidden enemies
// free of charge. The enemy becomes visible, and the move can't be taken back.
TEST(Walk, HiddenEnemiesStopItAndStillCostTheMove) {
    PortRecorder ports;
    for (const auto& [ground, end] : {std::pair("AbE.D", 'b'), std::pair("AE..D", 'A')}) {
        WalkField field({ground});
        PlayerSettings::Instance().IsQuickMovement = true;
        field.put("Soviet Union", Kinds::Infantry(), 'E');
        field.hide('E');
        // Throws away what was recorded while the field was being set up, so the one message
        // counted below can only come from this order.
        ports.take();
        EXPECT_TRUE(field.order('D'));
        EXPECT_EQ(field.place(), end);
        EXPECT_TRUE(field.unit.HasMoved);
        EXPECT_TRUE(field.hex('E').isVisible());
        EXPECT_FALSE(field.unitGO.canUndo) << "it has learnt something";
        EXPECT_EQ(ports.take().filter(Translate("info-obstructed path")).size(), 1);
    }
}

// The two calls of order() are made separately here, so that the bridge can fall between them. The
// reach still lists B, but the move looks for its way again, finds none and returns false. A
// refused order must cost nothing: HasMoved stays false and both action points remain.
TEST(Walk, RefusesWhereThereIsNoWay) {
    WalkField field({"AB.."});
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
    // The path is written by hand and the routine started directly, past the checks of
    // MoveUnitToTile. One movement point pays for F but not for g, so the walk would run out
    // exactly where the friend stands. It has to finish in A, with the friend's slot untouched.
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
    // The slot is given up as soon as the walk begins, although place() may still say A. This is
    // the gap that PutOnRecord has to close before anything is saved.
    EXPECT_FALSE(field.isInSlotOf('A'));
    PutOnRecord();
    // Halfway through a walk the record needs a hex that is free. F ahead is taken by a friend, so
    // the unit is put back into A. Later, over the empty c, it is entered there.
    EXPECT_TRUE(field.isInSlotOf('A')) << "the next hex is taken";
    Host::RunUntil([&] { return field.place() == 'c'; });
    EXPECT_FALSE(field.isInSlotOf('A'));
    PutOnRecord();
    EXPECT_TRUE(field.isInSlotOf('c'));
    field.finish();
    // A slot lent for the record must be cleared again when the walk goes on. If c were kept, the
    // unit would stand in two hexes at the end and block one of them for everybody.
    EXPECT_FALSE(field.isInSlotOf('c'));
    EXPECT_TRUE(field.isInSlotOf('D'));
}

// Whoever leaves a room comes back with his save, but tells nobody of the walk's end.
TEST(Walk, PeersFindUnitsOnTheirWayWhereSavesDo) {
    WalkField field({"AbcD"});
    PortInstallations ports;
    Peers::Arguments told;
    // Only the latest call is kept, each one overwriting the last. After PutOnRecord that has to
    // be a MoveUnit whose path ends in c, the hex where the save puts the unit; peers who kept the
    // old goal D would disagree with whoever loads the save.
    ports.Install(Peers::RPC, [&](const QString&, const Peers::Arguments& values) { told = values; });
    ASSERT_TRUE(field.order('D'));
    Host::RunUntil([&] { return field.place() == 'c'; });
    PutOnRecord();
    const auto walk = Peers::Read<Calls::MoveUnit>(told);
    EXPECT_EQ(walk.unit.get(), &field.unit);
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
                EXPECT_EQ(field.unit.CurrHP, 80);
            }
            field.finish();
            // Still 80 and not 60: a shot that the record has already dealt must not fall again
            // when the walk ends. The ammunition of 9 in both rounds shows the same, one shot
            // whether or not a record was written.
            EXPECT_EQ(field.unit.CurrHP, 80);
            EXPECT_EQ(enemy.CurrAmmo, 9);
            // Nobody selected the unit in this test; the end of the walk puts it into its player's
            // hand. For a computer's unit the opposite is checked further down.
            EXPECT_EQ(Selection::now().selectedUnitGO, &field.unitGO);
        }
    }
}

TEST(Walk, SavesFindRoomAheadWhenThereIsNoneBehind) {
    WalkField field({"AFGdE"});
    for (const char place : {'F', 'G'}) field.put("Finland", Kinds::Gun(), place);
    ASSERT_TRUE(field.order('d'));
    // Closes the way back after the walk has begun. With A, F and G all taken, the first free hex
    // on the path is the goal itself, so the record puts the unit into d before it has got there.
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
    // With every hex of the path taken the record has to look beside it. Which hex it finds is
    // left open; what counts is that exactly one slot holds the unit, since none would lose it
    // from the save and two would double it.
    EXPECT_EQ(std::ranges::count_if(tiles, [&](auto& tile) { return tile->GroundUnit.get() == &field.unit; }),
              1);
    field.finish();
    // At the end the goal is still held by the one who was faster, so the unit finds no slot and
    // goes into reserve instead of pushing the other out.
    EXPECT_TRUE(field.unit.IsReserve);
}

TEST(Walk, PlanesThatFallTakeNobodysPlace) {
    Unit kind = Kinds::Plane();
    kind.CurrMP = kind.CurrAutonomy = 2;
    WalkField field({"AbD"}, kind);
    Rules::now().realisticPlanes = true;
    // Holds the plane through its death. The fall takes it off the map, and the reference in the
    // field could no longer be read safely afterwards.
    const std::shared_ptr<Unit> plane = field.unitGO.unit;
    ASSERT_TRUE(field.order('D'));
    const Unit& faster = field.put("Finland", Kinds::Plane(), 'D');
    Host::RunFor(5);
    // Two hexes use up both units of fuel and D is no airport, so the plane falls on arrival. It
    // must do so without clearing or taking the slot, which another plane has entered during the
    // flight.
    EXPECT_TRUE(plane->IsDead);
    EXPECT_EQ(field.hex('D').AirUnit.get(), &faster);
}

TEST(Walk, TroopsAtSeaPassWarships) {
    Unit troops = Kinds::Infantry();
    troops.IsOnBoat = true;
    troops.Type = "Boat";
    WalkField field({"~E~~~", "A~b~D"}, troops);
    // Rows are counted from the bottom: the last one drawn has y 0, so this turns the letters of
    // the lower row into sea. The enemy's ship in the upper row lies beside the way, and with
    // zoneOfControl on it would stop a unit that is subject to it.
    for (const char place : {'A', 'b', 'D'}) field.terrain("Sea", field.hex(place).PosX, 0);
    PlayerSettings::Instance().IsQuickMovement = Rules::now().zoneOfControl = true;
    field.put("Soviet Union", Kinds::Ship(), 'E');
    ASSERT_TRUE(field.order('D'));
    EXPECT_EQ(field.place(), 'D') << "as it was marked";
}

TEST(Walk, OrdersWaitUntilItIsOver) {
    Unit kind = Kinds::Plane();
    kind.IsDropable = kind.IsEngineers = kind.IsSubmarine = true;  // all at once
    WalkField field({"AbcD"}, kind);
    for (const auto& tile : field.map().TilesTable) tile->Bridge = true;
    // A given answer is a refusal, so each negation counts one action that is open. The sum must
    // be 0 or 3: drop, bridge and dive have to open and close together, and a value between them
    // would mean that one of the three forgot to ask whether the unit is moving.
    const auto areOpen = [&] {
        const int open = !AskDrop(field.unitGO).isGiven() + !AskBridge(field.unitGO).isGiven() +
                         !AskDive(field.unitGO).isGiven();
        EXPECT_TRUE(open == 0 || open == 3);
        return open == 3;
    };
    EXPECT_TRUE(areOpen());
    ASSERT_TRUE(field.order('D'));
    EXPECT_FALSE(areOpen());
    // Asked once more in the middle, because arriving on a hex between start and goal is not the
    // end of the walk and must not open the actions for a moment.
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
    // The player is switched while the unit is on its way. That clears the selection at once, and
    // the end of the walk, which otherwise selects the unit, must leave it cleared.
    SwitchPlayerControl(finland);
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
    // The troops are put aboard by setting the fields, without EmbarkDisembarkBoat, so the values
    // that go with the change have to be filled in by hand as well.
    troops.TampMaxMP = troops.TampMP = 4;
    troops.TampMaxAutonomy = troops.TampAutonomy = 40;
    WalkField field({"AHb.."}, troops);
    field.terrain("Sea", 0, 0);
    field.nation("Finland").town("Hanko", 1, 0).terrain("Harbour", 1, 0);
    SelectUnit(field.unitGO, false);
    ASSERT_TRUE(field.order('H'));
    Host::RunUntil([&] { return field.place() == 'H'; });
    // The unit is over the harbour but its walk hasn't ended. A second order accepted now would
    // start another routine for the same unit, with both moving it; the refusal leaves it to
    // arrive in H as ordered.
    EXPECT_FALSE(MoveUnitToTile(field.unitGO, field.at('b')));
    field.finish();
    EXPECT_TRUE(field.isInSlotOf('H'));
}

TEST(Walk, NobodyChangesPlacesWithAWalker) {
    WalkField field({".F..", "AbcD"});
    Unit& other = field.put("Finland", Kinds::Infantry(), 'F');
    EXPECT_TRUE(CanSwapUnits(*other.unitGO, &field.unitGO));
    ASSERT_TRUE(field.order('D'));
    ASSERT_TRUE(field.unitGO.isMoving);
    // The same question was answered with yes before the order. A walker has given up its slot, so
    // an exchange now would place the other unit by a position that is no longer held.
    EXPECT_FALSE(CanSwapUnits(*other.unitGO, &field.unitGO));
}

// The damage is taken for entering the winter hex: 100 health less the 3 of the rule leaves 97.
// Season is written directly and therefore followed by the refresh.
TEST(Walk, WinterWearsDownWhoIsNotUsedToIt) {
    WalkField field({"AB."});
    PlayerSettings::Instance().IsQuickMovement = true;
    Rules::now().winterDamage = 3;
    field.hex('B').Season = "Winter";
    field.hex('B').SetRuntimeOptimizations();
    EXPECT_TRUE(field.order('B'));
    EXPECT_EQ(field.unit.CurrHP, 97);
}

// The convoy stops in B, beside the ally's town at x 4, and pays its owner. At half health it
// brings half its price, rounded up: a price of 301 gives (301 + 1) / 2 = 151. The second round
// sets no price of its own, so the calculated one has to be used.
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
        // Works on the local convoy, only to learn the price expected below; the unit on the map
        // was put there before.
        convoy.CalculateAndSetUnitPrice();
        EXPECT_TRUE(field.order('B'));
        EXPECT_EQ(field.player("Sweden").MoneyAmount, (convoy.Cost + 1) / 2);
        // Guards the comparison above: with a price of 0 both sides would be 0 and it would hold
        // although nothing was delivered.
        EXPECT_GT(field.player("Sweden").MoneyAmount, 0);
        EXPECT_TRUE(field.unitGO.convoyArrived);
    }
}

// With 4 points and hexes at 2 the tank covers two hexes a turn. From A the second is c, held by a
// friend, so it halts in b; from b it passes c and reaches d; from d it reaches F. A second call
// in the same turn does nothing. G lies beyond water, which brings the second message and no move.
TEST(Waypoints, AUnitGoesOnEachTurnUntilItArrives) {
    WalkField field({"AbcdeF~G"}, Kinds::Tank());
    PlayerSettings::Instance().IsQuickMovement = true;
    // The way is planned with the tank's speed on open land, and each turn's part with the plain costs.
    for (const auto& tile : field.map().TilesTable) tile->MPCost = 2;
    field.send('F');
    field.put("Finland", Kinds::Gun(), 'c');
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'b') << "short of the friend";
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'b') << "once a turn";
    field.unit.NextTurn();
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'd') << "past the friend";
    field.unit.NextTurn();
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'F');
    EXPECT_TRUE(field.unit.Waypoints->empty());
    field.unit.NextTurn();
    field.send('G');
    MoveToWayPoint(field.unitGO);
    EXPECT_FALSE(field.unit.HasMoved);
    ASSERT_EQ(field.map().Notifications.size(), 2u);
    EXPECT_EQ(field.map().Notifications[0]->Type, NotificationTypes::UNIT_REACHED_DESTINATION);
    // The message carries the position of the hex on the drawn map, not its PosX and PosY in the
    // grid.
    EXPECT_EQ(field.map().Notifications[0]->PosX, float(field.at('F').position().x()));
    EXPECT_EQ(field.map().Notifications[1]->Type, NotificationTypes::UNIT_CANNOT_FIND_PATH);
}

TEST(Waypoints, TheHexWhereAUnitStandsIsReached) {
    WalkField field({"Abc"});
    PlayerSettings::Instance().IsQuickMovement = true;
    // The first waypoint is the hex under the unit. It has to be struck off without using up the
    // turn, so the same call goes on to c and strikes that off too. Only the last A is left, and
    // it isn't taken for reached although the unit has just come from there.
    field.send(field.unit, {'A', 'c', 'A'});
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'c');
    EXPECT_EQ(field.unit.Waypoints->size(), 1u) << "it comes back";
}

// A direct order may agree with the waypoints or contradict them, and that decides how many are
// kept. Going towards the first keeps both; entering or passing it strikes off that one; going no
// nearer drops the whole list. Distance is measured along the way the unit can go, which is why
// the hex c counts as progress towards h round the bay.
TEST(Waypoints, WhoeverIsLedAwayFromThemForgetsThem) {
    const auto fallsBack = [](WalkField& field) { field.unitGO.isRetreating = true; };
    const auto overruns = [](WalkField& field) { field.unitGO.overrunning = true; };
    const auto isComputers = [](WalkField& field) { field.player("Finland").IsComputer = true; };
    // Two letters in sent are the waypoints in order, place is where the unit is ordered, and left
    // is how many remain. With "dF" and an order to g the first is passed and one is left; with
    // "Fb" and an order to c the unit goes away from F and none would be, unless it is retreating.
    const struct {
        const char* what;
        std::string sent;
        char place;
        size_t left;
        // A plain function pointer, so only lambdas without captures fit here. The default does
        // nothing, which lets most rows leave the column out.
        void (*prepare)(WalkField&) = [](WalkField&) {};
    } cases[] = {
        {"towards the first", "Fb", 'd', 2},
        {"as far from it", "Fb", 'e', 0},
        {"away from it", "Fd", 'c', 0},
        {"onto it", "dF", 'd', 1},
        {"past it, towards the next", "dF", 'g', 1},
        {"away from where it stands", "AF", 'd', 1},
        {"round a bay", "hF", 'c', 2},
        {"round it on another way", "hF", 'b', 2},
        {"driven back", "Fb", 'c', 2, fallsBack},
        {"after a beaten enemy", "Fb", 'c', 0, overruns},
        {"by the computer", "Fb", 'd', 0, isComputers},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field({"b.cAdg.F",  //
                         "..~e~~~~",  //
                         ".~~~~~~~",  //
                         "....h~~~"},
                        Kinds::Tank());
        PlayerSettings::Instance().IsQuickMovement = true;
        field.send(field.unit, {one.sent[0], one.sent[1]});
        // Has to come before the order, since the flags for retreating, overrunning and the
        // computer decide during the move what happens to the waypoints.
        one.prepare(field);
        ASSERT_TRUE(field.order(one.place));
        EXPECT_EQ(field.unit.Waypoints->size(), one.left);
        // Taking back the move must bring back the list too, including waypoints struck off as
        // reached or dropped altogether; otherwise a mistaken order would cost the player his plan
        // even after the undo.
        UndoMove(field.unitGO);
        EXPECT_EQ(field.unit.Waypoints->size(), 2u) << "as before";
    }
}

TEST(Waypoints, WhoeverIsLedBeforeAnEnemyOnHisWayKeepsThem) {
    WalkField field({"~.Z~~",  //
                     "..~~A",  //
                     "...Pb"});
    field.put("Soviet Union", Kinds::Infantry(), 'P');
    field.send('Z');
    // The enemy at P bars the march to Z, and b is the hex before him. Being ordered there counts
    // as following the way, so the waypoint stays. It is checked right after the order, while the
    // unit is still walking.
    ASSERT_TRUE(field.order('b'));
    EXPECT_TRUE(field.unit.HasWaypoints());
}

TEST(Waypoints, WhoWouldFreezeToDeathOnHisWayRests) {
    WalkField field({"AbcZ"});
    PlayerSettings::Instance().IsQuickMovement = true;
    Rules::now().winterDamage = 1;
    for (const auto& tile : field.map().TilesTable) {
        tile->Season = "Winter";
        tile->SetRuntimeOptimizations();
    }
    field.send('Z');
    // Each winter hex costs 1 health. The first step to b leaves 1, and the next would leave 0, so
    // the unit stops although it still has a goal. The remaining turns of the loop show that it
    // doesn't set out again.
    field.unit.CurrHP = 2;
    for (int turn = 0; turn < 3; ++turn) {
        MoveToWayPoint(field.unitGO);
        field.unit.NextTurn();
    }
    EXPECT_EQ(field.place(), 'b');
    EXPECT_EQ(field.unit.CurrHP, 1);
    EXPECT_TRUE(field.unit.IsHeldUp) << "his player sees it";
}

// By the plain cost of 2 the tank's 4 points reach only G, and both F and G are taken, so the plan
// for the day would leave it standing. On open land it really pays 1 a hex, and three hexes bring
// it to b with 4 - 3 = 1 point left.
TEST(Waypoints, ATankDoesntStayBehindALineOfFriends) {
    WalkField field({"AFGb.Z"}, Kinds::Tank());
    PlayerSettings::Instance().IsQuickMovement = true;
    for (const auto& tile : field.map().TilesTable) tile->MPCost = 2;
    for (const char place : {'F', 'G'}) field.put("Finland", Kinds::Gun(), place);
    field.send('Z');
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'b');
    EXPECT_EQ(field.unit.CurrMP, 1);
}

// With 3 points a gun can enter one ordinary hex a turn. The wooded hill costs 4, more than it
// ever has. Passing the friend at F costs 1 and the hex behind him 3, again 4 in one turn. Waiting
// would help in none of these cases, so the unit has to go round, and it must not be caught on the
// cheap road that ends at r.
TEST(Waypoints, SlowTroopsGoRoundWhatWouldHoldThemForGood) {
    const struct {
        const char* what;
        Drawing ground;  // friends stay on the road at F and O; r is its end, the wooded hill H costs most
    } cases[] = {{"ground dearer than all their movement", {"^^^^", "AH.Z", "...."}},
                 {"a depot, and behind it ground too far for today", {"....", "AF.Z", "^r^^"}},
                 {"a way round that begins behind it", {".....", ".^^^.", ".AF.Z", "^^^^^"}},
                 {"who wants to come the other way", {".....", ".^^^.", "AO.Z."}}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field(one.ground, [] {
            Unit gun = Kinds::Gun();
            gun.MaxMP = gun.CurrMP = 3;
            return gun;
        }());
        PlayerSettings::Instance().IsQuickMovement = true;
        for (const auto& tile : field.map().TilesTable) {
            const char letter = field.letterAt(*tile);
            const bool isHeld = letter == 'F' || letter == 'O';
            tile->MPCost = letter == 'H' ? 4 : isHeld || letter == 'r' ? 1 : 3;
            if (!isHeld) continue;
            Unit& holder = field.put("Finland", Asleep(), letter);
            // The friend at O is held up and has a waypoint of his own that leads back past A. He
            // therefore looks like somebody who will come along, yet he sleeps and stays, and the
            // unit must not wait for him.
            holder.IsHeldUp = letter == 'O';
            if (holder.IsHeldUp) field.send(holder, {'A'});
        }
        field.send('Z');
        for (int turn = 0; turn < 12 && field.unit.HasWaypoints(); ++turn) {
            MoveToWayPoint(field.unitGO);
            field.unit.NextTurn();
        }
        EXPECT_EQ(field.place(), 'Z');
    }
}

// Two friends stand on the short way and the gun moves one hex a turn. If they haven't moved, they
// count as staying, and it takes the long way over the top, for which 14 turns suffice. If they
// have, they are on the march and it waits in A. Only the gun gets new turns in the loop, so the
// friends' counter stays as set.
TEST(Waypoints, WhoIsOnlyInTheWayForNowSendsNobodyFarRound) {
    for (const bool hasMoved : {false, true}) {
        SCOPED_TRACE(hasMoved);
        WalkField field({"....", ".^^.", ".^^.", ".^^.", "AFFZ"}, [] {
            Unit gun = Kinds::Gun();
            gun.MaxMP = gun.CurrMP = 1;
            return gun;
        }());
        PlayerSettings::Instance().IsQuickMovement = true;
        for (const auto& tile : field.map().TilesTable) {
            if (field.letterAt(*tile) == 'F')
                field.put("Finland", Kinds::Infantry(), tile->PosX, tile->PosY).NumberOfTimesTheUnitMoved =
                    hasMoved;
        }
        field.send('Z');
        for (int turn = 0; turn < 14; ++turn) {
            MoveToWayPoint(field.unitGO);
            field.unit.NextTurn();
        }
        EXPECT_EQ(field.place(), hasMoved ? 'A' : 'Z');
    }
}

TEST(Waypoints, ForeignersAreGoneRoundButEnemiesHaltWhoeverComesForTheirTown) {
    for (const auto& [owner, isEnemys] :
         {std::pair{"Sweden", false}, std::pair{"Soviet Union", false}, std::pair{"Soviet Union", true}}) {
        SCOPED_TRACE(owner);
        SCOPED_TRACE(isEnemys);
        WalkField field({"....", ".^^.", ".^^.", ".^^.", "AEcZ"}, [] {
            Unit gun = Kinds::Gun();
            gun.MaxMP = gun.CurrMP = 1;
            return gun;
        }());
        PlayerSettings::Instance().IsQuickMovement = true;
        field.put(owner, Kinds::Infantry(), 'E');
        // The owner of the goal makes the difference. Whoever comes for an enemy's town halts
        // before the enemy on the way; for any other goal the same enemy, like a foreigner, is an
        // obstacle to be walked round.
        if (isEnemys) field.hex('Z').terrainOwner = &field.player("Soviet Union");
        field.send('Z');
        for (int turn = 0; turn < 14; ++turn) {
            MoveToWayPoint(field.unitGO);
            field.unit.NextTurn();
            // Hidden again after each turn, so the next one has to rely on what the unit
            // remembers. If it forgot, the short way would look open and it would turn back from
            // the way round.
            field.hide('E');
        }
        EXPECT_EQ(field.place(), isEnemys ? 'A' : 'Z') << "out of sight isn't out of mind";
    }
}

TEST(Waypoints, AFarEnemyWhoIsSeenNowAndThenTurnsNobodyToAndFro) {
    WalkField field({"..........", ".^^^^^^^^.", "A.......EZ"});
    PlayerSettings::Instance().IsQuickMovement = true;
    field.put("Soviet Union", Kinds::Infantry(), 'E');
    field.unit.MaxMP = field.unit.CurrMP = 1;
    field.send('Z');
    for (int turn = 0; turn < 14; ++turn) {
        // The enemy is seen in even turns only. A unit that planned by sight alone would take the
        // long way in one turn and the short one in the next, and at one hex a turn it would be no
        // nearer after 14.
        field.hex('E').SetVisible(turn % 2 == 0);
        MoveToWayPoint(field.unitGO);
        field.unit.NextTurn();
    }
    EXPECT_EQ(field.place(), 'Z');
    field.unit.NextTurn();
    EXPECT_FALSE(field.unit.EnemiesSeen) << "who has arrived forgets them";
}

// The first move runs into a hidden unit, and finish() waits until that is over. After the new
// turn the other is hidden once more, so the reason given can come only from memory. It also keeps
// apart whom the unit met: an enemy gives "halt.enemy", a foreigner merely an obstructed path.
TEST(Waypoints, WhomHeHasMetUnseenAUnitRemembers) {
    for (const auto& [owner, halt] :
         {std::pair{"Soviet Union", "halt.enemy"}, std::pair{"Sweden", "info-obstructed path"}}) {
        SCOPED_TRACE(owner);
        WalkField field({"AE.Z"});
        PlayerSettings::Instance().IsQuickMovement = true;
        field.put(owner, Kinds::Infantry(), 'E');
        field.send('Z');
        field.hide('E');
        MoveToWayPoint(field.unitGO);
        field.finish();
        field.unit.NextTurn();
        field.hide('E');
        EXPECT_EQ(DescribeHalt(field.unitGO), Translate(halt));
    }
}

TEST(Waypoints, WhoCantFollowHisColumnMarchesBesideIt) {
    WalkField field({"Z.", "..", "..", "..", "F.", "F.", "A."});
    PlayerSettings::Instance().IsQuickMovement = true;
    for (const auto& tile : field.map().TilesTable) {
        if (field.letterAt(*tile) == 'F')
            field.put("Finland", Kinds::Infantry(), tile->PosX, tile->PosY).NumberOfTimesTheUnitMoved = 1;
    }
    // Two points reach only the second F, and both hexes ahead are taken by friends who have
    // already marched today. Instead of standing still in A the unit steps into the free column
    // beside them; the dot stands for any unmarked hex there.
    field.unit.MaxMP = field.unit.CurrMP = 2;
    field.send('Z');
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), '.');
}

TEST(Waypoints, WhoHasGoneOrMadePeaceBarsNoWay) {
    for (const bool isFriend : {false, true}) {
        SCOPED_TRACE(isFriend);
        WalkField field({"....", ".^^.", "AEcZ"});
        PlayerSettings::Instance().IsQuickMovement = true;
        field.alliance("Finland", "Sweden");
        if (isFriend) field.put("Sweden", Kinds::Infantry(), 'E');
        const Tile& met = field.hex('E');
        field.hide('E');
        field.unit.MaxMP = field.unit.CurrMP = 2;
        // The memory is written by hand and is out of date: E is either empty or held by an ally.
        // It must be checked against what is there now, or a unit would avoid the hex for ever.
        // Two points then lead straight through E to c.
        field.unit.EnemiesSeen =
            std::make_shared<std::vector<Coordinates>>(1, Coordinates{int16_t(met.PosX), int16_t(met.PosY)});
        field.send('Z');
        MoveToWayPoint(field.unitGO);
        EXPECT_EQ(field.place(), 'c');
    }
}

// A row of enemies borders the direct way, seen only every other turn. Whether they hold the unit
// up depends on the ground under them and on whether they are scouts. Whichever way is right, the
// choice must be the same from afar and with the enemies out of sight; a plan that changed each
// turn would not reach Z in the 15 turns at 2 hexes each.
TEST(Waypoints, WhomAnEnemyBesideTheWayHoldsUpKnowsItAlsoFromAfar) {
    const struct {
        const char* what;
        bool isScout;  // who controls nothing
        const char* ground;
    } cases[] = {{"on plain land", false, "Plain"},
                 {"on mountains that are closed to the unit", false, "Mountain"},
                 {"who holds nobody up", true, "Plain"}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field(
            {"....................", ".^^^^^^^^^^^^^^^^^^.", "..A................Z", "^^^EEEEEEEEEEEEEEEEE"});
        PlayerSettings::Instance().IsQuickMovement = Rules::now().zoneOfControl = true;
        std::vector<Tile*> enemies;
        for (const auto& tile : field.map().TilesTable) {
            if (field.letterAt(*tile) != 'E') continue;
            field.terrain(one.ground, tile->PosX, tile->PosY);
            field.put("Soviet Union", Kinds::Infantry(), tile->PosX, tile->PosY).IsRecon = one.isScout;
            enemies.push_back(tile.get());
        }
        field.unit.MaxMP = field.unit.CurrMP = 2;
        field.send('Z');
        for (int turn = 0; turn < 15; ++turn) {
            // Switches the whole row at once, so the plan is tested with all of them in view and
            // with none, in turn.
            for (Tile* tile : enemies) tile->SetVisible(turn % 2 == 0);
            MoveToWayPoint(field.unitGO);
            field.unit.NextTurn();
        }
        EXPECT_EQ(field.place(), 'Z') << "it doesn't walk to and fro";
    }
}

// The open hexes at the top end nearer to T in a straight line than c does, but lead nowhere. The
// unit has to halt at c, on the real way and before the enemy at E. The result must not depend on
// whether friends or enemies hold the town.
TEST(Waypoints, AnArmyHaltsBeforeTheEnemyAndNotWhereItIsNearerAsTheCrowFlies) {
    for (const char* const friends : {"Finland", "Soviet Union"}) {
        WalkField field({".......^^^^^^^^^^", ".^^^^^^^^^^^^^^^", "A..cE..........T"});
        PlayerSettings::Instance().IsQuickMovement = true;
        field.put("Soviet Union", Kinds::Infantry(), 'E');
        field.put(friends, Asleep(), 'T');
        field.send('T');
        for (int turn = 0; turn < 8; ++turn) {
            MoveToWayPoint(field.unitGO);
            field.unit.NextTurn();
        }
        EXPECT_EQ(field.place(), 'c') << friends;
    }
}

TEST(Waypoints, NobodyLeavesHisTrenchesForAWayThatAnEnemyControls) {
    WalkField field({"^E^^^", "AFbcZ"});
    PlayerSettings::Instance().IsQuickMovement = Rules::now().zoneOfControl = true;
    field.put("Finland", Kinds::Infantry(), 'F');
    field.put("Soviet Union", Kinds::Infantry(), 'E');
    // Any move would set this to 0. Past the friend lies b, which the enemy above controls, so no
    // progress is possible, and staying in A must leave the trenches at 3.
    field.unit.EntrenchmentLevel = 3;
    field.send('Z');
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'A');
    EXPECT_EQ(field.unit.EntrenchmentLevel, 3) << "it can't pass beside the enemy";
}

TEST(Waypoints, WhoMeetsOnANarrowWayChangesPlaces) {
    for (const bool isBeforeFullTown : {false, true}) {
        SCOPED_TRACE(isBeforeFullTown);
        WalkField field({"aAF.f"}, [] {
            Unit gun = Kinds::Gun();
            gun.MaxMP = gun.CurrMP = 1;
            return gun;
        }());
        PlayerSettings::Instance().IsQuickMovement = true;
        Unit& other = field.put("Finland", Kinds::Gun(), 'F');
        other.MaxMP = other.CurrMP = 1;
        field.send('f');
        field.send(other, {'a'});
        // In the second round the unit's own goal is full, so it might prefer to rest where it is.
        // The other has been held up already, and that has to be enough for the exchange, or the
        // two would block the narrow way for good.
        if (isBeforeFullTown) {
            field.put("Finland", Asleep(), 'f');
            other.IsHeldUp = true;  // he has waited for the unit, which would rest there
        }
        // Only the other unit is told to move. It goes into A and carries the first one to F by
        // the exchange, which brings both nearer to their goals in a single step.
        MoveToWayPoint(*other.unitGO);
        EXPECT_EQ(field.place(), 'F');
        EXPECT_EQ(field.letterAt(*other.unitGO->tileGO->tile), 'A');
    }
}

TEST(Waypoints, WhoSleepsInAPassChangesNoPlaces) {
    WalkField field({"aAF.f"});
    PlayerSettings::Instance().IsQuickMovement = true;
    Unit& marcher = field.put("Finland", Kinds::Infantry(), 'F');
    field.send('f');
    field.send(marcher, {'a'});
    // The drawing is the one in which two units changed places before. Sleep alone has to prevent
    // it here: the unit keeps A in spite of its waypoint, and the marcher has to wait.
    field.unit.AsleepState = AsleepStates::SLEEP;
    marcher.MaxMP = marcher.CurrMP = 1;
    MoveToWayPoint(*marcher.unitGO);
    EXPECT_EQ(field.place(), 'A');
}

TEST(Waypoints, WhoGathersBeforeAFullTownChangesNoPlaces) {
    WalkField field({"T^^AF.", "G^^^^G", "GGGGGG"});
    PlayerSettings::Instance().IsQuickMovement = true;
    for (const auto& tile : field.map().TilesTable) {
        const char letter = field.letterAt(*tile);
        if (letter == 'T' || letter == 'G') field.put("Finland", Asleep(), tile->PosX, tile->PosY);
    }
    field.send('T');
    Unit& other = field.put("Finland", Kinds::Infantry(), 'F');
    field.send(other, {'T'});
    // The order matters: first the unit in A, which finds no room nearer to the full town, then
    // the one behind it, which would like to pass. Both want the same town, so an exchange would
    // bring nothing to the two together.
    for (const Unit* unit : {&field.unit, &other}) MoveToWayPoint(*unit->unitGO);
    EXPECT_EQ(field.place(), 'A') << "the other would give the place back, turn after turn";
}

// Troops aboard are sent to a port that is taken. They land on a free hex beside it from which the
// town can be reached, along the coast or on the other side if need be. They stay aboard if such a
// hex is missing, closed, cut off by sea or next to an enemy who isn't the holder of the goal.
TEST(Waypoints, TroopsAtSeaGoAshoreBesideAGarrisonedPort) {
    const struct {
        const char* what;
        Drawing ground;  // friends stay in the port T and at F, the enemy at E
        char place;
        const char* holder = "Finland";
    } cases[] = {{"beside the ship", {"~AT", "~~b"}, 'b'},
                 {"on its other side", {"~~~", "ATb"}, 'b'},
                 {"not before the enemy", {"~AT.", "~~.E"}, 'A'},
                 {"nor on a mountain", {"~AT", "~~^"}, 'A'},
                 {"further along the coast", {"~TF", "~Fb", "~A~"}, 'b'},
                 {"but not beyond the sea", {"~TF", "~A~", "~.~"}, 'A'},
                 {"nor where all is full", {"~AT", "~~F"}, 'A'},
                 {"before an enemy in the port", {"~AT", "~~b"}, 'b', "Soviet Union"},
                 {"on his other side", {"~~~", "ATb"}, 'b', "Soviet Union"},
                 {"but not where he has the whole island", {"~AT", "~~~"}, 'A', "Soviet Union"},
                 {"nor where friends fill it", {"~AT", "~~F"}, 'A', "Soviet Union"},
                 {"beside a line of his troops", {"~AEEEET", "~~EEEEE", "~~b^^^^"}, 'b', "Soviet Union"}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field(one.ground);
        PlayerSettings::Instance().IsQuickMovement = true;
        const Tile& sea = field.hex('A');
        field.terrain("Sea", sea.PosX, sea.PosY);
        // Turns the unit into troops on a ship. It follows the change of A into sea, so that the
        // hex and the state of the unit agree.
        field.unit.EmbarkDisembarkBoat();
        for (const auto& tile : field.map().TilesTable) {
            const char letter = field.letterAt(*tile);
            if (letter == 'T') field.put(one.holder, Kinds::Gun(), letter);
            if (letter == 'F') field.put("Finland", Kinds::Gun(), tile->PosX, tile->PosY);
            if (letter == 'E') field.put("Soviet Union", Kinds::Gun(), tile->PosX, tile->PosY);
        }
        field.send('T');
        EXPECT_FALSE(IsAtTakenWaypoint(field.unitGO)) << "at sea nobody has arrived";
        MoveToWayPoint(field.unitGO);
        EXPECT_EQ(field.place(), one.place);
        // In this table A stands for staying at sea and every other letter for a landing, so the
        // place also tells whether the unit must still be aboard.
        EXPECT_EQ(field.unit.IsOnBoat, one.place == 'A');
    }
}

// The land is four hexes wide at the top, and T lies on its far side. The sea leads there only
// round the southern end, seven rows down, so landing after the first move is the shorter way even
// though the ship could go all the way.
TEST(Waypoints, TroopsAtSeaCrossANarrowLandOnFoot) {
    WalkField field({"A~...T~", "~~....~", "~~....~", "~~....~", "~~....~", "~~....~", "~~~~~~~"});
    PlayerSettings::Instance().IsQuickMovement = true;
    const Tile& sea = field.hex('A');
    field.terrain("Sea", sea.PosX, sea.PosY);
    field.unit.EmbarkDisembarkBoat();
    field.send('T');
    MoveToWayPoint(field.unitGO);
    EXPECT_FALSE(field.unit.IsOnBoat) << "by sea it is far round";
}

// The goal lies inland, so a landing place has to be found from which the unit can walk on. The
// coast may be an enemy's, frozen, full of friends or behind a closed strait. It marches until it
// arrives or 20 days are over, and in the end both its place and the reason for its halt have to
// fit.
TEST(Waypoints, TroopsAtSeaLandForATownFarBehindTheCoast) {
    const struct {
        const char* what;
        Drawing ground;  // an enemy at E, his land e; friends stay at F; ice *, a neutral strait n
        char place;      // at last
        const char* owner = "Finland";
    } cases[] = {{"their own", {"A~~.........T"}, 'T'},
                 {"the enemy's, with a garrison", {"A~~........cT"}, 'c', "Soviet Union"},
                 {"beyond the enemy's coast, but also their own",
                  {"~~~ee.......T", "A~~^^^^^^^^^.", "~~~.........."},
                  'T'},
                 {"round an enemy's ship", {"~~E~~........T", "~~~^^^^^^^^^^^", "A~~~~~~~~~~~~~"}, 'T'},
                 {"beside friends on the beach", {"~~F........T", "A~.........."}, 'T'},
                 {"behind a frozen bay", {"A~.**T"}, 'T'},
                 {"a port behind a closed strait", {"A~~nn~~~~~T", "~~........c"}, 'c', "Soviet Union"},
                 {"on an island that no ship reaches", {"A~.^^.T"}, 'A'}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field(one.ground);
        PlayerSettings::Instance().IsQuickMovement = true;
        const Tile& sea = field.hex('A');
        field.terrain("Sea", sea.PosX, sea.PosY);
        field.unit.EmbarkDisembarkBoat();
        field.nation("Soviet Union");
        for (const auto& tile : field.map().TilesTable) {
            const char letter = field.letterAt(*tile);
            if (letter == 'e') tile->terrainOwner = &field.player("Soviet Union");
            if (letter == 'F') field.put("Finland", Asleep(), 'F');
            if (letter == '*' || letter == 'n') field.terrain("Sea", tile->PosX, tile->PosY);
            if (letter == 'n') tile->terrainOwner = &field.nation("Sweden").player("Sweden");
            // Written for every hex, so only the stars are frozen. Ice counts as closed to the
            // ship but can be walked on, which lets the unit leave its ship before the bay and
            // still arrive.
            tile->isFrozen = letter == '*';
            if (letter == 'E') {
                field.terrain("Sea", tile->PosX, tile->PosY);
                field.put("Soviet Union", Kinds::Ship(), 'E');
            }
        }
        field.hex('T').terrainOwner = &field.player(one.owner);
        // The letter c as the end means that T is garrisoned: the unit then stops on the last hex
        // before the enemy.
        if (one.place == 'c') field.put("Soviet Union", Kinds::Infantry(), 'T');
        field.send('T');
        for (int day = 0; day < 20 && field.unit.HasWaypoints(); ++day) {
            MoveToWayPoint(field.unitGO);
            field.unit.NextTurn();
        }
        EXPECT_EQ(field.place(), one.place);
        EXPECT_EQ(
            DescribeHalt(field.unitGO),
            one.place == 'T' ? "" : Translate(one.place == 'c' ? "halt.enemy" : "info-obstructed path"));
    }
}

TEST(Waypoints, TroopsAtSeaGoRoundAnEnemyInAStraitIfThatIsntFar) {
    for (const size_t rows : {4, 40}) {
        SCOPED_TRACE(rows);
        // The inner rows are land between two strips of sea. The first row becomes the strait with
        // the enemy's ship, and the last becomes open sea, so the number of rows is the length of
        // the way round: short with 4, very long with 40.
        Drawing ground(rows, "~^^^^^~");
        ground.front() = "A~cE~~T";
        ground.back() = "~~~~~~~";
        WalkField field(ground);
        PlayerSettings::Instance().IsQuickMovement = true;
        for (const char sea : {'A', 'c', 'E'}) field.terrain("Sea", field.hex(sea).PosX, field.hex(sea).PosY);
        field.unit.EmbarkDisembarkBoat();
        Unit& ship = field.put("Soviet Union", Kinds::Ship(), 'E');
        field.send('T');
        // Can be called twice and goes on from wherever the unit is. Waypoints are asked for each
        // day because the unit may arrive before the ten days are over and has nothing to follow
        // then.
        const auto sail = [&field] {
            for (int day = 0; day < 10; ++day) {
                if (field.unit.HasWaypoints()) MoveToWayPoint(field.unitGO);
                field.unit.NextTurn();
            }
            return field.place();
        };
        EXPECT_EQ(sail(), rows == 4 ? 'T' : 'c');
        // With the enemy's ship gone the strait is open. The unit that waited in c must not have
        // given up its goal, and so reaches T in the second stretch.
        LeaveHex(*ship.unitGO);
        EXPECT_EQ(sail(), 'T');
    }
}

// The town b is on land, and its harbour h lies before it. Pointing at b with the waypoint keys
// held, ordering a direct move to b and having an older waypoint at b itself must all come to the
// same harbour. Troops aboard are the exception, since they can enter the town.
TEST(Waypoints, AShipThatIsSentToAPortTownGoesIntoItsHarbour) {
    WalkField field({"A~~hb"}, Kinds::Ship());
    field.hex('h').enumType = TileTypes::HARBOUR;
    field.hex('b').enumType = TileTypes::CITY;
    field.hex('b').terrainOwner = &field.player("Finland");
    SelectUnit(field.unitGO, false);
    PlayerSettings& keys = PlayerSettings::Instance();
    keys.Waypoints = KeyCode::LeftControl;
    keys.MoveUnit = KeyCode::Mouse0;
    for (const KeyCode key : {KeyCode::LeftControl, KeyCode::Mouse0}) Input::Press(key);
    // A frame has to pass after the keys are pressed, so that they are taken as held when the hex
    // is pointed at.
    Host::Frame(0.02);
    PointAtHex(field.at('b'));
    EXPECT_EQ(FindFirstWaypoint(field.unit), &field.hex('h'));
    // Puts the town itself on the list, as the pointer no longer would. Pointing at b again must
    // recognise this as the same goal and remove it, not add the harbour to it.
    field.send('b');  // while an enemy held it
    PointAtHex(field.at('b'));
    EXPECT_FALSE(field.unit.HasWaypoints()) << "it no longer goes there";
    Input::ReleaseAll();
    FindPotentialTiles(field.unitGO);
    Obey({field.at('b'), nullptr});
    field.finish();
    EXPECT_EQ(field.place(), 'h');
    Unit aboard = Kinds::Infantry();
    aboard.EmbarkDisembarkBoat();
    EXPECT_EQ(&FindPlaceFor(aboard, field.at('b')), &field.at('b')) << "troops land in the town";
}

TEST(Waypoints, ShipsSailForNothingAtAnotherSea) {
    for (const bool isOpen : {true, false}) {
        SCOPED_TRACE(isOpen);
        WalkField field({"Tb~~~~S~", ".......~", "~~~~~~~A"}, Kinds::Ship());
        PlayerSettings::Instance().IsQuickMovement = true;
        for (const char place : {'A', 'b', 'S'})
            field.terrain("Sea", field.hex(place).PosX, field.hex(place).PosY);
        if (!isOpen) {
            // Neutral hexes all round S close the only passage between the ship and the upper sea.
            // It could still come closer to T as the crow flies, but never to its shore, so it has
            // to stay in A instead of sailing for nothing.
            for (Tile* tile : field.hex('S').neighbours)
                tile->terrainOwner = &field.nation("Sweden").player("Sweden");
        }
        field.put("Soviet Union", Kinds::Infantry(), 'T');
        field.send('T');
        for (int day = 0; day < 5; ++day) {
            MoveToWayPoint(field.unitGO);
            field.unit.NextTurn();
        }
        EXPECT_EQ(field.place(), isOpen ? 'b' : 'A');
    }
}

// Unlike troops, a mine doesn't keep others out of its hex: the unit ends in M, on foot as well as
// landing from a ship. Taking the mine for a garrison would leave the unit waiting before a goal
// that is in fact free.
TEST(Waypoints, AHiddenMineStopsOnlyWhoWalksIntoIt) {
    for (const bool isLanding : {false, true}) {
        SCOPED_TRACE(isLanding);
        WalkField field({"AM"});
        PlayerSettings::Instance().IsQuickMovement = true;
        Unit mine = Kinds::Infantry();
        mine.IsMine = true;
        field.put("Soviet Union", mine, 'M');
        if (isLanding) {
            field.terrain("Sea", field.hex('A').PosX, field.hex('A').PosY);
            field.unit.EmbarkDisembarkBoat();
        }
        field.send('M');
        MoveToWayPoint(field.unitGO);
        EXPECT_TRUE(field.isInSlotOf('M')) << "before it he would wait for friends who aren't there";
    }
}

// When the town is taken, a unit moves up to a free hex near it if it can get there and no enemy
// is close. Passing through friends is allowed, but only as far as one day's movement goes: behind
// four of them and the town there is no room it can reach, so it stays in A.
TEST(Waypoints, BesideAFullTownAUnitTakesWhatRoomThereIs) {
    const struct {
        const char* what;
        Drawing ground;  // friends stay in the town T and at F, the enemy at E; his empty land is e
        char place;
        Unit kind = Kinds::Infantry();
    } cases[] = {
        {"a friend on the only way through the mountains", {"^TFA", "^^^^"}, 'A'},
        {"room behind him", {"TFA", "b^^"}, 'b'},
        {"but so many before him that nobody gets past in a day", {"bTFFFFA"}, 'A'},
        {"but before the enemy", {"TFA", ".^^", "E^^"}, 'A'},
        {"on land just taken from him", {"TbA", "ee^"}, 'b'},
        {"a way round the mountains", {"T^A", "b.."}, 'b'},
        {"ships pass one another", {"bTFA."}, 'b', Kinds::Ship()},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field(one.ground, one.kind);
        PlayerSettings::Instance().IsQuickMovement = true;
        for (const auto& tile : field.map().TilesTable) {
            if (one.kind.Type == "Boat") field.terrain("Sea", tile->PosX, tile->PosY);
            const char letter = field.letterAt(*tile);
            if (letter == 'T' || letter == 'F') field.put("Finland", Kinds::Gun(), tile->PosX, tile->PosY);
            if (letter == 'E') field.put("Soviet Union", Kinds::Gun(), letter);
            if (letter == 'e') tile->terrainOwner = &field.player("Soviet Union");
        }
        field.send('T');
        // A unit counts as having arrived at a taken goal exactly where it can't improve its
        // place. In the rows that end in b it must not, or it would be left standing before moving
        // up.
        EXPECT_EQ(IsAtTakenWaypoint(field.unitGO), one.place == 'A');
        MoveToWayPoint(field.unitGO);
        EXPECT_EQ(field.place(), one.place);
    }
}

TEST(Waypoints, ADamagedShipAmongEnemiesComesHomeToAFullHarbour) {
    WalkField field({"A.....bT", "EEEEEE~~"}, Kinds::Ship());
    PlayerSettings::Instance().IsQuickMovement = true;
    for (const auto& tile : field.map().TilesTable) {
        const char letter = field.letterAt(*tile);
        // Turns letters and dots alike into water, so the drawing only shows who is where. The row
        // of enemies borders nearly the whole way, and the ship still has to reach b beside the
        // full harbour within three days.
        field.terrain(letter == 'T' ? "Harbour" : "Sea", tile->PosX, tile->PosY);
        if (letter == 'E') field.put("Soviet Union", Kinds::Ship(), tile->PosX, tile->PosY);
        if (letter == 'T') field.put("Finland", Asleep(), 'T');
    }
    field.send('T');
    EXPECT_FALSE(IsAtTakenWaypoint(field.unitGO)) << "it isn't there yet";
    for (int day = 0; day < 3; ++day) {
        MoveToWayPoint(field.unitGO);
        field.unit.NextTurn();
    }
    EXPECT_EQ(field.place(), 'b');
}

TEST(Waypoints, WhoIsKeptFarFromAFullTownHasNotReachedIt) {
    WalkField field({"TFFFFFFFA"});
    for (const auto& tile : field.map().TilesTable) {
        if (field.letterAt(*tile) != 'A') field.put("Finland", Kinds::Gun(), tile->PosX, tile->PosY);
    }
    field.send('T');
    // Nothing but friends lies between the unit and the town, so it can't come nearer and counts
    // as waiting at the taken goal, although it is eight hexes away.
    ASSERT_TRUE(IsAtTakenWaypoint(field.unitGO));
    // Giving up removes the waypoint, and the message must say that no way was found. Reporting
    // that the destination was reached would be wrong at this distance.
    GiveUpWaypoint(field.unit);
    EXPECT_FALSE(field.unit.HasWaypoints());
    ASSERT_EQ(field.map().Notifications.size(), 1u);
    EXPECT_EQ(field.map().Notifications[0]->Type, NotificationTypes::UNIT_CANNOT_FIND_PATH);
}

TEST(Waypoints, NobodyWaitsForRoomBehindATownThatHeCantPass) {
    Unit slow = Kinds::Gun();
    slow.MaxMP = slow.CurrMP = 3;
    // Nobody gets past the friends at F and in the town T in a day.
    WalkField field({"^^^A^", "^Fb^.", "^F^c.", "FT^^^", "^.^^^"}, slow);
    PlayerSettings::Instance().IsQuickMovement = true;
    field.hex('A').MPCost = 3;
    for (const auto& tile : field.map().TilesTable) {
        const char letter = field.letterAt(*tile);
        if (letter == 'T' || letter == 'F') field.put("Finland", Kinds::Gun(), tile->PosX, tile->PosY);
    }
    field.send('T');
    std::string places;
    for (int turn = 0; turn < 6; ++turn) {
        MoveToWayPoint(field.unitGO);
        field.unit.NextTurn();
        places += field.place();
    }
    // The first two turns are left open, since the way to the resting place may take them. From
    // the third on it has to be c each time; a unit that went to and fro between free hexes would
    // show other letters here. The whole string is printed on a failure.
    EXPECT_EQ(places.substr(2), "cccc") << places;
}

TEST(Waypoints, AnArmyGathersBeforeAGoalThatAnEnemyHolds) {
    for (const bool isBeyondIce : {false, true}) {
        SCOPED_TRACE(isBeyondIce);
        WalkField field({"AbcdE"});
        Tile& last = field.hex('d');
        if (isBeyondIce) field.terrain("Sea", last.PosX, last.PosY);
        last.isFrozen = isBeyondIce;
        PlayerSettings::Instance().IsQuickMovement = true;
        field.put("Soviet Union", Kinds::Infantry(), 'E');
        Unit& second = field.put("Finland", Kinds::Infantry(), 'b');
        // One turn of a march: the goal is given anew, the turn begins and the day is counted on
        // before the unit moves. The list is new with each call, so the single message checked
        // below can't depend on the old list being kept.
        const auto march = [&](Unit& unit) {
            field.send(unit, {'E'});
            unit.NextTurn();
            ++field.map().turnCount;
            MoveToWayPoint(*unit.unitGO);
            return field.letterAt(*unit.unitGO->tileGO->tile);
        };
        EXPECT_EQ(march(second), 'd');
        EXPECT_EQ(march(field.unit), 'c') << "behind the first";
        EXPECT_TRUE(field.map().Notifications.empty());
        // Three more turns bring no gain. Coming up to c was progress and stayed silent; only
        // standing there without getting on is reported, once, and the waypoint is kept so that
        // the unit goes on when the way opens.
        for (int turn = 0; turn < 3; ++turn) EXPECT_EQ(march(field.unit), 'c');
        ASSERT_EQ(field.map().Notifications.size(), 1u) << "who gains nothing says so once";
        EXPECT_EQ(field.map().Notifications[0]->Type, NotificationTypes::UNIT_CANNOT_FIND_PATH);
        EXPECT_EQ(field.unit.Waypoints->size(), 1u);
    }
}

TEST(Waypoints, ShipsThatRunDryTellSo) {
    for (const bool areTroops : {false, true}) {
        SCOPED_TRACE(areTroops);
        WalkField field({"A~~~Z"}, areTroops ? Kinds::Infantry() : Kinds::Ship());
        PlayerSettings::Instance().IsQuickMovement = true;
        field.terrain("Sea", 0, 0);
        if (areTroops) field.unit.EmbarkDisembarkBoat();
        if (!areTroops) field.terrain("Sea", field.hex('Z').PosX, 0);
        // Two points a turn mean that the voyage takes more than a day, so fuel has to be judged
        // for the whole way and not for today's part. Three units just suffice and two don't, for
        // a ship as for troops aboard.
        field.unit.CurrMP = field.unit.MaxMP = 2;
        field.unit.CurrAutonomy = 3;
        EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('Z')), "") << "it just suffices";
        field.unit.CurrAutonomy = 2;
        EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('Z')), Translate("info-too little fuel"));
        field.send('Z');
        MoveToWayPoint(field.unitGO);
        ASSERT_EQ(field.map().Notifications.size(), 1u);
        EXPECT_EQ(field.map().Notifications[0]->Type, NotificationTypes::UNIT_NO_SUPPLIES);
    }
}

TEST(Waypoints, WhoeverWaitsTellsWhatFor) {
    const struct {
        Drawing ground;  // friends stay at F, an enemy at E
        const char* reason;
        int health = 10;
        bool isEnemys = false;  // the target
    } cases[] = {{{"A..Z"}, ""},
                 {{"AE.Z"}, "halt.enemy"},
                 {{"AF.Z"}, "halt.friends"},
                 {{"A..Z"}, "halt.winter", 1},
                 {{"A^.Z"}, "info-obstructed path"},
                 {{"A^.Z"}, "info-obstructed path", 10, true},
                 {{"A~~Z"}, "info-troops at sea"}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.reason);
        WalkField field(one.ground);
        PlayerSettings::Instance().IsQuickMovement = true;
        Rules::now().winterDamage = 1;
        for (const auto& tile : field.map().TilesTable) {
            if (field.letterAt(*tile) == 'F') field.put("Finland", Asleep(), 'F');
            if (field.letterAt(*tile) == 'E') field.put("Soviet Union", Kinds::Infantry(), 'E');
            if (one.health == 1) tile->Season = "Winter";
            tile->SetRuntimeOptimizations();
        }
        if (one.isEnemys) field.hex('Z').terrainOwner = &field.player("Soviet Union");
        field.unit.MaxMP = field.unit.CurrMP = 1;
        field.unit.CurrHP = one.health;
        field.send('Z');
        field.unit.NextTurn();
        FindPotentialTiles(field.unitGO);
        // A copy, not a reference, so that a change made while the halt is being explained would
        // show up in the comparison after it.
        const auto reach = field.unitGO.listOfpotentialTiles;
        EXPECT_EQ(DescribeHalt(field.unitGO), Translate(one.reason));
        EXPECT_EQ(field.unitGO.listOfpotentialTiles, reach) << "a question changes nothing";
        // Once it is the enemy's turn, the same question gives no reason at all, even in the cases
        // that had one a moment ago.
        TakeTurn(field.player("Soviet Union"));
        EXPECT_EQ(DescribeHalt(field.unitGO), "") << "rules see what the enemy sees now";
    }
}

// The friend at F and the one in the town leave no free hex ahead, so "waiting for friends" has to
// be given as the reason even though nothing else is wrong with the way.
TEST(Waypoints, WhoComesNoNearerToAFullTownSaysSo) {
    WalkField field({"AFT"});
    for (const char place : {'F', 'T'}) field.put("Finland", Asleep(), place);
    field.send('T');
    EXPECT_EQ(DescribeHalt(field.unitGO), Translate("halt.friends"));
}

// Z lies five hexes away and has no airport, so the flight has to allow for the way home: 5 there
// and 5 back. With 9 the plane stays on its airport and says so once; with 10 it takes off.
TEST(Waypoints, APlaneThatWouldFallOnTheWayWaits) {
    WalkField field({"A....Z"}, Kinds::Plane());
    PlayerSettings::Instance().IsQuickMovement = Rules::now().realisticPlanes = true;
    field.nation("Finland").town("Utti", 0, 0);
    field.hex('A').enumType = TileTypes::AIRPORT;
    field.send('Z');
    field.unit.CurrAutonomy = 9;
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'A');
    EXPECT_EQ(field.map().Notifications.size(), 1u) << "its player reads it";
    EXPECT_EQ(DescribeHalt(field.unitGO), Translate("halt.fuel"));
    field.unit.CurrAutonomy = 10;  // there and back
    MoveToWayPoint(field.unitGO);
    EXPECT_NE(field.place(), 'A');
}

// Here the goal is an airport, so no fuel is needed for a return. Four units pay for four of the
// five hexes and the plane enters the last one dry, which is allowed because it can land there.
// The hexes cost 3 for ground troops; if planes paid that too, 6 points would end after two hexes.
TEST(Waypoints, APlaneComesHomeDry) {
    WalkField field({"A....Z"}, Kinds::Plane());
    PlayerSettings::Instance().IsQuickMovement = Rules::now().realisticPlanes = true;
    field.nation("Finland").town("Utti", field.hex('Z').PosX, 0);
    field.hex('Z').enumType = TileTypes::AIRPORT;
    field.send('Z');
    for (const auto& tile : field.map().TilesTable) tile->MPCost = 3;  // for those below
    field.unit.CurrMP = field.unit.MaxMP = 6;
    field.unit.CurrAutonomy = 4;  // bad weather has taken some
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'Z');
}

// Having used up the day is no reason to complain, so the first answer is empty. With only 1 unit
// of fuel left before a hex that costs 3, the lack would still be there tomorrow and has to be
// named.
TEST(Waypoints, WhoHasMovedEnoughTodayLacksNoFuel) {
    Unit scout = Kinds::Infantry();
    scout.IsRecon = true;
    WalkField field({"AbZ"}, scout);
    PlayerSettings::Instance().IsQuickMovement = true;
    for (const auto& tile : field.map().TilesTable) tile->MPCost = 3;
    field.order('b');
    field.send('Z');
    EXPECT_EQ(DescribeHalt(field.unitGO), "");
    field.unit.CurrAutonomy = 1;
    EXPECT_EQ(DescribeHalt(field.unitGO), Translate("refusal.no fuel"));
}

TEST(Waypoints, InLastingBadWeatherWhoHasNoWaySaysSoOnce) {
    WalkField field({"A^.Z"});
    PlayerSettings::Instance().IsQuickMovement = true;
    field.send('Z');
    for (int turn = 0; turn < 3; ++turn) {
        ++field.map().turnCount;
        // Stands for the weather, which takes a point before each move. The unit's state thus
        // differs from that at the start of its turn, and this must not make it repeat the message
        // that there is no way.
        --field.unit.CurrMP;
        MoveToWayPoint(field.unitGO);
        field.unit.NextTurn();
    }
    EXPECT_EQ(field.map().Notifications.size(), 1u);
}

TEST(Waypoints, WhoHasWaitedForFriendsStillSaysThatHeHasNoWay) {
    WalkField field({"AFbZ"});
    PlayerSettings::Instance().IsQuickMovement = true;
    field.put("Finland", Kinds::Infantry(), 'F').NumberOfTimesTheUnitMoved = 1;
    field.unit.MaxMP = field.unit.CurrMP = 1;
    field.send('Z');
    const Tile& pass = field.hex('b');
    // The expected number of messages after each turn. In the first the unit waits behind a friend
    // and says nothing. Then b turns into a mountain: the second turn must report the closed way
    // in spite of the earlier wait, and the third must not report it again.
    for (const size_t news : {0, 1, 1}) {
        ++field.map().turnCount;
        MoveToWayPoint(field.unitGO);
        EXPECT_EQ(field.map().Notifications.size(), news);
        field.unit.NextTurn();
        field.terrain("Mountain", pass.PosX, pass.PosY);
    }
}

// A unit moves up to an enemy's land only if the obstacle before it can give way, such as troops
// who may be beaten or a river that may be bridged. Before open sea or a mountain a place at the
// front would be worth nothing, so it stays in A and says so.
TEST(Waypoints, AnArmyGathersOnlyWhereItMayGoOn) {
    const struct {
        const char* what;
        Drawing ground;  // his land E, with his troops at F
        bool isWinter;
        char place;
        const char* goal = "Plain";  // with troops of his, or a ship; his mountain is empty
    } cases[] = {{"the sea", {"Abc~E"}, false, 'A'},
                 {"the sea in winter, and a line of troops", {"A~bFE"}, true, 'b'},
                 {"a line of troops", {"AbcFE"}, false, 'c'},
                 {"a river", {"Abc=E"}, false, 'c'},
                 {"nothing: his ship lies at the shore", {"AbcE"}, false, 'c', "Sea"},
                 {"the sea around his ship", {"Abc~E"}, false, 'A', "Sea"},
                 {"nobody, but it is a mountain", {"AbcE"}, false, 'A', "Mountain"}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field(one.ground);
        Tile& goal = field.hex('E');
        field.terrain(one.goal, goal.PosX, goal.PosY);
        for (const auto& tile : field.map().TilesTable) {
            // Runs after the goal has got its terrain, because it goes by enumType. Only sea can
            // freeze, and only in the rows marked as winter, where the ice lets the unit come to
            // b.
            tile->isFrozen = one.isWinter && tile->enumType == TileTypes::SEA;
            if (field.letterAt(*tile) == 'F') field.put("Soviet Union", Kinds::Infantry(), 'F');
        }
        PlayerSettings::Instance().IsQuickMovement = true;
        if (goal.enumType == TileTypes::MOUNTAIN) {
            // The mountain is his land without anybody on it, so nothing but the terrain is in the
            // way. Every other goal holds a unit: a ship if it is sea, otherwise infantry.
            goal.terrainOwner = &field.player("Soviet Union");
        } else {
            const bool isSea = goal.enumType == TileTypes::SEA;
            field.put("Soviet Union", isSea ? Kinds::Ship() : Kinds::Infantry(), 'E');
        }
        field.send('E');
        MoveToWayPoint(field.unitGO);
        EXPECT_EQ(field.place(), one.place);
        const auto& news = field.map().Notifications;
        ASSERT_EQ(news.size(), one.place == 'A' ? 1u : 0u) << "he says so";
        if (!news.empty()) {
            EXPECT_EQ(news[0]->Type, NotificationTypes::UNIT_CANNOT_FIND_PATH);
        }
    }
}

// The goal is just across the water, but by land it lies at the other end of the bay, 13 rows down
// and up again, with an enemy in the way. From the top the unit stays and reports; starting at the
// bottom it moves up to the enemy, even though that isn't the nearest point to E.
TEST(Waypoints, NobodyGathersAcrossABayThatIsFarToGoRound) {
    for (const bool isAtTheBay : {false, true}) {
        SCOPED_TRACE(isAtTheBay);
        Drawing ground(14, "..~.");
        ground.front() = isAtTheBay ? "Ab~E" : ".b~E";
        ground.back() = isAtTheBay ? "..F." : "AcF.";
        // Marks a second hex with c beside the enemy, so the check below accepts either of the
        // two.
        if (!isAtTheBay) ground[12] = ".c~.";
        WalkField field(ground);
        PlayerSettings::Instance().IsQuickMovement = true;
        field.put("Soviet Union", Kinds::Infantry(), 'F');
        Tile& goal = field.hex('E');
        goal.terrainOwner = &field.player("Soviet Union");
        field.send('E');
        MoveToWayPoint(field.unitGO);
        EXPECT_EQ(field.place(), isAtTheBay ? 'A' : 'c');
        EXPECT_EQ(field.map().Notifications.size(), isAtTheBay ? 1u : 0u) << "he says so";
    }
}

// Weighs the march round the water against a voyage. Round a short bay or along a coast, where the
// ship would have to go nearly as far, the unit walks. Round a deep bay, or where neutral land
// closes the way, it stays in its port and asks for a ship.
TEST(Waypoints, NobodyMarchesRoundASeaThatAShipCrossesInHalfTheTime) {
    const struct {
        const char* what;
        size_t rows;
        size_t width;  // of the sea
        bool isNeutral = false;
        bool asksForShip = true;
        bool hasSetOut = false;
    } cases[] = {{"a bay", 4, 2, false, false},
                 {"a sea", 14, 2},
                 {"on which it has set out", 14, 2, false, false, true},
                 {"along its coast", 4, 40, false, false},
                 {"behind which lies a neutral land", 4, 2, true}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        const std::string sea(one.width, '~');
        Drawing ground(one.rows, '.' + sea + '.');
        ground.front() = 'A' + sea + 'Z';
        // Closes the sea at the bottom with land and puts N into the middle of it. The two halves
        // add up to the full width only for even numbers; an odd one would make this row shorter
        // than the rest.
        ground.back() = '.' + std::string(one.width / 2, '.') + 'N' + std::string(one.width / 2, '.');
        WalkField field(ground);
        PlayerSettings::Instance().IsQuickMovement = true;
        const Tile& port = field.hex('A');
        field.nation("Finland").town("Turku", port.PosX, port.PosY);
        field.terrain("Harbour", port.PosX, port.PosY);
        field.nation("Sweden");
        if (one.isNeutral) field.hex('N').terrainOwner = &field.player("Sweden");
        // A list that exists but is empty: the unit has met nobody, yet it is already on its way.
        // It then keeps walking round the sea instead of asking for a ship halfway.
        if (one.hasSetOut) field.unit.EnemiesSeen = std::make_shared<std::vector<Coordinates>>();
        field.send('Z');
        MoveToWayPoint(field.unitGO);
        EXPECT_EQ(field.place() == 'A', one.asksForShip);
        EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('Z')),
                  one.asksForShip ? Translate("tutorial.task.loadShip") : "");
    }
}

// Friends asleep on b and c block the short way, and the way round costs a slow gun many turns.
// There is a harbour under it, but land leads to Z, so the reason is the friends. For a goal in
// the sea itself the answer is the ship.
TEST(Waypoints, NobodyNeedsAShipToGetPastFriends) {
    Unit slow = Kinds::Gun();
    slow.MaxMP = slow.CurrMP = 1;
    WalkField field({"~~~~", "AbcZ", ".^^.", ".^^.", ".^^.", "...."}, slow);
    const Tile& port = field.hex('A');
    field.nation("Finland").town("Turku", port.PosX, port.PosY);
    field.terrain("Harbour", port.PosX, port.PosY);
    for (const char place : {'b', 'c'}) field.put("Finland", Asleep(), place);
    EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('Z')), Translate("halt.friends"));
    // With six rows counted from the bottom, y 5 is the top row, so this is its last hex, which is
    // water.
    const Tile& sea = *field.map().FindTile(3, 5);
    EXPECT_EQ(DescribeClosedWay(field.unitGO, sea), Translate("tutorial.task.loadShip"));
}

// The unit stands in a harbour and r lies across the water, which would normally suggest boarding.
// But no troops can stand on a river, so the answer has to name the bridge instead.
TEST(Waypoints, NoShipTakesTroopsWhereNobodyCanStand) {
    WalkField field({"A~r", "..."});
    const Tile& port = field.hex('A');
    field.nation("Finland").town("Turku", port.PosX, port.PosY);
    field.terrain("Harbour", port.PosX, port.PosY);
    field.hex('r').enumType = TileTypes::RIVER;
    EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('r')), Translate("info-needs bridge"));
}

// The port P lies away from Z in a straight line, yet going there serves the voyage, so the
// waypoint must survive the order. The last row decides whether there is also a way by land; at 40
// rows it is so long that it makes no difference.
TEST(Waypoints, WhoeverGoesToAPortToSailKeepsThem) {
    for (const char* coast : {".~~~.", "....."}) {
        Drawing ground(40, ".~~~.");
        ground[0] = ".A~~Z";
        ground[1] = "P~~~.";
        ground.back() = coast;
        WalkField field(ground);
        const Tile& port = field.hex('P');
        field.nation("Finland").town("Turku", port.PosX, port.PosY);
        field.terrain("Harbour", port.PosX, port.PosY);
        field.send('Z');
        ASSERT_TRUE(field.order('P'));
        EXPECT_TRUE(field.unit.HasWaypoints()) << coast;
    }
}

TEST(Waypoints, WhoeverIsLedTowardsAPortToSailKeepsThem) {
    for (const char place : {'b', 'c'}) {
        WalkField field({"....Z....", "~~~~~~~~~", "~~~~~~~~~", "P..bAc..."});
        const Tile& port = field.hex('P');
        field.nation("Finland").town("Turku", port.PosX, port.PosY);
        field.terrain("Harbour", port.PosX, port.PosY);
        field.send('Z');
        ASSERT_TRUE(field.order(place));
        // From A the port is to the left. The step to b leads towards it and keeps the waypoint;
        // the step to c, no farther from Z than b is, leads away from the port and loses it.
        EXPECT_EQ(field.unit.HasWaypoints(), place == 'b');
    }
}

// Normally a unit beside a taken waypoint counts as having arrived. If the next one can only be
// reached by ship, a hex beside the harbour is of no use, and the unit must go on waiting for P
// itself. With land in the second row it can walk on, and the usual rule holds.
TEST(Waypoints, WhoeverSailsOnFromAPortNeedsThePlaceItself) {
    for (const bool isOverseas : {true, false}) {
        SCOPED_TRACE(isOverseas);
        WalkField field({"AP~~Z", isOverseas ? "..~~." : "....."});
        field.terrain("Harbour", field.hex('P').PosX, field.hex('P').PosY);
        field.put("Finland", Asleep(), 'P');
        field.send(field.unit, {'P', 'Z'});
        EXPECT_EQ(IsAtTakenWaypoint(field.unitGO), !isOverseas);
    }
}

// A step is given by its index and the number of steps. The only step of a walk is both first and
// last and gets 0.55, the first or last of three 0.75, one in the middle full speed. Without the
// setting the factor is 1 throughout.
TEST(StepAnimation, InertiaSlowsTheFirstAndTheLastStep) {
    Battlefield field(1, 1);
    EXPECT_EQ(GetMoveSpeedMultiplier({0, 3}), 1);
    PlayerSettings::Instance().IsMovementInertia = true;
    const struct {
        WalkStep step;
        float speed, half;
    } cases[] = {{{0, 1}, 0.55f, 0.5f}, {{0, 3}, 0.75f, 0.25f}, {{1, 3}, 1, 0.5f}, {{2, 3}, 0.75f, 0.75f}};
    for (const auto& [step, speed, half] : cases) {
        EXPECT_FLOAT_EQ(GetMoveSpeedMultiplier(step), speed);
        // Halfway through its time the first step has covered a quarter of the hex, as it is still
        // gathering speed, and the last one three quarters, as it is slowing down. At 1 each must
        // be exactly complete, or the unit would jump at the border between two steps.
        EXPECT_FLOAT_EQ(ApplyMovementEasing(0.5f, step), half);
        EXPECT_FLOAT_EQ(ApplyMovementEasing(1, step), 1);
    }
}

TEST(Walk, EndsWithItsScene) {
    WalkField field({"Abcd"});
    bool goesOn = false;
    // The routine waits for one frame and would then write to goesOn. Loading the scene before
    // that frame must end it; going on would let a walk touch a map that has already been
    // replaced.
    field.unitGO.StartRoutine([&]() -> Routine {
        co_await NextFrame();
        goesOn = true;
    });
    Scenes::Load(Scene::Game);
    Host::Frame(0.02);
    EXPECT_FALSE(goesOn) << "its game may be gone by now";
}

TEST(Overlays, CoverWhatIsInReachAndTurnRedWhereAPlaneWouldNotReturn) {
    WalkField field({"AbC..."}, Kinds::Plane());
    field.nation("Finland").town("Utti", 0, 0);
    field.hex('A').enumType = TileTypes::AIRPORT;
    field.hex('b').Season = "Winter";
    field.hex('b').SetRuntimeOptimizations();
    field.unit.CurrAutonomy = 4;  // two hexes there, two back
    Selection::now().selectedUnitGO = &field.unitGO;
    ShowPotentialPaths(field.unitGO);
    // A reference to the live list, not a copy, so the checks after UnselectUnit see it emptied.
    const std::vector<HexCover>& covers = Board::instance->overlays.covers;
    ASSERT_EQ(covers.size(), 4u);
    EXPECT_EQ(covers[0].look, "Winter move");
    EXPECT_EQ(covers[1].look, "Summer move");
    EXPECT_FALSE(covers[1].isOutOfFuel);
    // The third hex needs 3 units of fuel there and 3 back, more than the 4 on board, while the
    // second needs exactly 4 and isn't red. Four covers are shown in all, since the plane may
    // still fly as far as its fuel goes one way.
    EXPECT_TRUE(covers[2].isOutOfFuel);

    // Set by hand to stand for a walk. The covers go at once in any case, but the selection is let
    // go only when the unit no longer moves, which the second call shows.
    field.unitGO.isMoving = true;
    UnselectUnit();
    EXPECT_TRUE(covers.empty());
    EXPECT_EQ(Selection::now().selectedUnitGO, &field.unitGO) << "a moving unit stays selected";
    field.unitGO.isMoving = false;
    UnselectUnit();
    EXPECT_FALSE(Selection::now().selectedUnitGO);
}

TEST(Walk, NobodyIsSentToAFriendsPlaceWithoutAWord) {
    PortInstallations screen;
    // The tests that count floating texts answer this question with yes first, so that the words
    // meant for the player can appear on the map.
    screen.Install(MapCamera::IsWatched, [] { return true; });
    const char* const taken = "Another unit is in the way.";
    const char* const far = "Further than one turn: Left Ctrl + click";
    // The same click on a friend's hex has two answers. Within a turn's reach the friend is what
    // stands in the way; farther off the distance is named first, along with the key that sets
    // waypoints.
    const std::tuple<Drawing, Unit, const char*> places[] = {{{"A...b"}, Kinds::Infantry(), taken},
                                                             {{"A....b"}, Kinds::Infantry(), far},
                                                             {{"A....b"}, Kinds::Plane(), far},
                                                             {{"A~~b"}, Kinds::Ship(), taken}};
    for (const auto& [ground, kind, word] : places) {
        WalkField field(ground, kind);
        PlayerSettings::Instance().Waypoints = KeyCode::LeftControl;
        if (kind.Type == "Boat") field.terrain("Harbour", field.hex('b').PosX, 0);
        const Unit& holder = field.put("Finland", Kinds::Infantry(), 'b');
        SelectUnit(field.unitGO, false);
        Obey({field.at('b'), holder.unitGO, true, false});
        const auto& texts = Board::instance->floatingTexts.objects();
        ASSERT_EQ(texts.size(), 1u) << word;
        EXPECT_EQ(texts[0]->text, word);
    }
}

TEST(Walk, AClickOutOfReachTellsWhatLeadsThere) {
    PortInstallations screen;
    screen.Install(MapCamera::IsWatched, [] { return true; });
    const std::tuple<Drawing, const char*, QString> places[] = {
        {{"Ab"}, "Sweden", "Not at war: Sweden"},
        {{"A......b"}, "Finland", "Further than one turn: Left Ctrl + click"},
        {{"A^^b"}, "Finland", "Path is obstructed"},
        {{"A~~b"}, "Finland", "Troops go to sea from harbours"},
    };
    for (const auto& [ground, owner, word] : places) {
        WalkField field(ground);
        field.nation("Sweden");
        // Who owns the hex decides the first row: Swedish land can't be entered without a war, and
        // that is said before anything about the way. In the other rows the hex is Finnish, so
        // distance, mountains or water remain as the reason.
        field.hex('b').terrainOwner = &field.player(owner);
        field.put("Soviet Union", Kinds::Infantry(), 'b');
        field.hide('b');  // a silent click would betray who hides there
        PlayerSettings::Instance().Waypoints = KeyCode::LeftControl;
        SelectUnit(field.unitGO, false);
        // No unit is passed with the click, since the one in b can't be seen. The answer has to be
        // the one for an empty hex, and the unit stays in A.
        Obey({field.at('b'), nullptr});
        EXPECT_EQ(field.place(), 'A');
        const auto& texts = Board::instance->floatingTexts.objects();
        ASSERT_EQ(texts.size(), 1u) << word.toStdString();
        EXPECT_EQ(texts[0]->text, word);
    }
}

TEST(Walk, AClickOnARiverTellsOfBridges) {
    WalkField field({"Ab"});
    field.hex('b').enumType = TileTypes::RIVER;
    SelectUnit(field.unitGO, false);
    EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('b')), "Only a bridge leads over the river");
}

// The same water would send a unit on open land to look for a harbour. This one already stands in
// one, so it is told to board.
TEST(Walk, AClickBeyondTheSeaTellsWhoeverIsInPortToBoard) {
    WalkField field({"A~~b"});
    field.hex('A').enumType = TileTypes::HARBOUR;
    EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('b')), "Board a ship");
}

TEST(Walk, AClickOnAFriendsShipFarAwayTellsWhatLeadsThere) {
    WalkField field({"A......b"});
    PortInstallations screen;
    screen.Install(MapCamera::IsWatched, [] { return true; });
    field.alliance("Finland", "Sweden");
    PlayerSettings::Instance().Waypoints = KeyCode::LeftControl;
    const Unit& friendly = field.put("Sweden", Kinds::Infantry(), 'b');
    SelectUnit(field.unitGO, false);
    // The click carries the ally's unit, but he is neither the player's own nor an enemy. One text
    // about the way has to appear, where silence would leave the player guessing.
    Obey({field.at('b'), friendly.unitGO});
    EXPECT_EQ(Board::instance->floatingTexts.objects().size(), 1u) << "he isn't meant himself, but his place";
}

// The hex holds two units, the friend below and the enemy's plane above, and the pointer hits the
// plane. The request still has to reach the garrison: the two ground units change places and the
// plane is left out of it. Shift does so directly, a finger through a question.
TEST(Walk, AGarrisonUnderAnEnemysPlaneIsRelieved) {
    for (const bool byFinger : {false, true}) {
        WalkField field({"Ab"});
        const Unit& garrison = field.put("Finland", Kinds::Infantry(), 'b');
        UnitGO& plane = *field.put("Soviet Union", Kinds::Plane(), 'b').unitGO;
        SelectUnit(field.unitGO, false);
        if (byFinger) {
            // Puts down a finger far outside the map, so that touch counts as in use while nothing
            // is hit by it.
            Input::MoveTouch(1, {-1e6, -1e6});
            Host::Frame(0.02);
            PointAtUnit(plane);
            // Keeps the finger resting on the plane for 0.6 seconds before the second look at it,
            // which then opens the question. Without the pause it would be a short tap.
            Host::RunFor(0.6);
            PointAtUnit(plane);
            ASSERT_TRUE(ConfirmationWindowGO::active);
            ConfirmationWindowGO::active->yes_button.Click();
            Input::EndTouch(1);
        } else {
            Input::Press(KeyCode::LeftShift);
            Host::Frame(0.02);
            Obey({field.at('b'), &plane});
            Input::Release(KeyCode::LeftShift);
        }
        Host::RunFor(0.1);
        EXPECT_EQ(field.place(), 'b') << byFinger;
        EXPECT_EQ(garrison.unitGO->tileGO, &field.at('A')) << byFinger;
    }
}

// The unit had a waypoint beyond b. Taking over from somebody who was staying means staying in his
// stead, so it is dropped. If the other was awake and on his way to A, the two only passed each
// other, and the unit keeps its goal.
TEST(Waypoints, WhoeverRelievesAGarrisonStays) {
    const struct {
        const char* what;
        std::string sent;  // where the garrison was to go before
        AsleepStates state;
        size_t left;
    } cases[] = {{"a garrison", "", AsleepStates::NONE, 0},
                 {"one that sleeps on its way", "A", AsleepStates::SLEEP, 0},
                 {"one that only comes towards him", "A", AsleepStates::NONE, 1}};
    for (const bool isGarrisonSelected : {false, true}) {
        for (const auto& one : cases) {
            SCOPED_TRACE(one.what);
            SCOPED_TRACE(isGarrisonSelected);
            WalkField field({"Abc"});
            field.send('c');
            Unit& garrison = field.put("Finland", Kinds::Infantry(), 'b');
            garrison.AsleepState = one.state;
            if (!one.sent.empty()) field.send(garrison, {one.sent[0]});
            UnitGO *selected = &field.unitGO, *clicked = garrison.unitGO;
            // The player may have either of the two in hand when he asks for the exchange. The
            // roles in the click are swapped, but the rules must still judge the same unit, the
            // one that comes into b.
            if (isGarrisonSelected) std::swap(selected, clicked);
            SelectUnit(*selected, false);
            Input::Press(KeyCode::LeftShift);
            Host::Frame(0.02);
            Obey({*clicked->tileGO, clicked});
            Input::Release(KeyCode::LeftShift);
            EXPECT_EQ(field.place(), 'b');
            EXPECT_EQ(field.unit.Waypoints->size(), one.left) << "it would leave tomorrow";
        }
    }
}

TEST(Waypoints, AFriendWhoMakesRoomKeepsHis) {
    WalkField field({"cbA"});
    field.alliance("Finland", "Sweden");
    // The alliance is made after the constructor has begun the turn, so the relations of the
    // current players are brought up to date before the exchange is asked for.
    RefreshAlliancesAndWarsForCurrentPlayers();
    Unit& friends = field.put("Sweden", Kinds::Infantry(), 'b');
    field.send(friends, {'c'});
    SelectUnit(field.unitGO, false);
    ConfirmationSwap(*friends.unitGO);
    EXPECT_EQ(field.place(), 'b');
    // The ally moved only to let the other in, so his own plan still stands, even though he now
    // has a different hex to start from.
    EXPECT_TRUE(friends.HasWaypoints());
}

// In b an own unit and an enemy share the hex, one in the air and one on the ground, and each
// click hits the enemy. With nobody in hand it selects the own unit. With a unit that can attack
// him it is meant for the enemy, and the selection stays. Once that unit has attacked, it selects
// the own unit again.
TEST(Walk, AClickOnAnEnemyMeansWhoeverHeHidesAboveOrBelow) {
    const Unit plane = Kinds::Plane(), tank = Kinds::Tank();
    for (const auto& [enemyKind, ownKind] : {std::pair(plane, tank), std::pair(tank, plane)}) {
        SCOPED_TRACE(enemyKind.Type.text().toStdString());
        WalkField field({"A.b"}, enemyKind);  // each fights its own kind
        const Unit& own = field.put("Finland", ownKind, 'b');
        const Click click{field.at('b'), field.put("Soviet Union", enemyKind, 'b').unitGO};
        Obey(click);
        EXPECT_EQ(Selection::now().selectedUnitGO, own.unitGO);
        SelectUnit(field.unitGO, false);
        Obey(click);
        EXPECT_EQ(Selection::now().selectedUnitGO, &field.unitGO) << "it goes for the enemy";
        field.unit.HasAttacked = true;
        Obey(click);
        EXPECT_EQ(Selection::now().selectedUnitGO, own.unitGO);
    }
}
