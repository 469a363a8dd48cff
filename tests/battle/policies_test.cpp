/*
 * Checks which policies are offered for a year and a set of rules, and what adopting, replacing
 * and dropping them does to a player's points. The fixture switches the rules on and sets the date
 * to 1943 first, because the offer depends on both.
 */
#include "battle/nation/headquarters.h"
#include "support/battlefield.h"

#include <gtest/gtest.h>

namespace {

using Type = Policies::Type;

class PoliciesTest : public testing::Test {
  protected:
    PoliciesTest() {
        rules.policies = rules.research = rules.upkeep = rules.manpower = rules.partisans =
            rules.productionTakesTime = true;
        offer(1943);
    }
    // Returns how many policies are on offer after the date has changed.
    size_t offer(int year) {
        field.map().Date = Date(year, 1, 1);
        return Policies::GetAllPolicies().size();
    }
    void hold(Type type) { AddPolicy(player, Policies::GetPolicy(type)); }

    // Declared before player, which is taken from it; members are initialized in this order.
    Battlefield field{2, 2};
    Player& player = field.nation("Finland").player("Finland");
    Rules& rules = Rules::now();
};

}  // namespace

TEST_F(PoliciesTest, AreOfferedByYearAndRulesCheapestFirst) {
    EXPECT_EQ(offer(1899), 59u);
    EXPECT_EQ(offer(1943), 71u);
    QStringList first;
    for (size_t i = 0; i < 4; ++i) first << Policies::GetAllPolicies()[i]->Name;
    EXPECT_EQ(first,
              QStringList({"Magnetic mines", "Efficient workers", "Improved RADARs", "Highlands experts"}));
    rules.manpower = false;
    // Four fewer than the 71 above: without manpower its policies disappear, and looking one up
    // gives null.
    EXPECT_EQ(offer(1943), 67u);
    EXPECT_EQ(Policies::GetPolicy(Type::Conscription1), nullptr);
}

TEST_F(PoliciesTest, OneOfEachCategory) {
    hold(Type::Conscription1);
    hold(Type::Military_scientists_2);
    EXPECT_EQ(player.NumberOfAvailableResearchPoints, 2);
    player.HighCommandPoints = 100;
    PurchasePolicy(player, Policies::GetPolicy(Type::Conscription2));
    // Buying a policy that is already held costs nothing: 100 points less 75 leaves 25.
    PurchasePolicy(player, Policies::GetPolicy(Type::Conscription2));
    EXPECT_EQ(player.HighCommandPoints, 25) << "paid once";
    EXPECT_FALSE(player.HasPolicy(Type::Conscription1));
    EXPECT_TRUE(player.HasPolicy(Policies::Categories::Conscription));
    hold(Type::Industrial_overtime);
    // Industrial overtime has taken the scientists' place, and their two research points go with
    // them.
    EXPECT_EQ(player.NumberOfAvailableResearchPoints, 0);
    // Held policies stop counting while the rule is off.
    rules.policies = false;
    EXPECT_FALSE(player.HasPolicy(Type::Conscription2));
}

TEST_F(PoliciesTest, FlexibilityRefundsWhatIsDropped) {
    hold(Type::Strategic_Flexibility);
    hold(Type::Conscription2);
    // Dropped while flexibility is still held, which is what brings the refund. Flexibility itself
    // returns nothing, however often it is removed.
    RemovePolicy(player, Type::Conscription2);
    EXPECT_EQ(player.HighCommandPoints, 22);
    RemovePolicy(player, Type::Strategic_Flexibility);
    RemovePolicy(player, Type::Strategic_Flexibility);
    EXPECT_EQ(player.HighCommandPoints, 22);
}
