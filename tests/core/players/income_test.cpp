/*
 * Checks income on a world where Finland holds two towns, its own Viipuri and the formerly Swedish
 * Kiruna. The fixture lists both as victory points and puts Finland at war with Sweden, and the
 * tests then change one condition after another. The same yields are looked at three ways: as the
 * nation's sum, as the readout for one place, and as the price of a place. RaiseIncome() is
 * checked apart from the towns, since it changes only the modifier.
 */
#include "battle/campaign.h"
#include "core/players/policy.h"
#include "core/players/town_yield.h"
#include "core/world/towns.h"
#include "support/fresh_settings.h"
#include "support/world.h"

#include <gtest/gtest.h>

namespace {

class Incomes : public testing::Test {
  protected:
    Incomes() {
        world.town("Viipuri", 0, 0).town("Kiruna", 1, 1);
        world.at(1, 1).OriginalCountryOwner = "Sweden";
        for (size_t i = 0; i < 2; ++i) {
            Tile& town = world.at(int(i), int(i));
            town.MoneyProductionPerTurn = 20;
            town.OccupiedMoneyProductionPerTurn = 8;
            town.NumberOfTurnsSinceVPGotCaptured = 1;
            // The list holds pointers into the world's own tiles, so the world must outlive their
            // use.
            Towns::now().victoryPoints.push_back(&town);
        }
        Rules::now().policies = true;
        // A new player has no set here at all; assigning one is what lets a test call clear() on
        // it later.
        finland.PlayersAtWar = OrderedSet<Symbol>{"Sweden"};
        finland.FixedIncome = 3;
    }
    void adopt(Player& player, Policies::Type type) {
        player.ListActivePolicies.push_back(std::make_shared<Policy>());
        player.ListActivePolicies.back()->Type = type;
    }

    FreshSettings freshSettings;
    World world{3, 3};
    // Built from world, so it must stay declared after it.
    Player& finland = world.nation("Sweden").nation("Finland").player("Finland");
};

}  // namespace

TEST_F(Incomes, TownsPayByOwnerStateAndPolicies) {
    // Kiruna pays its occupied 8 and not its full 20; the 3 is the fixed income.
    EXPECT_EQ(finland.CalculateTurnIncome(), 3 + 20 + 8);
    finland.IncomeModifier = 15;
    // The modifier scales the towns, 28 * 15 / 10 = 42, but not the fixed income.
    EXPECT_EQ(finland.CalculateTurnIncome(), 3 + 42);
    finland.IncomeModifier = 10;

    world.at(0, 0).NumberOfTurnsAtLowProd = 2;
    EXPECT_EQ(finland.CalculateTurnIncome(), 3 + 8);
    EXPECT_EQ(finland.baseIncome, 3 + 20 + 8) << "as if nothing were destroyed";
    adopt(finland, Policies::Type::Minimized_destruction);
    EXPECT_EQ(finland.CalculateTurnIncome(), 3 + 10 + 8);

    adopt(finland, Policies::Type::Forced_labor);
    adopt(finland, Policies::Type::Partial_mobilization);
    // Viipuri pays 10 + 2 and Kiruna 8 + 6 + 2. Both get the same 2 for mobilization, although one
    // is half destroyed and the other occupied.
    EXPECT_EQ(finland.CalculateTurnIncome(), 3 + 10 + 2 + 8 + 6 + 2);
    adopt(world.player("Sweden"), Policies::Type::Scorched_earth);
    // Sweden's policy takes everything Kiruna paid, the additions included.
    EXPECT_EQ(finland.CalculateTurnIncome(), 3 + 10 + 2);
    finland.PlayersAtWar->clear();
    // Peace halves the fixed income as well: 15 / 2, cut to 7.
    EXPECT_EQ(finland.CalculateTurnIncome(), 7) << "half in peace";
}

TEST_F(Incomes, CampaignsPayComputersByDifficulty) {
    const struct {
        int difficulty;
        uint8_t stored, least, earns;
    } cases[] = {{1, 10, 5, 5},   {1, 15, 5, 15},  {1, 2, 5, 5},   {2, 10, 10, 10},
                 {3, 10, 20, 20}, {3, 25, 20, 25}, {4, 29, 30, 30}};
    for (const auto& one : cases) {
        Rules::now().difficulty = one.difficulty;
        finland.IsComputer = true;
        finland.IncomeModifier = one.stored;
        // The higher of the two figures wins, except that a stored 10 at difficulty 1 gives way to
        // the lower 5.
        RaiseIncome(finland, one.least);
        EXPECT_EQ(finland.IncomeModifier, one.earns) << one.difficulty << ' ' << int(one.stored);
    }
    finland.IsComputer = false;
    finland.IncomeModifier = 10;
    RaiseIncome(finland, 20);
    EXPECT_EQ(finland.IncomeModifier, 10) << "a person earns what the land yields";
}

TEST_F(Incomes, PlayersReadWhatAPlaceYields) {
    const auto read = [](Tile& tile) {
        tile.MoneyProductionPerTurn = 10;
        tile.OccupiedMoneyProductionPerTurn = 5;
        const ProductionReadout yield = ReadProduction(tile);
        EXPECT_EQ(yield.full, 10);
        return yield.now;
    };
    Tile& home = world.at(0, 0);
    Tile& occupied = world.at(1, 1);
    EXPECT_EQ(read(home), 10);
    adopt(finland, Policies::Type::Balanced_Approach);
    // The addition of 2.5 is rounded to 2 before it joins the 5; rounding the sum of 7.5 would
    // give 8.
    EXPECT_EQ(read(occupied), 7) << "halves go to the even number";
    home.NumberOfTurnsAtLowProd = 1;
    EXPECT_EQ(read(home), 0);
    adopt(finland, Policies::Type::Minimized_destruction);
    EXPECT_EQ(read(home), 5);
    adopt(finland, Policies::Type::Total_mobilization);
    // The quarter is taken from the full 10, not from the 5 that is left: 5 + 2.
    EXPECT_EQ(read(home), 7);
}

TEST_F(Incomes, APlaceWithoutIncomeCostsItsHoldersWholeIncome) {
    Tile& poor = world.nation("Finland").town("Petsamo", 2, 2).at(2, 2);
    // Finland's income from the fixture: 3 + 20 + 8.
    EXPECT_EQ(poor.GetRequestOwnershipCost(world.player("Sweden")), 31);
}
