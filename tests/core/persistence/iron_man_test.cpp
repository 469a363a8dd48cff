/*
 * Checks which reasons speak against the iron man mode. The fixture builds a game that qualifies,
 * and each test then spoils or repairs parts of it and compares the list of reasons.
 */
#include "support/active_mods.h"
#include "support/fresh_settings.h"
#include "support/world.h"

#include <gtest/gtest.h>

namespace {

using Reasons = InvalidIronManReasons;

class IronMan : public testing::Test {
  protected:
    IronMan() {
        rules.fogOfWar = rules.complexSupplies = rules.weather = rules.zoneOfControl = rules.upkeep =
            rules.productionTakesTime = rules.historicalFocus = true;
        rules.difficulty = 2;
        world.nation("Finland").nation("Soviet Union");
        world.player("Soviet Union").IsComputer = true;
        world.map().IsOfficial = true;
    }
    std::vector<Reasons> reasons() {
        std::vector<Reasons> against;
        const bool isOn = world.game.IsIronManModeON(against);
        // Each call also checks that the answer is yes exactly when no reason is listed.
        EXPECT_EQ(isOn, against.empty());
        return against;
    }
    FreshSettings freshSettings;
    World world{2, 2};
    // Refers to the rules in force, so a test's changes reach the game at once.
    Rules& rules = Rules::now();
};

}  // namespace

TEST_F(IronMan, AsksForEveryRuleAndAFairSetup) {
    EXPECT_EQ(reasons(), std::vector<Reasons>{});
    rules.difficulty = 1;
    rules.upkeep = false;
    world.game.violatedIronmanRule = true;
    world.map().IsOfficial = false;
    // The reasons have an order of their own: the difficulty was changed first but comes second.
    EXPECT_EQ(reasons(), (std::vector{Reasons::VIOLATED_RULE, Reasons::DIFFICULTY, Reasons::UPKEEP,
                                      Reasons::OFFICIAL_MAP}));
}

TEST_F(IronMan, HumansOfHostileIdeologiesAndHandicapsDontCount) {
    const std::vector setup{Reasons::SCENARIO_SETUP};
    world.nation("Poland");
    EXPECT_EQ(reasons(), setup) << "a democracy beside Finland";
    world.player("Poland").Ideology = "Fascism";
    EXPECT_EQ(reasons(), std::vector<Reasons>{});
    world.player("Finland").IncomeModifier = 12;
    EXPECT_EQ(reasons(), setup);
    world.player("Finland").IncomeModifier = 8;
    // It isn't enough that the human gets less than the computer: 8 against 9 is still refused.
    world.player("Soviet Union").IncomeModifier = 9;
    EXPECT_EQ(reasons(), setup);
}

TEST_F(IronMan, ModsThatChangeRulesDontCount) {
    ActiveMods mods;
    // A mod with nothing but a name is no obstacle; the added country below is.
    mods.add().Name = "Flags";
    EXPECT_EQ(reasons(), std::vector<Reasons>{});
    mods.add().CustomCountries.ListOfCustomCountries = {"Atlantis"};
    EXPECT_EQ(reasons(), std::vector{Reasons::MODS});
}
