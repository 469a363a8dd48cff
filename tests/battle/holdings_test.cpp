/*
 * Checks the books of a single nation: money, headquarters points, manpower, research, policies
 * and its list of units. The tests call the functions that change these stocks and compare the
 * totals with sums that can be done by hand. Most stocks have a floor or a ceiling, and several
 * checks go just past it. Values carry over from one step to the next within a test, so the order
 * of the calls matters. Some of the changes are also told to the other peers or noted as news,
 * which is counted as well.
 */
#include "battle/nation/holdings.h"

#include "battle/nation/headquarters.h"
#include "battle/nation/technology.h"
#include "battle/purchase/purchase.h"
#include "battle/turn/new_turn.h"
#include "core/players/ledger.h"
#include "core/world/notification.h"
#include "ports/port.h"
#include "support/one_town.h"

namespace {

using Type = Policies::Type;

using Holdings = OneTown;

// Hands out a copy, so changes to the unit leave the kind as it was. Units made without a number
// share the ID 0.
std::shared_ptr<Unit> Make(const Unit& kind, int32_t id = 0) {
    auto unit = std::make_shared<Unit>(kind);
    unit->ID = id;
    return unit;
}

}  // namespace

TEST_F(Holdings, TreasuryAndHeadquarters) {
    AddMoney(finland(), 100);
    // The treasury stops at zero: 100 less 130 leaves nothing, not a debt of 30.
    RemoveMoney(finland(), 130);
    EXPECT_EQ(finland().MoneyAmount, 0);
    EXPECT_EQ(finland().TotalMoneySpent, 130) << "what was asked for, not what could be paid";
    AddMoney(finland(), -20);
    // A negative amount counts against the earnings of the turn, 100 less 20. The spending above
    // does not.
    EXPECT_EQ(finland().TurnMoneyEarned, 80);

    AddHQPoints(finland(), 10);
    RemoveHQPoints(finland(), 30);
    EXPECT_EQ(finland().HighCommandPoints, -20);
    AddHQPoints(finland(), 150);
    // Points may fall below zero but have a ceiling: -20 and 150 make 130, cut to 100. The policy
    // below lifts the ceiling to 200.
    EXPECT_EQ(finland().HighCommandPoints, 100);
    field.policy("Finland", Type::Bigger_command_centers);
    AddHQPoints(finland(), 150);
    EXPECT_EQ(finland().HighCommandPoints, 200);
    RemoveHQPoints(finland(), 70'000);
    // 200 less 70,000 is far below what 16 bits can hold, so the points stop at -32767 and do not
    // wrap round.
    EXPECT_EQ(finland().HighCommandPoints, -32767);
}

TEST_F(Holdings, AForeignUnitPaysItsProducer) {
    field.nation("Sweden");
    const auto buy = [&] {
        auto unit = std::make_shared<Unit>(Kinds::Tank());
        unit->Country = "Sweden";
        unit->Cost = 101;
        unit->manpowerCost = 7;
        PurchaseUnit(finland(), unit);
        return unit;
    };
    finland().MoneyAmount = 500;
    const auto unit = buy();
    EXPECT_EQ(unit->OwnerPlayer, &finland());
    EXPECT_EQ(finland().MoneyAmount, 399);
    // A purchase is not stopped for want of manpower: the stock goes from 0 to -7.
    EXPECT_EQ(finland().ManpowerAvailable, -7);
    EXPECT_EQ(finland().PurchasedUnits.value("Alpha"), 1);
    // Of the price of 101 the producing country receives 35, and the other 66 are noted as the
    // price paid.
    EXPECT_EQ(field.player("Sweden").MoneyAmount, 35);
    EXPECT_EQ(unit->PricePaid, 66) << "its share never comes back";
    ASSERT_EQ(field.map().Notifications.size(), 1u);
    EXPECT_EQ(field.map().Notifications.front()->SenderName, "Finland");
    buy();
    EXPECT_EQ(field.map().Notifications.size(), 1u) << "the same news once a round";

    ReceiveUnit(finland(), std::make_shared<Unit>(*unit));
    // Two purchases of 101 have taken 500 down to 298, and the received unit takes nothing more,
    // though it joins the list as the third.
    EXPECT_EQ(finland().MoneyAmount, 298) << "for nothing";
    EXPECT_EQ(finland().ListOfUnits.size(), 3u);
}

TEST_F(Holdings, WhoLosesAPolicyIsTold) {
    finland().IsComputer = false;
    for (const Type type : {Type::Army_training, Type::Total_mobilization}) field.policy("Finland", type);
    ReceiveNewTurn(finland());
    EXPECT_TRUE(finland().HasPolicy(Type::Army_training));
    // Only one of the two policies has to go, and the single notice names the one that was lost.
    EXPECT_FALSE(finland().HasPolicy(Type::Total_mobilization)) << "peace pays three points";
    ASSERT_EQ(field.map().Notifications.size(), 1u);
    EXPECT_TRUE(field.map().Notifications.front()->Description.endsWith("Total mobilization"));
}

TEST_F(Holdings, CommandersCostHeadquartersPoints) {
    auto commander = std::make_shared<Unit>(Kinds::Infantry());
    commander->IsCommander = true;
    commander->Cost = 30;
    commander->Country = "Sweden";
    field.nation("Sweden");
    rules.policies = true;
    finland().HighCommandPoints = 50;
    PurchaseUnit(finland(), commander);
    // The cost of 30 is taken from the 50 points and not from the treasury, so no money is spent
    // and no price is noted.
    EXPECT_EQ(finland().HighCommandPoints, 20);
    EXPECT_EQ(finland().TotalMoneySpent, 0);
    EXPECT_EQ(field.player("Sweden").MoneyAmount, 0) << "points become nobody's money";
    EXPECT_EQ(commander->GetPricePaid(), 0);
}

TEST_F(Holdings, ResearchStartsWithWhatIsInProduction) {
    field.map().Date = Date(1941, 6, 1);
    std::vector<std::shared_ptr<Unit>> units;
    for (int i = 0; i < 70; ++i) {
        auto unit = units.emplace_back(std::make_shared<Unit>());
        unit->Name = QString("Class %1").arg(i);
        unit->Country = "Finland";
        // Class 0 has no date and counts as available from the start, class 1 begins in the
        // current month, and the rest follow a month later. So exactly the first two are known.
        unit->ProductionYear = int16_t(i == 0 ? 0 : 1941);
        unit->ProductionMonth = uint8_t(i == 1 ? 6 : i == 0 ? 0 : 7);
    }
    SetDefaultResearchPoints(finland(), units);
    EXPECT_EQ(finland().ListOfUnitsResearched, (std::vector<Symbol>{"Class 0", "Class 1"}));
    EXPECT_EQ(finland().NumberOfAvailableResearchPoints, 2);
    units.resize(20);
    // A second call sets the points anew, 1 for the shorter list, and does not enter the known
    // classes twice.
    SetDefaultResearchPoints(finland(), units);
    EXPECT_EQ(finland().NumberOfAvailableResearchPoints, 1);
    EXPECT_EQ(finland().ListOfUnitsResearched.size(), 2u);

    TakeUpResearch(finland(), *units[5]);
    EXPECT_EQ(finland().NumberOfAvailableResearchPoints, 0);
    EXPECT_TRUE(finland().IsResearching("Class 5"));
    CancelResearch(finland(), *units[5]);
    // Cancelling gives back the point that the research had taken.
    EXPECT_EQ(finland().NumberOfAvailableResearchPoints, 1);
    EXPECT_FALSE(finland().IsResearching("Class 5"));
}

TEST_F(Holdings, ManpowerGrowsUpToWhatIsLeft) {
    field.at(0, 0).Manpower = 500;
    field.war("Finland", "Sweden");
    Unit& tank = field.put("Finland", Kinds::Tank(), 1, 1);
    tank.manpowerCost = 300;
    finland().ManpowerAvailable = 150;
    PortRecorder recorder;
    GrowManpower(finland(), 100);
    // The town has 500 people and the tank holds 300 of them, so no more than 200 can be
    // available. 150 and 100 would make 250.
    EXPECT_EQ(finland().ManpowerAvailable, 200);
    EXPECT_EQ(recorder.take().filter("RPC").size(), 1) << "the peers hear of it";
    GrowManpower(finland(), 100);
    EXPECT_EQ(finland().ManpowerAvailable, 200);
    rules.manpower = false;
    RemoveManpower(finland(), 1000);
    EXPECT_EQ(finland().ManpowerAvailable, 200) << "nobody counts while the rule is off";
    rules.manpower = true;
    RemoveManpower(finland(), 250);
    EXPECT_EQ(finland().GetAvailableManpower(), -50);
    rules.finiteManpower = false;
    // With the finite rule off the stock of -50 is ignored, and the answer is the 500 people less
    // the 300 in service.
    EXPECT_EQ(finland().GetAvailableManpower(), 200);

    field.map().NumberOfDaysThatGoesByPerTurn = 30;
    field.map().turnCount = 1;
    EXPECT_EQ(finland().GetManpowerGrowth(), 15);
    rules.finiteManpower = true;
    finland().ManpowerAvailable = 190;
    // 190 of 200 are there already, so the forecast shows 10 of the 15 that would grow.
    EXPECT_EQ(ReadManpower(finland()).growth, 10) << "there is no room for more";
    finland().IsComputer = true;
    rules.difficulty = 4;
    // GetManpowerGrowth gives the growth before it is cut to the room left. At difficulty 4 a
    // computer gets four times 15, and the policy below adds another 18.
    EXPECT_EQ(finland().GetManpowerGrowth(), 60);
    field.policy("Finland", Type::Aggressive_propaganda);
    EXPECT_EQ(finland().GetManpowerGrowth(), 78);
}

TEST_F(Holdings, UnitsTakeTheLowestFreeNumber) {
    Player& player = finland();
    const auto first = Make(Kinds::Infantry(), 1), second = Make(Kinds::Infantry(), 2),
               third = Make(Kinds::Infantry(), 3);
    AddUnit(player, first);
    AddUnit(player, second);
    EXPECT_EQ(second->CategoryID, 2);
    // Whether counters show numbers or not, the unit is known by its ID.
    PlayerSettings::Instance().UnitSuffix = true;
    // Two units now share one ID, and the wrong one stands first in the list. A search by ID alone
    // would remove the third unit instead of the first.
    third->ID = first->ID;
    player.ListOfUnits.insert(player.ListOfUnits.begin(), third);
    RemoveUnit(player, *first);
    EXPECT_EQ(player.ListOfUnits, (std::vector{third, second})) << "the very unit, before its namesake";
    player.ListOfUnits[0] = first;
    // A copy has another address, so it is found by its ID, and its different CategoryID does not
    // matter.
    Unit copy = *first;
    copy.CategoryID = 9;
    PortRecorder recorder;
    RemoveUnit(player, copy);
    // Nothing is left to remove the second time, so the list stays as it is and the peers get no
    // second message.
    RemoveUnit(player, copy);
    EXPECT_EQ(recorder.take().filter("RPC_SyncPlayerData").size(), 1);
    EXPECT_EQ(player.ListOfUnits, std::vector{second});
    AddUnit(player, third);
    // The second unit still holds number 2, so the gap at 1 is filled before 3 is used.
    EXPECT_EQ(third->CategoryID, 1);
    EXPECT_EQ(third->OwnerPlayer, &player);
}

TEST_F(Holdings, Limits) {
    Player& player = finland();
    const auto unit = Make(Kinds::Tank());
    unit->MaxPurchaseTime = 2;
    EXPECT_FALSE(player.HasReachedMaxPurchaseLimit(*unit));
    // This limit counts the purchases ever made, even with no such unit in the list. The cap
    // further down counts the units that the player has.
    player.PurchasedUnits["Alpha"] = 2;
    EXPECT_TRUE(player.HasReachedMaxPurchaseLimit(*unit));
    AddUnit(player, unit);
    EXPECT_FALSE(player.HasReachedUnitLimitCap(*unit));
    AddUnit(player, Make(*unit));
    EXPECT_TRUE(player.HasReachedUnitLimitCap(*unit));

    EXPECT_FALSE(player.AreThereUnitsReadyForDeployment());
    unit->IsReserve = true;
    // One turn of production is left. It keeps the unit from being ready only under the rule that
    // production takes time.
    unit->TurnToProduce = 1;
    EXPECT_TRUE(player.AreThereUnitsReadyForDeployment());
    Rules::now().productionTakesTime = true;
    EXPECT_FALSE(player.AreThereUnitsReadyForDeployment());
}
