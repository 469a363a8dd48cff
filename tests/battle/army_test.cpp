/*
 * Checks what a player may do with his army as a whole: sell, sort, hand over, redeploy and
 * resupply units, and see whether anyone still has orders to take. Most tests share a fixture in
 * which Finland has an ally, an enemy and a neutral neighbour, and 100 in money from which the
 * results are reckoned. Refused orders are told apart by their reason, and they must leave unit
 * and money as they were. The last tests build their own fields for capitulation and for the cost
 * and conditions of redeployment.
 */
#include "battle/army.h"

#include "battle/nation/holdings.h"
#include "battle/on_the_map.h"
#include "battle/selection.h"
#include "battle/unit_orders.h"
#include "core/players/turn.h"
#include "core/world/notification.h"
#include "ports/port.h"
#include "support/drawn_field.h"

#include <gtest/gtest.h>

namespace {

class Army : public testing::Test {
  protected:
    // Germany is the ally, Russia the enemy, and Sweden neither, which decides who may receive
    // units and in what way.
    Army() {
        field.nation("Finland").nation("Sweden");
        field.alliance("Finland", "Germany");
        field.war("Finland", "Russia");
        finland().MoneyAmount = 100;
        Turn::now().currPlayer = &finland();
    }
    Player& finland() { return field.player("Finland"); }

    // Changes a copy of the tank, so the shared kind keeps its price. The pointer returned keeps
    // the unit alive after it has left the map.
    std::shared_ptr<Unit> put(char place, int price = 100) {
        Unit kind = Kinds::Tank();
        kind.Cost = price;
        kind.manpowerCost = 40;
        return field.put("Finland", kind, place).unitGO->unit;
    }
    // Makes a unit that has never stood on the map and adds it to the end of Finland's list, which
    // the sorting test relies on.
    std::shared_ptr<Unit> reserve(int price = 100) {
        auto unit = std::make_shared<Unit>(Kinds::Tank());
        unit->ID = ++lastID;
        unit->Cost = price;
        unit->manpowerCost = 40;
        unit->IsReserve = true;
        AddUnit(finland(), unit);
        return unit;
    }
    // A null reason means that the order is granted; std::string can't be built from null.
    static std::string reason(const Refusal& refusal) { return refusal.reason ? refusal.reason : ""; }

    int32_t lastID = 0;
    // The distances matter for ranges: A stands at column 0, B at 6 and E at 11, so E is 5 hexes
    // from B and 11 from A.
    DrawnField field{{"A.....B....E"}};
};

}  // namespace

TEST_F(Army, RefundGoesByHealthAndService) {
    // An unused unit brings its full price, a fielded one half, and both shrink with health: 75 at
    // half health gives 18.75, paid as 19. A price actually paid replaces the listed one, even if
    // it is 0. Men shrink with health alone, so 40 become 20.
    const struct {
        bool isReserve;
        int price, health;
        bool wasFielded;
        std::optional<int> paid;
        int money, men;
        uint16_t distance = 0;
    } cases[] = {{true, 75, 100, false, {}, 75, 40},    {true, 75, 100, true, {}, 38, 40},
                 {true, 75, 50, true, {}, 19, 20},      {false, 100, 100, true, {}, 50, 40},
                 {false, 100, 50, true, {}, 25, 20},    {true, 155, 100, false, 465, 465, 40},
                 {false, 100, 100, true, 75, 38, 40},   {true, 100, 100, false, 0, 0, 40},
                 {true, 100, 100, false, {}, 50, 40, 7}};
    for (const auto& one : cases) {
        const auto unit = reserve(one.price);
        // Distance counts as service: the last case was never fielded, but having travelled 7 it
        // brings only half.
        unit->TotalDistance = one.distance;
        unit->IsReserve = one.isReserve;
        unit->CurrHP = one.health;
        unit->WasFielded = one.wasFielded;
        unit->PricePaid = one.paid;
        const Refund refund = GetRefund(*unit);
        EXPECT_EQ(refund.money, one.money) << one.price << ' ' << one.health;
        EXPECT_EQ(refund.men, one.men);
        EXPECT_EQ(unit->Cost, one.price) << "a question changes nothing";
    }
    const auto building = reserve();
    // A share of health can't be reckoned from a maximum of 0, so such a unit is paid in full.
    building->MaxHP = building->CurrHP = 0;
    EXPECT_EQ(GetRefund(*building).money, 100) << "what can't be hurt is whole";
}

