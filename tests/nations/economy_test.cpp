/*
 * Checks the sums of a nation's economy on a small map with a single town: income, manpower, the
 * treasury, headquarters points, purchases and research. Most tests set the figures of the town or
 * the player directly and then ask for the result, so each expected number can be worked out by
 * hand. Steps within a test build on each other, and a value set early still counts further down.
 * Rounding, upper bounds and debts are tested on purpose, as they differ from one sum to the next.
 */
#include "battle/nation/headquarters.h"
#include "battle/nation/holdings.h"
#include "battle/nation/technology.h"
#include "battle/purchase/purchase.h"
#include "battle/turn/new_turn.h"
#include "core/players/ledger.h"
#include "core/world/notification.h"
#include "ports/port.h"
#include "support/battlefield.h"

#include <gtest/gtest.h>

namespace {

using Type = Policies::Type;

// Finland with its town at (0, 0).
class Economy : public testing::Test {
  protected:
    Economy() {
        field.nation("Finland").town("Turku", 0, 0);
        // Manpower counts and can run out, unless a test switches one of the two rules off.
        settings.Manpower = settings.FiniteManpower = true;
    }
    Tile& tile() { return field.at(0, 0); }
    Player& finland() { return field.player("Finland"); }

    // A battlefield of its own for each test, while the settings below are the ones the whole
    // program shares.
    Battlefield field{4, 4};
    PlayerSettings& settings = PlayerSettings::Instance();
};

struct Yield {
    const char* what;
    int production;
    int occupiedProduction = 0;  // when it isn't 0 the town is another country's
    std::vector<Type> policies;
    int income;  // in war
    // What destruction takes from the income, reported apart from it.
    int loss = 0;
    const char* name = "City";
    int turnsAtLowProduction = 0;
};

}  // namespace

TEST_F(Economy, TownsPayByStateAndPolicy) {
    // Total mobilization adds a quarter: 10 gives 2.5, rounded to 2, and 14 gives 3.5, rounded to
    // 4, hence 12 and 18. An occupied town starts from its own lower figure of 4. With two
    // policies for it Balanced_Approach counts, although Forced_labor was adopted first. For a
    // village Early_mobilization adds nothing to the 3.
    const Yield cases[] = {
        {"own town", 10, 0, {}, 10},
        {"destroyed", 10, 0, {}, 0, 10, "City", 2},
        {"destroyed, halved", 10, 0, {Type::Minimized_destruction}, 5, 5, "City", 2},
        {"occupied", 10, 4, {Type::Balanced_Approach}, 6},
        {"occupied, first held policy counts", 10, 4, {Type::Forced_labor, Type::Balanced_Approach}, 6},
        {"forced labor", 10, 4, {Type::Forced_labor}, 7},
        {"village", 5, 0, {Type::Industrial_overtime}, 3, 0, "Village"},
        {"village mobilised", 5, 0, {Type::Industrial_overtime, Type::Early_mobilization}, 3, 0, "Village"},
        {"half goes to even: 2.5", 10, 0, {Type::Total_mobilization}, 12},
        {"half goes to even: 3.5", 14, 0, {Type::Total_mobilization}, 18},
    };
    // At peace the income would be halved, which would blur the figures of the table.
    field.war("Finland", "Soviet Union");
    for (const Yield& c : cases) {
        SCOPED_TRACE(c.what);
        // The cases share one nation, so the policies of the last one have to go.
        finland().ListActivePolicies.clear();
        for (const Type type : c.policies) field.policy("Finland", type);
        tile().Name = c.name;
        tile().MoneyProductionPerTurn = int16_t(c.production);
        tile().OccupiedMoneyProductionPerTurn = int16_t(c.occupiedProduction);
        tile().OriginalCountryOwner = c.occupiedProduction ? "Sweden" : "Finland";
        tile().NumberOfTurnsAtLowProd = uint8_t(c.turnsAtLowProduction);
        EXPECT_EQ(finland().CalculateTurnIncome(), c.income);
        EXPECT_EQ(finland().tilesDestroyedIncomeLoss, c.loss);
    }
}

