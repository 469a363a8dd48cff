/*
 * Checks what a nation earns and how many men it can raise, on a field whose one town is reached
 * through tile() and held by finland(). The tests set the figures of that town, the nation's
 * policies and its wars, and then ask the nation to calculate. What a test sets early still holds
 * in its later steps, so their order matters.
 */
#include "support/one_town.h"

namespace {

using Type = Policies::Type;

using Economy = OneTown;

struct Yield {
    const char* what;
    int production;
    int occupiedProduction = 0;  // unless it is 0, the town is another country's
    std::vector<Type> policies;
    int income;  // in war
    int loss = 0;
    const char* name = "City";
    int turnsAtLowProduction = 0;
};

}  // namespace

TEST_F(Economy, TownsPayByStateAndPolicy) {
    // With both occupation policies the town earns 4 + 2 = 6, as with Balanced_Approach alone,
    // although Forced_labor, worth 3, was adopted first. Total_mobilization adds a quarter, which
    // is rounded before it is added: 10 + 2 and 14 + 4.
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
    // At peace the incomes below would be halved.
    field.war("Finland", "Soviet Union");
    for (const Yield& c : cases) {
        SCOPED_TRACE(c.what);
        finland().ListActivePolicies.clear();
        for (const Type type : c.policies) field.policy("Finland", type);
        tile().Name = c.name;
        tile().MoneyProductionPerTurn = int16_t(c.production);
        tile().OccupiedMoneyProductionPerTurn = int16_t(c.occupiedProduction);
        tile().OriginalCountryOwner = c.occupiedProduction ? "Sweden" : "Finland";
        tile().NumberOfTurnsAtLowProd = uint8_t(c.turnsAtLowProduction);
        EXPECT_EQ(finland().CalculateTurnIncome(), c.income);
        // The rows share one player, so the 0 expected after a destroyed town also shows that the
        // loss is counted anew at each call.
        EXPECT_EQ(finland().tilesDestroyedIncomeLoss, c.loss);
    }
}

TEST_F(Economy, IncomeOfTheNation) {
    tile().MoneyProductionPerTurn = 10;
    tile().NumberOfTurnsSinceVPGotCaptured = 9;
    EXPECT_EQ(finland().CalculateTurnIncome(), 5) << "halved at peace";
    // The base is taken before peace halves it.
    EXPECT_EQ(finland().baseIncome, 10);
    finland().IsComputer = true;
    finland().Faction = "Neutral";
    EXPECT_EQ(finland().CalculateTurnIncome(), 2) << "and again for a neutral computer";

    // The faction stays "Neutral", which costs a person nothing.
    finland().IsComputer = false;
    field.war("Finland", "Sweden");
    finland().IncomeModifier = 5;
    tile().MoneyProductionPerTurn = 7;
    // The modifier counts in tenths: 7 * 5 / 10.
    EXPECT_EQ(finland().CalculateTurnIncome(), 3) << "3.5 truncated";
    finland().FixedIncome = 2'000'000'000;
    finland().BonusIncome = 2'000'000'000;
    // The sum of 4,000,000,000 does not fit, so it stops at the limit instead of wrapping round.
    EXPECT_EQ(finland().CalculateTurnIncome(), INT32_MAX);

    // Sweden burns what it loses.
    finland().FixedIncome = finland().BonusIncome = 0;
    tile().OriginalCountryOwner = "Sweden";
    tile().OccupiedMoneyProductionPerTurn = 8;
    field.policy("Sweden", Type::Scorched_earth);
    // Nine turns after the capture the town pays 8 * 5 / 10 again; three turns after it, still
    // nothing.
    EXPECT_EQ(finland().CalculateTurnIncome(), 4);
    tile().NumberOfTurnsSinceVPGotCaptured = 3;
    EXPECT_EQ(finland().CalculateTurnIncome(), 0);
}

TEST_F(Economy, MaximumManpower) {
    tile().Manpower = 1000;
    finland().Country = tile().OriginalCountryOwner = "Italy";
    field.map().NumberOfDaysThatGoesByPerTurn = 30;
    field.map().turnCount = 3;
    EXPECT_EQ(finland().CalculateMaxManpower(), 520);
    field.war("Finland", "Sweden");
    // Peace had halved this figure too.
    EXPECT_EQ(finland().CalculateMaxManpower(), 1040);
    finland().Country = tile().OriginalCountryOwner = "Finland";
    EXPECT_EQ(finland().CalculateMaxManpower(), 1020) << "minor nations grow at half the rate";
    field.policy("Finland", Type::Conscription2);
    // The policy adds a fifth: 1020 * 1.2.
    EXPECT_EQ(finland().CalculateMaxManpower(), 1224);

    tile().OriginalCountryOwner = "Sweden";
    tile().EditorOverwrite_manpower = 12;
    field.map().NumberOfDaysThatGoesByPerTurn = 0;
    finland().ListActivePolicies.clear();
    // The editor's 12 stands in for the 1000, and a foreign town gives only a part of it.
    EXPECT_EQ(finland().CalculateMaxManpower(), 2);
}