TEST_F(Army, DisbandingFromTheReservePaysOnceAndForgetsThePick) {
    const auto unit = reserve(), goal = reserve();
    goal->IsKillGoal = true;
    finland().PurchasedUnits["Alpha"] = 2;
    Selection::now().unitToDeploy = unit;
    EXPECT_EQ(reason(DisbandReserve(goal)), "error-cannot delete kill goal");
    const auto hunted = put('B');
    hunted->IsKillGoal = true;
    EXPECT_EQ(reason(AskRedeploy(*hunted)), "error-cannot delete kill goal");
    EXPECT_EQ(reason(AskDisband(*hunted->unitGO)), "error-cannot delete kill goal");
    // The unit stands on the map, so it can't be sold from the reserve.
    EXPECT_EQ(reason(DisbandReserve(put('A'))), "refusal.not here");
    EXPECT_EQ(reason(DisbandReserve(unit)), "");
    // The unused unit adds its full 100 to the 100 at the start; the refused orders before it have
    // paid nothing.
    EXPECT_EQ(finland().MoneyAmount, 200);
    EXPECT_EQ(finland().PurchasedUnits.value("Alpha"), 1);
    EXPECT_EQ(finland().ListOfUnits.size(), 3u);
    // The test still holds the unit, so this weak pointer is empty only because the pick was
    // cleared.
    EXPECT_FALSE(Selection::now().unitToDeploy.lock());
}

TEST_F(Army, SortsByEachOrderAndKeepsEquals) {
    const auto cheap = reserve(50), dear = reserve(90), commander = reserve(10), veteran = reserve(50);
    commander->IsCommander = true;
    veteran->XP = 30;
    cheap->TurnToProduce = 3;
    dear->CurrHP = 10;
    cheap->CurrHP = 0;
    cheap->MaxHP = 0;
    using Units = std::vector<std::shared_ptr<Unit>>;
    // Dearer units go first after the commander. Of the two at 50, the one with 30 XP comes ahead,
    // although it was added later.
    EXPECT_EQ(SortedUnits(finland(), ArmyOrders::Standing), (Units{commander, dear, veteran, cheap}));
    // A unit whose maximum is 0 counts as whole, level with the two healthy ones, and these three
    // keep the order of the list.
    EXPECT_EQ(SortedUnits(finland(), ArmyOrders::Health), (Units{dear, cheap, commander, veteran}));
    EXPECT_EQ(SortedUnits(finland(), ArmyOrders::Production), (Units{dear, commander, veteran, cheap}));
    EXPECT_EQ(SortedUnits(finland(), ArmyOrders::Upkeep).size(), 4u);
    EXPECT_EQ(dear->Cost, 90) << "what it was sold for, surcharges and all";
    // Sorting works on a copy and must leave the player's list alone.
    EXPECT_EQ(finland().ListOfUnits, (Units{cheap, dear, commander, veteran}))
        << "its own order, of the map's tour";
}

TEST_F(Army, AlliesTakeUnitsOverInPlaceAndOthersInTheirReserve) {
    const auto stays = put('A'), leaves = put('B');
    Player &germany = field.player("Germany"), &sweden = field.player("Sweden");
    EXPECT_EQ(reason(TransferUnit(stays, germany)), "");
    EXPECT_EQ(stays->OwnerPlayer, &germany);
    // An ally gets the same unit on the same hex, with its figure still on the map.
    EXPECT_EQ(field.hex('A').GroundUnit, stays);
    ASSERT_TRUE(stays->unitGO);

    EXPECT_EQ(reason(TransferUnit(leaves, sweden)), "");
    // Sweden isn't an ally, so the unit leaves the map, joins the front of Sweden's list and waits
    // as if redeployed.
    EXPECT_EQ(sweden.ListOfUnits.front(), leaves);
    EXPECT_TRUE(leaves->IsReserve);
    EXPECT_EQ(leaves->TurnToProduce, leaves->GetRedeploymentTime());
    EXPECT_FALSE(field.hex('B').GroundUnit || leaves->unitGO);
    EXPECT_TRUE(finland().ListOfUnits.empty());
    EXPECT_EQ(field.map().Notifications.size(), 2u);

    const auto late = reserve(), soon = reserve();
    late->TurnToProduce = 9;
    soon->TurnToProduce = 1;
    // The longer wait wins: 9 turns stay 9, while 1 turn is raised to the redeployment time. A
    // transfer can't be used to shorten a wait.
    TransferUnit(late, germany);
    TransferUnit(soon, germany);
    EXPECT_EQ(late->TurnToProduce, 9);
    EXPECT_EQ(soon->TurnToProduce, soon->GetRedeploymentTime());
}