TEST_F(Economy, IncomeOfTheNation) {
    tile().MoneyProductionPerTurn = 10;
    // Long enough since the capture that burnt land no longer matters at the end of this test.
    tile().NumberOfTurnsSinceVPGotCaptured = 9;
    EXPECT_EQ(finland().CalculateTurnIncome(), 5) << "halved at peace";
    EXPECT_EQ(finland().baseIncome, 10);
    finland().IsComputer = true;
    finland().Faction = "Neutral";
    // 10 is halved to 5 for peace and again to 2.5, which is cut to 2.
    EXPECT_EQ(finland().CalculateTurnIncome(), 2) << "and again for a neutral computer";

    finland().IsComputer = false;
    field.war("Finland", "Sweden");
    // A modifier of 5 halves the income.
    finland().IncomeModifier = 5;
    tile().MoneyProductionPerTurn = 7;
    EXPECT_EQ(finland().CalculateTurnIncome(), 3) << "3.5 truncated";
    // Together four billion, more than 32 bits hold, so the sum has to stop at the highest value
    // and not wrap round to a negative one.
    finland().FixedIncome = 2'000'000'000;
    finland().BonusIncome = 2'000'000'000;
    EXPECT_EQ(finland().CalculateTurnIncome(), INT32_MAX);

    // Sweden burns what it loses.
    finland().FixedIncome = finland().BonusIncome = 0;
    tile().OriginalCountryOwner = "Sweden";
    tile().OccupiedMoneyProductionPerTurn = 8;
    field.policy("Sweden", Type::Scorched_earth);
    // The modifier still halves, so 8 gives 4. Nine turns after the capture the town pays again;
    // after three, as set next, it pays nothing.
    EXPECT_EQ(finland().CalculateTurnIncome(), 4);
    tile().NumberOfTurnsSinceVPGotCaptured = 3;
    EXPECT_EQ(finland().CalculateTurnIncome(), 0);
}

TEST_F(Economy, MaximumManpower) {
    tile().Manpower = 1000;
    finland().Country = tile().OriginalCountryOwner = "Italy";
    field.map().NumberOfDaysThatGoesByPerTurn = 30;
    field.map().turnCount = 3;
    // The 1000 of the town have grown by 40, and peace halves the 1040 to 520.
    EXPECT_EQ(finland().CalculateMaxManpower(), 520);
    field.war("Finland", "Sweden");
    EXPECT_EQ(finland().CalculateMaxManpower(), 1040);
    finland().Country = tile().OriginalCountryOwner = "Finland";
    // The growth is 20 here instead of 40.
    EXPECT_EQ(finland().CalculateMaxManpower(), 1020) << "minor nations grow at half the rate";
    field.policy("Finland", Type::Conscription2);
    // The policy adds a fifth: 1020 * 1.2 = 1224.
    EXPECT_EQ(finland().CalculateMaxManpower(), 1224);

    tile().OriginalCountryOwner = "Sweden";
    // Takes the place of the 1000 that the town has by itself. The town is foreign now, so just 2
    // of these 12 count.
    tile().EditorOverwrite_manpower = 12;
    field.map().NumberOfDaysThatGoesByPerTurn = 0;
    finland().ListActivePolicies.clear();
    EXPECT_EQ(finland().CalculateMaxManpower(), 2);
}

