/*
 * Tests how units change their carrier or their place: boarding, dropping, diving, swapping with a
 * neighbour and filling one up. The fixture puts Finland on turn on a map where A and B touch and
 * C lies apart. A tile keeps its ground unit and its air unit separately, in its data and in its
 * counters, so an order has to leave both in step.
 */
#include "battle/moves/transport.h"

#include "battle/moves/dive.h"
#include "battle/moves/swap.h"
#include "battle/selection.h"
#include "battle/supply/resupply_ally.h"
#include "battle/unit_orders.h"
#include "board/counters.h"
#include "core/players/turn.h"
#include "support/drawn_field.h"

#include <gtest/gtest.h>
#include <limits>

namespace {

class TransportTest : public testing::Test {
  protected:
    TransportTest() {
        field.war("Finland", "Soviet Union");
        field.alliance("Finland", "Sweden");
        Turn::now().currPlayer = &field.player("Finland");
    }
    bool canSwap(const Unit& a, const Unit& b) { return CanSwapUnits(*a.unitGO, b.unitGO); }

    DrawnField field{{".....", ".AB.C", "....."}};
};

}  // namespace

TEST_F(TransportTest, ParatroopersBoardAndDrop) {
    field.terrain("Airport", 1, 1);
    Unit kind = Kinds::Infantry();
    kind.IsParatrooper = true;
    Unit& unit = field.put("Finland", kind, 'A');
    TileGO& airport = field.at('A');
    // It boards a train first, so that boarding the plane can be seen to end that.
    EmbarkDisembarkTrain(*unit.unitGO);
    ASSERT_TRUE(unit.IsTrain);
    EmbarkDisembarkPlane(*unit.unitGO);
    EXPECT_TRUE(unit.IsDropable && !unit.IsTrain);
    // The unit changes layers: its counter is now in the air, and the ground is empty both in the
    // counters and in the tile's data.
    EXPECT_EQ(airport.airUnitGO, unit.unitGO);
    EXPECT_EQ(airport.groundUnitGO, nullptr);
    EXPECT_EQ(airport.tile->GroundUnit, nullptr);
    EmbarkDisembarkPlane(*unit.unitGO);
    EXPECT_EQ(unit.Type, "Infantry");
    EXPECT_EQ(airport.groundUnitGO, unit.unitGO);
    EXPECT_EQ(unit.MaxMP, 4);
    // Getting off at the airport is no drop and gives no experience, unlike the drop on plain land
    // below.
    EXPECT_EQ(unit.XP, 0);

    field.terrain("Plain", 1, 1);
    LoadParatrooper(*unit.unitGO);
    const Unit& other = field.put("Finland", Kinds::Infantry(), 'A');
    DropParatrooper(*unit.unitGO);  // refused: another unit stands below
    EXPECT_TRUE(unit.IsDropable);
    LeaveMap(*other.unitGO->unit);
    DropParatrooper(*unit.unitGO);
    EXPECT_TRUE(unit.HasMoved);
    EXPECT_GT(unit.XP, 0);
}

TEST_F(TransportTest, ABoardingThatIsOfferedTakesPlace) {
    field.terrain("Airport", 1, 1);
    Unit kind = Kinds::Infantry();
    kind.IsParatrooper = true;
    Unit& unit = field.put("Finland", kind, 'A');
    // A string_view compares the text; two const char pointers would compare addresses.
    const auto reason = [&] { return std::string_view(AskEmbarkDisembark(*unit.unitGO).reason); };
    Unit& plane = field.put("Sweden", Kinds::Plane(), 'A');
    EXPECT_EQ(reason(), "refusal.place taken") << "in the air";
    // The order is given despite the refusal and has to change nothing, so question and order
    // agree.
    EmbarkDisembark(*unit.unitGO);
    EXPECT_FALSE(unit.IsDropable);
    LeaveMap(plane);
    EXPECT_FALSE(AskEmbarkDisembark(*unit.unitGO).isGiven());
    EmbarkDisembark(*unit.unitGO);
    EXPECT_TRUE(unit.IsDropable);
    field.put("Finland", Kinds::Infantry(), 'A');
    EXPECT_EQ(reason(), "refusal.place taken") << "on the ground";
    EXPECT_TRUE(AskDrop(*unit.unitGO).isGiven());

    Unit& traveller = field.put("Finland", Kinds::Infantry(), 'B');
    EXPECT_FALSE(HasTransportAround(*traveller.unitGO));
    traveller.IsTrain = true;
    EXPECT_TRUE(HasTransportAround(*traveller.unitGO)) << "he reads why he can't get off";
    EXPECT_STREQ(AskEmbarkDisembark(*traveller.unitGO).reason, "refusal.no station");
}