TEST_F(Army, TheTurnIsDoneWhenNobodyCanAct) {
    const auto marcher = put('A'), guard = put('B');
    // The guard can't move, so firing is all that is left to it.
    guard->MaxMP = 0;
    const auto left = [&] {
        const OrdersLeft orders = CountOrdersLeft(finland());
        return std::pair(orders.idle, orders.canAnyoneAct);
    };
    EXPECT_EQ(left(), std::pair(1, true));  // the marcher: a guard without an enemy has nothing to do
    marcher->HasMoved = true;
    EXPECT_EQ(left(), std::pair(0, false));
    guard->Range = 4;
    UnitGO& enemy = *field.put("Russia", Kinds::Tank(), 'E').unitGO;
    // The enemy must be seen, or it wouldn't count as a target at any range.
    enemy.tileGO->tile->SetVisible(true);
    EXPECT_EQ(left(), std::pair(0, false));  // the enemy is out of the guard's range
    guard->Range = 5;
    EXPECT_EQ(left(), std::pair(1, true));
    // A sleeping unit counts neither as idle nor as able to act, even with a target in range.
    guard->AsleepState = AsleepStates::SLEEP;
    EXPECT_EQ(left(), std::pair(0, false));
    marcher->Range = 11;
    EXPECT_EQ(left(), std::pair(0, true));  // the marcher has moved, and may still fire

    marcher->HasMoved = false;
    marcher->Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>(1, std::vector<int32_t>{0, 0});
    EXPECT_EQ(left(), std::pair(1, true));  // on its way, it has met an enemy
    // The enemy is out of range again, so a unit with a way to follow needs no order.
    marcher->Range = 1;
    EXPECT_EQ(left(), std::pair(0, false));
}

TEST_F(Army, EachObstacleIsNamed) {
    const auto tired = put('A'), watched = put('B'), core = reserve();
    Player &sweden = field.player("Sweden"), &russia = field.player("Russia");
    field.put("Russia", Kinds::Tank(), 'E');
    // One action point is too few for a transfer.
    tired->ActionPoints = 1;
    core->IsCoreUnit = true;
    field.map().BaseCoreUnitValue = field.map().NumberOfNewCoreUnitPerRank = 0;
    EXPECT_EQ(reason(TransferUnit(tired, sweden)), "error-transfer unit no aps");
    EXPECT_EQ(reason(TransferUnit(watched, russia)), "refusal.no receiver");
    EXPECT_EQ(reason(TransferUnit(core, sweden)), "error-transfer core unit");
    // Russia is missing because it is at war with Finland.
    EXPECT_EQ(FindReceivers(finland()), (std::vector<Player*>{&sweden, &field.player("Germany")}));

    EXPECT_EQ(reason(AskRedeploy(*watched)), "");
    tired->HasMoved = true;
    EXPECT_EQ(reason(Redeploy(*tired)), "refusal.has acted");
    // Both marks are set now, and the reason for having moved comes before the one for having
    // acted.
    tired->NumberOfTimesTheUnitMoved = 1;
    EXPECT_EQ(reason(Redeploy(*tired)), "refusal.has moved");
    // Redeploying costs a tenth of the price, here 10, so 9 is just too little.
    finland().MoneyAmount = 9;
    EXPECT_EQ(reason(Redeploy(*watched)), "refusal.no funds");
    EXPECT_TRUE(watched->unitGO);
    EXPECT_EQ(finland().MoneyAmount, 9);
}

TEST_F(Army, AFamilyResuppliesByItself) {
    const auto tank = put('A'), gun = put('B'), waiting = reserve();
    gun->FilterType = "FilterArtillery";
    // The order reaches units in the reserve as well as on the map, and the player's own setting
    // with them.
    SetAutoSupplies(finland(), "FilterTank", true);
    EXPECT_TRUE(tank->AutoSupplies && waiting->AutoSupplies && finland().OOBautoSupplies);
    EXPECT_FALSE(gun->AutoSupplies);
    // Without a family the order goes to the whole army.
    SetAutoSupplies(finland(), {}, true);
    EXPECT_TRUE(gun->AutoSupplies);
}

