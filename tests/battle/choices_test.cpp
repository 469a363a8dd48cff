// Policies and research, asked for and ordered without their panels.
#include "battle/nation/headquarters.h"
#include "battle/nation/technology.h"
#include "core/units/unit_catalogue.h"
#include "support/battlefield.h"

#include <gtest/gtest.h>

namespace {

using Type = Policies::Type;

// Gives one player, Finland, a small catalogue of tanks and turns each refusal into text that can
// be compared. Policies and research are both switched on, and a test may switch one off again.
class Choices : public testing::Test {
  protected:
    Choices() {
        Rules::now().policies = Rules::now().research = true;
        field.map().NumberOfDaysThatGoesByPerTurn = 7;
        // The first pair is spelled out to give the list its type, and the braces after it convert
        // to that. The order matters, since old() and newer() pick by position.
        for (const auto& [name, year] : {std::pair("Old", 1936), {"New", 1942}, {"Other new", 1942}}) {
            auto unit = std::make_shared<Unit>(Kinds::Tank());
            unit->Name = name;
            unit->Country = "Finland";
            unit->ProductionYear = int16_t(year);
            unit->ProductionMonth = 1;
            UnitClasses::now().listOfAllUnits.push_back(unit);
        }
    }
    // The type must be among the current offers, as the result of the search is used directly. The
    // shared pointer is copied out before the local list of offers ends.
    std::shared_ptr<Policy> offer(Type type) {
        const auto offers = OfferPolicies(player);
        return *std::ranges::find(offers, type, &Policy::Type);
    }
    std::string ask(Type type) {
        const char* reason = AskAdoptPolicy(player, *offer(type)).reason;
        // No reason means the step is allowed. A std::string can't be built from a null pointer,
        // so null becomes empty text.
        return reason ? reason : "";
    }
    std::string ask(const Unit& unit) {
        const char* reason = AskResearch(player, unit).reason;
        return reason ? reason : "";
    }

    Battlefield field{2, 2};
    Player& player = field.nation("Finland").player("Finland");
    const Unit& old() { return *UnitClasses::now().listOfAllUnits[0]; }
    const Unit& newer() { return *UnitClasses::now().listOfAllUnits[1]; }
};

}  // namespace

TEST_F(Choices, PoliciesAreAdoptedForPointsOnly) {
    EXPECT_EQ(ask(Type::Winter_soldiers), "") << "the north knows winter for nothing";
    EXPECT_EQ(ask(Type::Urban_tactics), "error-not enough hq points");
    EXPECT_FALSE(AdoptPolicy(player, offer(Type::Urban_tactics)));
    EXPECT_TRUE(AdoptPolicy(player, offer(Type::Winter_soldiers)));
    EXPECT_EQ(ask(Type::Winter_soldiers), "refusal.policy held");

    // 60 points less the price of 50 leave 10.
    player.HighCommandPoints = 60;
    EXPECT_TRUE(AdoptPolicy(player, offer(Type::Urban_tactics)));
    EXPECT_EQ(player.HighCommandPoints, 10);
    // Puts a bare policy with only type and category in place of the full one, as loading does, so
    // the name has to be looked up again.
    player.ListActivePolicies.back() = std::make_shared<Policy>(
        Policy{.Type = Type::Urban_tactics, .Category = Policies::Categories::Military_tactics});
    EXPECT_EQ(FindHeldPolicy(player, Policies::Categories::Military_tactics)->Name, "Urban tactics")
        << "also from a save, which has no names";
    // What was free for Finland has a price for Germany, and the 10 points left don't cover it.
    player.Country = "Germany";
    EXPECT_EQ(ask(Type::Winter_soldiers), "error-not enough hq points");
}

TEST_F(Choices, DroppingPaysWhatWasPromised) {
    AddPolicy(player, offer(Type::Strategic_Flexibility));
    const auto policy = offer(Type::Urban_tactics);
    AddPolicy(player, policy);
    // Read before the drop, while the policy is still held. AddPolicy takes no points, so the
    // balance starts at 0 and ends at exactly the promised 15.
    const int promised = GetPolicyRefund(player, *policy);
    DropPolicy(player, *policy);
    EXPECT_EQ(player.HighCommandPoints, promised);
    EXPECT_EQ(promised, 15);
    EXPECT_EQ(GetPolicyRefund(player, *offer(Type::Strategic_Flexibility)), 0);

    AddPolicy(player, offer(Type::Military_scientists_1));
    Rules::now().research = false;
    player.HighCommandPoints = 100;
    const auto training = offer(Type::Army_training);
    // The forecast must be taken before adoption. With research off, the held policy is no longer
    // among the offers, yet the forecast has to reckon with it.
    const int left = GetPointsAfter(player, *training);
    EXPECT_TRUE(AdoptPolicy(player, training));
    EXPECT_EQ(player.HighCommandPoints, left) << "what it replaces isn't offered any more";

    // The forecast must allow for the points limit as well as the price. The second round starts
    // from whatever balance the first has left.
    player.ListActivePolicies = {offer(Type::Bigger_command_centers)};
    player.HighCommandPoints = 200;
    for (const Type type : {Type::Magnetic_mines, Type::Efficient_workers}) {
        const int after = GetPointsAfter(player, *offer(type));
        EXPECT_TRUE(AdoptPolicy(player, offer(type)));
        EXPECT_EQ(player.HighCommandPoints, after) << "the limit has fallen";
    }
    player.ListActivePolicies = {offer(Type::Bigger_command_centers)};
    // 150 points are below the limit while the policy is held, and count as full once it is gone.
    player.HighCommandPoints = 150;
    EXPECT_FALSE(AreHQPointsFull(player));
    DropPolicy(player, *offer(Type::Bigger_command_centers));
    EXPECT_TRUE(AreHQPointsFull(player));
}

TEST_F(Choices, ResearchGoesYearByYearWithAPointEach) {
    EXPECT_EQ(ask(old()), "refusal.no research point");
    player.NumberOfAvailableResearchPoints = 2;
    EXPECT_EQ(ask(newer()), "error-need research all previous");
    EXPECT_TRUE(StartResearch(player, old()));
    EXPECT_FALSE(StartResearch(player, old())) << "it is under way";
    // A design under way doesn't count as researched, so the later year still waits.
    EXPECT_EQ(ask(newer()), "error-need research all previous");

    // Finishes the old tank by hand: it leaves the running research and enters the list of
    // finished names. Its point stays spent, so starting the next one brings the 2 points down to
    // 0.
    player.CurrentUnitsResearch->clear();
    player.ListOfUnitsResearched.push_back("Old");
    EXPECT_TRUE(StartResearch(player, newer())) << "those of the same year don't wait for each other";
    EXPECT_EQ(player.NumberOfAvailableResearchPoints, 0);
    CancelResearch(player, newer());
    // The second cancellation finds nothing under way and must not pay again, so the balance is 1
    // and not 2.
    CancelResearch(player, newer());
    EXPECT_EQ(player.NumberOfAvailableResearchPoints, 1);
    EXPECT_GT(GetResearchTurns(player, newer()), 1);
}