TEST_F(TransportTest, SubmarinesDiveWhileTheyCan) {
    Unit kind = Kinds::Ship();
    kind.IsSubmarine = true;
    Unit& submarine = field.put("Finland", kind, 'A');
    // The rows try the limits: 15 HP is too little to dive and 16 is enough; after 3 turns below
    // it may not dive, after 2 it may. Coming up is bound by neither, as the rows with 10 HP and
    // with 3 turns show.
    struct {
        int HP;
        uint8_t turnsBelow;
        bool isSubmerged, changes;
    } const cases[] = {{15, 0, false, false},  {16, 0, false, true}, {10, 0, true, true},
                       {100, 3, false, false}, {100, 3, true, true}, {100, 2, false, true}};
    for (const auto& one : cases) {
        submarine.CurrHP = one.HP;
        submarine.NumberOfTurnsUnderWater = one.turnsBelow;
        submarine.IsSubmerged = one.isSubmerged;
        PortRecorder recorder;
        DiveUndiveSubmarine(*submarine.unitGO);
        EXPECT_EQ(submarine.IsSubmerged != one.isSubmerged, one.changes) << one.HP << " " << one.turnsBelow;
        const char* sound = one.isSubmerged ? "\"Surface\"" : "\"Dive\"";
        EXPECT_EQ(recorder.take().filter(sound).size(), one.changes ? 1 : 0);
    }
}

TEST_F(TransportTest, WhoForcesASubmarineUpDoesntCommandIt) {
    Unit& submarine = field.put("Soviet Union", Kinds::Ship(), 'A');
    submarine.IsSubmarine = submarine.IsSubmerged = true;
    Turn::now().currPlayer = &field.player("Finland");
    DiveUndiveSubmarine(*submarine.unitGO);
    EXPECT_FALSE(submarine.IsSubmerged);
    EXPECT_EQ(Selection::now().selectedUnitGO, nullptr);
    // The same order from its owner does make it the unit to command.
    Turn::now().currPlayer = &field.player("Soviet Union");
    DiveUndiveSubmarine(*submarine.unitGO);
    EXPECT_EQ(FindUnitToCommand(), submarine.unitGO);
}

TEST_F(TransportTest, NeighboursSwap) {
    field.at('B').tile->MPCost = 2;
    Unit& a = field.put("Finland", Kinds::Infantry(), 'A');
    Unit& b = field.put("Finland", Kinds::Infantry(), 'B');
    Unit& far = field.put("Finland", Kinds::Infantry(), 'C');
    EXPECT_FALSE(canSwap(a, a));
    EXPECT_FALSE(canSwap(a, far));
    EXPECT_TRUE(canSwap(a, b));
    a.EntrenchmentLevel = 3;
    // Each unit pays for the tile it enters: the first goes to B for 2 of its 4 points, the second
    // to A for 1. The trench stays with the place, so the newcomer at A takes over level 3.
    SwapUnits(*a.unitGO, *b.unitGO);
    EXPECT_EQ(field.hex('B').GroundUnit.get(), &a);
    EXPECT_EQ(field.at('A').groundUnitGO, b.unitGO);
    EXPECT_EQ(b.unitGO->tileGO, &field.at('A'));
    EXPECT_EQ(a.CurrMP, 2);
    EXPECT_EQ(b.CurrMP, 3);
    EXPECT_EQ(b.EntrenchmentLevel, 3);
    EXPECT_EQ(a.ActionPoints, 1);
    EXPECT_FALSE(canSwap(a, b));  // both units have moved
    // The tiles change hands at once, but the counters need time to slide over.
    Host::RunFor(0.5);
    EXPECT_EQ(a.unitGO->position, QVector2D(field.at('B').position()));
}

