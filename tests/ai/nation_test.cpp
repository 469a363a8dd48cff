#include "ai/nation/market.h"
#include "ai/opponent.h"

TEST(Wars, FollowHistoryAndStrength) {
    const struct {
        const char* attacker;
        const char* target;
        Date date;
        int32_t strength;  // of the target's one
        bool attacks;
    } cases[] = {{"Nazi Germany", "Denmark", {1940, 3, 31}, 10, false},
                 {"Nazi Germany", "Denmark", {1940, 4, 1}, 10, true},
                 {"Nazi Germany", "Denmark", {1940, 4, 1}, 1, false},
                 {"Soviet Union", "Finland", {1941, 6, 1}, 10, false},
                 {"Soviet Union", "Finland", {1941, 6, 2}, 10, true},
                 {"Italy", "Greece", {1940, 10, 28}, 0, true},
                 {"Italy", "Sweden", {1940, 10, 28}, 10, false}};
    for (const auto& one : cases) {
        World world(1, 1);
        world.nation(one.attacker).nation(one.target);
        world.map().Date = one.date;
        PlayerSettings::Instance().ISHistoricalFocus = true;
        Player& attacker = world.player(one.attacker);
        attacker.isAlliedWithCurrentPlayer = true;
        Situation situation;
        situation.player = &attacker;
        situation.incomes.insert(&attacker, 100 * one.strength);
        situation.incomes.insert(&world.player(one.target), 100);
        EXPECT_EQ(ShouldWeAttackPlayer(situation, one.target), one.attacks)
            << one.attacker << one.target << one.date.toIsoText().toStdString();
    }
    PlayerSettings::Instance() = PlayerSettings();
}

TEST(Purchases, GoByWhatTheNationCanKeep) {
    Opponent field({"AB"});
    field.us().baseIncome = 100;
    field.us().MoneyAmount = 1000;
    EXPECT_FLOAT_EQ(GetUpkeepThresholdForAcceptingNewUnits(field.us()), 0.95f);
    field.us().MoneyAmount = 100;
    EXPECT_FLOAT_EQ(GetUpkeepThresholdForAcceptingNewUnits(field.us()), 0.60f);
    field.situation().currentUpkeepCost = 50;
    EXPECT_FLOAT_EQ(GetUpkeepToBaseIncomeRatio(field.situation(), field.us()), 0.5f);
}

TEST(Purchases, AtWarTheNationBuysAndPutsTheReserveBesideTheThreatenedTown) {
    Opponent field({"A.C.E"});
    field.terrain("City", 0, 0);
    field.town('A', field.us());
    field.town('E', field.enemy());
    field.hex('A').OriginalCountryOwner = "Soviet Union";
    field.hex('A').NumberOfTurnsSinceVPGotCaptured = 100;
    field.hex('E').MoneyProductionPerTurn = 100;
    field.theirs(Kinds::Infantry(), 'C');
    field.us().MoneyAmount = 5000;
    field.map().Date = Date(1941, 1, 1);
    Session::now().currentPlayerVPs = {&field.at('A')};
    PlayerSettings::Instance().DifficultyLevel = 2;
    const auto rifles = std::make_shared<Unit>(Kinds::Infantry());
    rifles->Name = "Rifles";
    rifles->Country = "Soviet Union";
    rifles->CustomCost = 100;
    rifles->ProductionYear = 1940;
    rifles->ProductionMonth = 1;
    rifles->EndUseYear = 1960;
    rifles->AvailabilityOption = AvailabilityOptions::ALL;
    Session::now().listOfAllUnits = {rifles};
    CheckWinningWar(field.situation());
    PerformPurchases(field.situation(), false);
    EXPECT_FALSE(field.us().ListOfUnits.empty());
    EXPECT_LT(field.us().MoneyAmount, 5000);
    ASSERT_TRUE(field.hex('A').GroundUnit);
    EXPECT_EQ(field.hex('A').GroundUnit->Name, "Rifles");
}