TEST_F(Economy, ManpowerGrowsUpToWhatIsLeft) {
    tile().Manpower = 500;
    field.war("Finland", "Sweden");
    Unit& tank = field.put("Finland", Kinds::Tank(), 1, 1);
    // 300 of the 500 are bound in the tank, so no more than 200 can be available.
    tank.manpowerCost = 300;
    finland().ManpowerAvailable = 150;
    PortRecorder recorder;
    // 150 + 100 would be 250, and the room left allows 200.
    GrowManpower(finland(), 100);
    EXPECT_EQ(finland().ManpowerAvailable, 200);
    EXPECT_EQ(recorder.take().filter("RPC").size(), 1) << "the peers hear of it";
    GrowManpower(finland(), 100);
    EXPECT_EQ(finland().ManpowerAvailable, 200);
    settings.Manpower = false;
    RemoveManpower(finland(), 1000);
    EXPECT_EQ(finland().ManpowerAvailable, 200) << "nobody counts while the rule is off";
    settings.Manpower = true;
    RemoveManpower(finland(), 250);
    // Removing may go below zero: 200 - 250 = -50.
    EXPECT_EQ(finland().GetAvailableManpower(), -50);
    settings.FiniteManpower = false;
    // Without the finite rule the stored debt is ignored, and what counts is 500 less the 300 in
    // the tank.
    EXPECT_EQ(finland().GetAvailableManpower(), 200);

    field.map().NumberOfDaysThatGoesByPerTurn = 30;
    field.map().turnCount = 1;
    EXPECT_EQ(finland().GetManpowerGrowth(), 15);
    settings.FiniteManpower = true;
    // 10 short of the limit of 200, so the growth shown is 10 and not the 15 computed before.
    finland().ManpowerAvailable = 190;
    EXPECT_EQ(ReadManpower(finland()).growth, 10) << "there is no room for more";
    finland().IsComputer = true;
    settings.DifficultyLevel = 4;
    // Four times the 15 for a computer at this level. This figure isn't cut to the room that is
    // left; the policy then adds three tenths, which makes 78.
    EXPECT_EQ(finland().GetManpowerGrowth(), 60);
    field.policy("Finland", Type::Aggressive_propaganda);
    EXPECT_EQ(finland().GetManpowerGrowth(), 78);
}