TEST(Armies, ACapitulationLosesTheArmyAndSomeOfItIsCaptured) {
    Battlefield field(10, 10);
    Player& taker = field.nation("Sweden").player("Sweden");
    // Every hex is filled: 50 tanks and 50 infantry, all at level 4. A tank in the reserve
    // follows.
    for (int i = 0; i < 100; ++i) {
        field.put("Finland", i % 2 ? Kinds::Infantry() : Kinds::Tank(), i % 10, i / 10).Lvl = 4;
    }
    Player& loser = field.player("Finland");
    AddUnit(loser, std::make_shared<Unit>(Kinds::Tank()));
    Unit general = Kinds::Infantry();
    general.IsCommander = true;
    // The general is selected, so the selection would point to a destroyed figure if it weren't
    // cleared.
    Selection::now().selectedUnitGO = field.put("Finland", general, 0, 0).unitGO;
    DestroyAndResetAllUnits(loser, &taker);
    EXPECT_EQ(Selection::now().selectedUnitGO, nullptr);
    EXPECT_TRUE(OnTheMap::now().generals.empty());  // no later shot asks a commander that is gone
    EXPECT_TRUE(loser.ListOfUnits.empty());
    EXPECT_EQ(field.at(0, 0).GroundUnit, nullptr);
    EXPECT_EQ(field.at(0, 0).tileGO->groundUnitGO, nullptr);
    EXPECT_EQ(loser.UnitCategoriesQuantity.size(), 43u);
    // The number captured isn't fixed. Of the 51 tanks put up, from 1 to 39 may change sides, and
    // no infantry.
    EXPECT_GT(taker.ListOfUnits.size(), 0u);
    EXPECT_LT(taker.ListOfUnits.size(), 40u);
    for (const auto& unit : taker.ListOfUnits) {
        EXPECT_EQ(unit->Type, "Tank");
        EXPECT_TRUE(unit->IsReserve && !unit->unitGO);
        EXPECT_EQ(unit->TurnToProduce, 3);
        EXPECT_EQ(unit->OwnerName, "Sweden");
        EXPECT_EQ(unit->Lvl, 1) << "its new crew knows nothing of it";
    }
}

TEST(Redeployment, IsPaidAndNeedsQuiet) {
    Battlefield field(9, 9);
    field.war("Finland", "Soviet Union");
    Unit& unit = field.put("Finland", Kinds::Infantry(), 2, 2);
    unit.Cost = 125;
    field.player("Finland").MoneyAmount = 12;
    // A tenth of 125 is 12.5 and comes out as 12, which the player can just pay.
    EXPECT_EQ(unit.GetRedeployCost(), 12);
    // What is given here is a refusal, so false means that the unit may go.
    EXPECT_FALSE(AskRedeploy(unit).isGiven());
    field.put("Soviet Union", Kinds::Infantry(), 2, 5);
    EXPECT_FALSE(AskRedeploy(unit).isGiven());
    // An enemy three hexes away doesn't disturb, but one at two does, aircraft included.
    field.put("Soviet Union", Kinds::Plane(), 2, 4);
    EXPECT_TRUE(AskRedeploy(unit).isGiven());
    field.at(2, 4).AirUnit = nullptr;
    // The plane is gone, so what refuses now is the enemy's ownership of the hex.
    field.at(2, 2).ownerPlayer = &field.player("Soviet Union");
    EXPECT_TRUE(AskRedeploy(unit).isGiven());
}

TEST(Redeployment, EmptiesTheHexAndBeginsTheWait) {
    Battlefield field(3, 3);
    Unit& unit = field.put("Finland", Kinds::Infantry(), 1, 1);
    unit.Cost = 100;
    unit.HasMoved = true;
    // Aboard a boat the unit is of another type; redeployment has to turn it back into infantry.
    unit.EmbarkDisembarkBoat();
    unit.IsSubmerged = true;
    field.player("Finland").MoneyAmount = 50;
    // The recorder must be in place before the order, or the message to the other players would be
    // missed.
    PortRecorder ports;
    RedeployUnit(unit, true);
    EXPECT_TRUE(unit.IsReserve);
    EXPECT_EQ(unit.unitGO, nullptr);
    EXPECT_EQ(unit.Type, "Infantry");
    EXPECT_EQ(unit.TurnToProduce, 3);
    EXPECT_FALSE(unit.HasMoved || unit.IsSubmerged);
    EXPECT_EQ(field.at(1, 1).GroundUnit, nullptr);
    // The hex and its figure on the map each hold the unit, so both have to let go of it.
    EXPECT_EQ(field.at(1, 1).tileGO->groundUnitGO, nullptr);
    EXPECT_EQ(field.player("Finland").MoneyAmount, 40);
    EXPECT_FALSE(ports.calls().filter("RPC_RedeployUnit").isEmpty());
}