TEST_F(TransportTest, SwapsNeedTheRightGround) {
    Unit& a = field.put("Finland", Kinds::Infantry(), 'A');
    Unit& b = field.put("Sweden", Kinds::Infantry(), 'B');
    b.HasMoved = true;
    EXPECT_TRUE(canSwap(a, b));  // an ally is moved aside
    a.IsTrain = true;
    EXPECT_FALSE(canSwap(a, b));
    field.hex('B').Railroad = true;
    EXPECT_TRUE(canSwap(a, b));
    // The first unit leaves this tile and the second enters it, so the mountain is a question for
    // the second alone. The river further down stops even a mountaineer.
    field.terrain("Mountain", field.hex('A').PosX, field.hex('A').PosY);
    EXPECT_FALSE(canSwap(a, b));
    b.IsMountaineer = true;
    EXPECT_TRUE(canSwap(a, b));
    field.terrain("River", field.hex('A').PosX, field.hex('A').PosY);
    EXPECT_FALSE(canSwap(a, b));
}

TEST_F(TransportTest, AnAllyWhoHasFallenBackIsStillTiredAfterASwap) {
    Unit& own = field.put("Finland", Kinds::Infantry(), 'A');
    Unit& ally = field.put("Sweden", Kinds::Infantry(), 'B');
    ally.NumberOfTimesTheUnitMoved = std::numeric_limits<int16_t>::max();  // the mark of a retreat
    ASSERT_TRUE(canSwap(own, ally));
    // A swap is a move too, yet the mark has to survive it: one more than the greatest int16_t
    // doesn't fit and would lose it.
    SwapUnits(*own.unitGO, *ally.unitGO);
    ally.NextTurn();
    EXPECT_EQ(ally.ActionPoints, 1);
}

TEST_F(TransportTest, SupplierFillsItsNeighbour) {
    // An empty unit gets 3 in these examples, but a unit gets no more than it lacks: 1 at 9 of 10,
    // 0 when full.
    EXPECT_EQ(GetResupplyAmount(0, 10), 3);
    EXPECT_EQ(GetResupplyAmount(9, 10), 1);
    EXPECT_EQ(GetResupplyAmount(0, 7), 3);
    EXPECT_EQ(GetResupplyAmount(7, 7), 0);
    Unit& supplier = field.put("Finland", Kinds::Ship(), 'A');
    Unit& other = field.put("Finland", Kinds::Ship(), 'B');
    supplier.CurrAmmo = 1;
    other.CurrAmmo = 0;
    other.CurrAutonomy = 30;
    // The other gains 3 rounds although the supplier has one and keeps it, and 10 fuel while the
    // supplier ends at 39, so goods aren't moved one for one.
    ResupplyAlly(*supplier.unitGO, *other.unitGO);
    EXPECT_EQ(other.CurrAmmo, 3);
    EXPECT_EQ(supplier.CurrAmmo, 1);
    EXPECT_EQ(other.CurrAutonomy, 40);
    EXPECT_EQ(supplier.CurrAutonomy, 39);
    EXPECT_EQ(supplier.ActionPoints, 1);
    // Emptied again, so that a second delivery would show.
    other.CurrAmmo = 0;
    ResupplyAlly(*supplier.unitGO, *other.unitGO);  // once a turn
    EXPECT_EQ(other.CurrAmmo, 0);
}
