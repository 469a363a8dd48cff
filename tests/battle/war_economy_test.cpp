// Ten turns of a nation at war, decided through the functions that panels and the computer player share. What
// each question says beforehand is what the books show afterwards.
#include "battle/diplomacy/diplomacy.h"
#include "battle/nation/headquarters.h"
#include "battle/nation/technology.h"
#include "battle/purchase/basket.h"
#include "battle/purchase/loadouts.h"
#include "battle/turn/turn_manager.h"
#include "battle/unit_upgrade.h"
#include "core/players/turn.h"
#include "core/units/unit_catalogue.h"
#include "support/battlefield.h"
#include "support/own_catalogue.h"

#include <gtest/gtest.h>

namespace {

// The fixture keeps its own books beside the game's. The helpers that spend ask for the price
// first, act, and then hand that price to Pay, which fails if the treasury moved by any other sum.
class WarEconomy : public testing::Test, public OwnCatalogue {
  protected:
    WarEconomy() {
        Rules& rules = Rules::now();
        rules.policies = rules.research = rules.upkeep = rules.productionTakesTime = true;
        for (const auto& [name, price, year] : {std::tuple("Old tank", 200, 1938), {"New tank", 330, 1941}}) {
            Unit kind = Kinds::Tank();
            kind.CustomCost = price;
            kind.ProductionYear = int16_t(year);
            kind.ProductionMonth = 1;
            kind.EndUseYear = 1950;
            // The order counts: the test researches the entry at index 1, so the new tank has to
            // come second.
            UnitClasses::now().listOfAllUnits.push_back(std::make_shared<Unit>(add(kind, name)));
        }
        int column = 0;
        for (const char* name : {"Finland", "Sweden"}) {
            field.nation(name).town("Capital", column, 0);
            // The column moves on only after the town is set down, so the income lands on the same
            // hex: Finland's at column 0, Sweden's at column 1.
            field.at(column++, 0).MoneyProductionPerTurn = 300;
            field.player(name).Faction = Player::DEFAULT_FACTION;
        }
        finland.ListOfUnitsResearched = {"Old tank"};
        finland.NumberOfAvailableResearchPoints = 1;
        // Must equal the first value of books_, or the first Pay fails.
        finland.MoneyAmount = 2000;
        finland.HighCommandPoints = 60;
        finland.IsPlaying = finland.IsPlayingFirst = true;
        sweden.IsComputer = true;
        TakeTurn(finland);
        field.map().turnCount = 1;
        field.map().NumberOfDaysThatGoesByPerTurn = 7;
        field.map().DisableWeather = true;
    }

    // A negative sum is income, and zero claims that nothing was charged. From 2000, Pay(200)
    // expects 1800, and Pay(-300) after it expects 2100.
    void Pay(int32_t money) { EXPECT_EQ(finland.MoneyAmount, books_ -= money); }
    void BuyTanks(bool forWinter) {
        for (const auto& offer : FindOffers({finland, &basket_}, "FilterTank", "Finland")) {
            if (forWinter) ToggleLoadout({finland, &basket_}, *offer, Loadout::Winter);
            AddToBasket(finland, basket_, *offer);
        }
        const int32_t cost = GetBasketCost(basket_).money;
        EXPECT_GT(cost, 0);
        EXPECT_EQ(AskBuyBasket(finland, basket_).text(), "");
        BuyBasket(finland, basket_);
        Pay(cost);
    }
    void Upgrade() {
        const std::shared_ptr<Unit> tank = finland.ListOfUnits.front();
        const Customer customer{finland, nullptr, tank.get()};
        const auto offers = FindOffers(customer, "FilterTank", "Finland");
        const auto better = std::find_if(offers.begin(), offers.end(),
                                         [](const auto& offer) { return offer->Name == "New tank"; });
        // Leaves the helper before end() would be dereferenced. It also fails if research hasn't
        // opened the new tank by now.
        ASSERT_NE(better, offers.end());
        // Asked before the upgrade, because the price depends on the tank as it still is.
        const int32_t cost = GetUpgradeCost(*tank, **better).money;
        EXPECT_GT(cost, 0);
        EXPECT_TRUE(UpgradeUnit(tank, **better));
        Pay(cost);
    }
    void Adopt(Policies::Type type) {
        const auto policy = Policies::GetPolicy(type);
        const int32_t points = finland.HighCommandPoints;
        EXPECT_TRUE(AdoptPolicy(finland, policy));
        EXPECT_EQ(finland.HighCommandPoints, points - policy->HighCommandPointsCost);
        Pay(0);
    }
    // Two turns make a round, Finland's and then Sweden's. The income is read afterwards, when it
    // is the sum that this round has credited.
    void EndRound() {
        TurnManager::instance->NextTurn();
        TurnManager::instance->NextTurn();
        EXPECT_EQ(Turn::now().currPlayer, &finland);
        Pay(-finland.turnIncome);
    }

    Battlefield field{4, 3};
    // The comma runs nation() first and then binds the reference to what player() returns. The
    // field has to be declared above, since members are initialised in that order.
    Player& finland = (field.nation("Finland"), field.player("Finland"));
    Player& sweden = (field.nation("Sweden"), field.player("Sweden"));

  private:
    Basket basket_;
    int32_t books_ = 2000;
};

}  // namespace

TEST_F(WarEconomy, BooksAreRightToTheLastCoin) {
    for (int turn = 1; turn <= 10; ++turn) {
        SCOPED_TRACE(turn);
        // Turns 1, 4, 7 and 10 buy; of these, 4 and 10 are even and take the winter loadout.
        if (turn % 3 == 1) BuyTanks(turn % 2 == 0);
        if (turn == 2) {
            // No Pay follows, so money taken for research would show as a mismatch in EndRound.
            EXPECT_TRUE(StartResearch(finland, *UnitClasses::now().listOfAllUnits[1]));
        }
        if (turn == 3) {
            EXPECT_FALSE(DeclareWar(finland, sweden).areRefused());
            Pay(0);
            Adopt(Policies::Type::Armoured_focus);
        }
        if (turn == 8) {
            const Terms terms = SignPeace(finland, sweden);
            EXPECT_FALSE(terms.areRefused()) << terms.refusal.toStdString();
            EXPECT_FALSE(finland.IsAtWarWith(&sweden));
            Pay(terms.price);
        }
        // Research begun on turn 2 has had eight rounds of seven days by now.
        if (turn == 10) Upgrade();
        EndRound();
    }
    // Checks the game's running totals against the treasury, without the help of books_.
    EXPECT_EQ(finland.MoneyAmount, 2000 + finland.TotalMoneyEarned - finland.TotalMoneySpent);
}