TEST_F(Economy, TreasuryAndHeadquarters) {
    AddMoney(finland(), 100);
    RemoveMoney(finland(), 130);
    // The treasury stops at zero and doesn't go into debt, unlike manpower and headquarters
    // points.
    EXPECT_EQ(finland().MoneyAmount, 0);
    EXPECT_EQ(finland().TotalMoneySpent, 130) << "what was asked for, not what could be paid";
    AddMoney(finland(), -20);
    EXPECT_EQ(finland().TurnMoneyEarned, 80);

    AddHQPoints(finland(), 10);
    RemoveHQPoints(finland(), 30);
    EXPECT_EQ(finland().HighCommandPoints, -20);
    AddHQPoints(finland(), 150);
    // -20 + 150 would be 130, but 100 is the limit until the policy raises it to 200.
    EXPECT_EQ(finland().HighCommandPoints, 100);
    field.policy("Finland", Type::Bigger_command_centers);
    AddHQPoints(finland(), 150);
    EXPECT_EQ(finland().HighCommandPoints, 200);
    RemoveHQPoints(finland(), 70'000);
    // Debt has a floor as well: 200 - 70,000 is cut to a value that still fits 16 bits.
    EXPECT_EQ(finland().HighCommandPoints, -32767);
}

TEST_F(Economy, AForeignUnitPaysItsProducer) {
    field.nation("Sweden");
    // Each call makes a new unit of a Swedish kind and lets Finland buy it.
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
    EXPECT_EQ(finland().ManpowerAvailable, -7);
    EXPECT_EQ(finland().PurchasedUnits.value("Alpha"), 1);
    // Sweden gets 35 of the 101, and the remaining 66 count as the price paid.
    EXPECT_EQ(field.player("Sweden").MoneyAmount, 35);
    EXPECT_EQ(unit->PricePaid, 66) << "its share never comes back";
    ASSERT_EQ(field.map().Notifications.size(), 1u);
    EXPECT_EQ(field.map().Notifications.front()->SenderName, "Finland");
    buy();
    // The second purchase is paid for, 399 - 101 = 298, but makes no second notification.
    EXPECT_EQ(field.map().Notifications.size(), 1u) << "the same news once a round";

    // A received unit joins the army as the third one, and the money stays at 298.
    ReceiveUnit(finland(), std::make_shared<Unit>(*unit));
    EXPECT_EQ(finland().MoneyAmount, 298) << "for nothing";
    EXPECT_EQ(finland().ListOfUnits.size(), 3u);
}

TEST_F(Economy, WhoLosesAPolicyIsTold) {
    finland().IsComputer = false;
    for (const Type type : {Type::Army_training, Type::Total_mobilization}) field.policy("Finland", type);
    // The new turn is where policies are checked against what the nation can afford. The one that
    // goes is named in the notification.
    ReceiveNewTurn(finland());
    EXPECT_TRUE(finland().HasPolicy(Type::Army_training));
    EXPECT_FALSE(finland().HasPolicy(Type::Total_mobilization)) << "peace pays three points";
    ASSERT_EQ(field.map().Notifications.size(), 1u);
    EXPECT_TRUE(field.map().Notifications.front()->Description.endsWith("Total mobilization"));
}

TEST_F(Economy, CommandersCostHeadquartersPoints) {
    auto commander = std::make_shared<Unit>(Kinds::Infantry());
    commander->IsCommander = true;
    commander->Cost = 30;
    commander->Country = "Sweden";
    field.nation("Sweden");
    settings.Policies = true;
    finland().HighCommandPoints = 50;
    PurchaseUnit(finland(), commander);
    // 50 - 30 = 20: the cost comes out of the points, and the treasury isn't touched.
    EXPECT_EQ(finland().HighCommandPoints, 20);
    EXPECT_EQ(finland().TotalMoneySpent, 0);
    EXPECT_EQ(field.player("Sweden").MoneyAmount, 0) << "points become nobody's money";
    // No money was paid, so the unit must not claim a price.
    EXPECT_EQ(commander->GetPricePaid(), 0);
}

TEST_F(Economy, ResearchStartsWithWhatIsInProduction) {
    field.map().Date = Date(1941, 6, 1);
    std::vector<std::shared_ptr<Unit>> units;
    for (int i = 0; i < 70; ++i) {
        auto unit = units.emplace_back(std::make_shared<Unit>());
        unit->Name = QString("Class %1").arg(i);
        unit->Country = "Finland";
        // Class 0 has no date at all, Class 1 is due in the current month, and the others come a
        // month later. The first two are therefore researched from the start.
        unit->ProductionYear = int16_t(i == 0 ? 0 : 1941);
        unit->ProductionMonth = uint8_t(i == 1 ? 6 : i == 0 ? 0 : 7);
    }
    SetDefaultResearchPoints(finland(), units);
    EXPECT_EQ(finland().ListOfUnitsResearched, (std::vector<Symbol>{"Class 0", "Class 1"}));
    // Of the 70 classes 68 are still open, which gives two points. With 20 classes, 18 are open
    // and give one.
    EXPECT_EQ(finland().NumberOfAvailableResearchPoints, 2);
    units.resize(20);
    SetDefaultResearchPoints(finland(), units);
    EXPECT_EQ(finland().NumberOfAvailableResearchPoints, 1);
    // The second call must not enter the two classes again.
    EXPECT_EQ(finland().ListOfUnitsResearched.size(), 2u);

    // Taking up research spends the point at once, and cancelling gives it back.
    TakeUpResearch(finland(), *units[5]);
    EXPECT_EQ(finland().NumberOfAvailableResearchPoints, 0);
    EXPECT_TRUE(finland().IsResearching("Class 5"));
    CancelResearch(finland(), *units[5]);
    EXPECT_EQ(finland().NumberOfAvailableResearchPoints, 1);
    EXPECT_FALSE(finland().IsResearching("Class 5"));
}
