// The boards on which a nation decides, as a person uses them.
#include "core/units/unit_catalogue.h"
#include "host/input.h"
#include "support/battlefield.h"
#include "support/own_catalogue.h"
#include "ui/battle/nations/policies_menu.h"
#include "ui/battle/nations/research_menu.h"
#include "ui/battle/units/upgrade_panel.h"
#include "ui/dialogs.h"

#include <gtest/gtest.h>

namespace {

// Holds what the tests share: a small map, a person on turn with the three rules switched on, and
// money and points to spend. A board is opened through its singleton, a slot is pressed, and the
// question that follows is answered. The tests then look at both the board and the player, so that
// a display which runs ahead of the game is noticed.
class Decisions : public testing::Test, public OwnCatalogue {
  protected:
    Decisions() {
        Rules& rules = Rules::now();
        rules.policies = rules.research = rules.manpower = true;
        TakeTurn(player);
        field.map().NumberOfDaysThatGoesByPerTurn = 7;
        player.HighCommandPoints = 100;
        player.MoneyAmount = 1000;
    }
    // Enters a tank in the catalogue and puts the same entry into the list of all units. It takes
    // units->back() for the one just added, so nothing may come between the two calls.
    void make(const char* name, int year, int price = 100) {
        Unit kind = Kinds::Tank();
        kind.ProductionYear = int16_t(year);
        kind.ProductionMonth = 1;
        // Lies after the latest date used here, 1992, so no unit is out of use in a test.
        kind.EndUseYear = 2050;
        kind.CustomCost = price;
        add(kind, name);
        UnitClasses::now().listOfAllUnits.push_back(units->back());
    }
    PolicySlotGO& slotOf(Policies::Type type) {
        for (PolicyCategory& category : PoliciesMenu::instance->categories) {
            for (PolicySlotGO& slot : category.slots_) {
                if (slot.policy->Type == type) return slot;
            }
        }
        // A policy that isn't on the board ends the test with an exception, as there is no slot to
        // which a reference could be returned.
        throw std::out_of_range("it isn't offered");
    }
    // The mouse has to move before the button is hovered: a hover under a resting pointer changes
    // nothing on the board.
    void pointAt(Button& button) {
        Input::MoveMouse(Input::MousePosition() + QPointF(9, 0));
        button.SetHovered(true);
    }
    // Points at the button first, as a mouse does.
    template <typename Slot>
    void press(Slot& slot) {
        // Without the hover the first click on a policy would only show it. The template serves
        // policies and units alike, since both slots have a button.
        slot.button.SetHovered(true);
        slot.button.Click();
    }
    // Needs an open question: active is used without a check.
    void answer() { ConfirmationWindowGO::active->yes_button.Click(); }
    // Each column's year and the units in it.
    std::string timeline(int year) {
        field.map().Date = Date(year, 1, 1);
        ResearchMenu& research = *ResearchMenu::instance;
        // A board left open by an earlier call is closed first, so that it opens anew for the date
        // just set.
        if (research.shown()) research.Hide();
        research.ManageTechTreePanel();
        research.SelectFilter("FilterTank");
        QStringList columns;
        for (ResearchYear& column : research.years) {
            QString text = column.year.text();
            for (ResearchUnitSlot& slot : column.units) text += ' ' + slot.unitName_text.text();
            // Columns without units are left out, except the first. For 1863 no unit fits, and the
            // text is still "1861 … 1864".
            if (column.units.size() > 0 || columns.isEmpty()) columns << text;
        }
        return (columns.join(", ") + " … " + research.years[research.years.size() - 1].year.text())
            .toStdString();
    }

    // Must stand before player, which is initialised from it.
    Battlefield field{3, 3};
    Player& player = field.nation("Finland").player("Finland");
};

}  // namespace

TEST_F(Decisions, PoliciesAreAskedForAndReplaceEachOther) {
    PoliciesMenu& board = *PoliciesMenu::instance;
    board.ManagePoliciesPanel();
    press(slotOf(Policies::Type::Desert_rats));
    EXPECT_FALSE(player.HasPolicy(Policies::Type::Desert_rats)) << "not before the answer";
    answer();
    EXPECT_TRUE(slotOf(Policies::Type::Desert_rats).isHeld);
    // What is left of the 100 points after the first policy doesn't pay for this one.
    EXPECT_TRUE(slotOf(Policies::Type::Forest_tactics).isTooExpensive);

    press(slotOf(Policies::Type::Urban_tactics));
    EXPECT_EQ(board.replacedName.text(), "Replaces: Desert rats");
    answer();
    EXPECT_FALSE(player.HasPolicy(Policies::Type::Desert_rats));
    EXPECT_EQ(player.HighCommandPoints, 0);
    // Pressing a policy that is already held asks whether to give it up.
    press(slotOf(Policies::Type::Urban_tactics));
    answer();
    EXPECT_TRUE(player.ListActivePolicies.empty());
}

TEST_F(Decisions, AFingersFirstTouchOnlyShows) {
    PoliciesMenu::instance->ManagePoliciesPanel();
    // A click without a hover before it counts as a touch. The first shows the policy, the second
    // asks.
    slotOf(Policies::Type::Urban_tactics).button.Click();
    EXPECT_FALSE(ConfirmationWindowGO::active);
    slotOf(Policies::Type::Urban_tactics).button.Click();
    EXPECT_TRUE(ConfirmationWindowGO::active);
}

TEST_F(Decisions, ThePointerShowsWhatItRestsOnAndNothingElse) {
    PoliciesMenu& board = *PoliciesMenu::instance;
    board.ManagePoliciesPanel();
    const QString before = board.policyName.text();
    Button& passed = slotOf(Policies::Type::Urban_tactics).button;
    pointAt(passed);
    // The pointer leaves after 0.02 seconds, too soon to count as resting. The 0.2 seconds that
    // follow would bring a late display to light.
    Host::Frame(0.02);
    passed.SetHovered(false);
    Host::RunFor(0.2);
    EXPECT_EQ(board.policyName.text(), before);
    passed.SetHovered(true);  // a dialog above the button has closed
    Host::RunFor(0.2);
    EXPECT_EQ(board.policyName.text(), before);
    // The same 0.2 seconds are enough once the mouse has really moved, so the checks above didn't
    // merely wait too briefly.
    pointAt(slotOf(Policies::Type::Desert_rats).button);
    Host::RunFor(0.2);
    EXPECT_EQ(board.policyName.text(), "Desert rats");
}

TEST_F(Decisions, BoardsStayShutWhileAComputerPlaysOrTheRuleIsOff) {
    player.IsComputer = true;
    PoliciesMenu::instance->ManagePoliciesPanel();
    ResearchMenu::instance->ManageTechTreePanel();
    EXPECT_FALSE(PoliciesMenu::instance->shown() || ResearchMenu::instance->shown());
    player.IsComputer = false;
    // The player is a person again by now, so only the rules can keep the boards shut.
    Rules::now().policies = Rules::now().research = false;
    PoliciesMenu::instance->ManagePoliciesPanel();
    ResearchMenu::instance->ManageTechTreePanel();
    EXPECT_FALSE(PoliciesMenu::instance->shown() || ResearchMenu::instance->shown());
}

TEST_F(Decisions, UnitsStandInTheYearsOfTheirAge) {
    // The first entry spells out the pair and thereby fixes the type of the whole list.
    for (const auto& [name, year] : {std::pair("A", 1932), {"B", 1941}, {"C", 1946}, {"D", 1958}})
        make(name, year);
    // A is older than the first column and stands in it. C, of 1946, comes after the last column,
    // 1945, and is left out.
    EXPECT_EQ(timeline(1943), "1936 A, 1941 B … 1945");
    // Columns needn't be single years: D, of 1958, stands under 1959.
    EXPECT_EQ(timeline(1960), "1947 A B C, 1959 D … 1989");
    // 1992 lies beyond the last column of the age before, 1989, and the board shows the same years
    // as for 1943.
    EXPECT_EQ(timeline(1992), "1936 A, 1941 B … 1945");
    EXPECT_EQ(timeline(1863), "1861 … 1864");
}

TEST_F(Decisions, ResearchStartsAtAPressAndAsksBeforeWorkIsLost) {
    make("Alpha", 1940);
    player.NumberOfAvailableResearchPoints = 1;
    timeline(1939);
    // The columns begin with 1936, so index 4 is 1940, Alpha's year.
    ResearchUnitSlot& slot = ResearchMenu::instance->years[4].units[0];
    press(slot);
    press(slot);
    EXPECT_EQ(slot.state, ResearchUnitSlot::UnderWay) << "a double click begins it too";
    EXPECT_FALSE(ResearchMenu::instance->decide.visible()) << "its tooltip would cover the other button";
    // Sets the next press apart from the double click above.
    Host::RunFor(0.5);
    (*player.CurrentUnitsResearch)["Alpha"] = 0.456f;
    // With work already done, the press only asks. The state changes with the answer, which also
    // gives the point back.
    press(slot);
    EXPECT_EQ(slot.state, ResearchUnitSlot::UnderWay);
    answer();
    EXPECT_EQ(slot.state, ResearchUnitSlot::Open);
    EXPECT_EQ(player.NumberOfAvailableResearchPoints, 1);
}

TEST_F(Decisions, AnUpgradeIsSeenBeforeItIsPaid) {
    make("Old", 1930, 200);
    make("New", 1935, 350);
    player.ListOfUnitsResearched = {"Old", "New"};
    Unit kind = Kinds::Tank();
    kind.Name = "Old";
    kind.Country = "Finland";
    kind.CustomCost = 200;
    field.town("Lahti", 1, 1).at(1, 1).Name = "City";
    // The test keeps the unit itself: the upgrade changes this object in place, as its new name
    // shows below.
    const auto unit = field.put("Finland", kind, 1, 1).unitGO->unit;

    UpgradePanel& panel = *UpgradePanel::instance;
    panel.OpenPanelInUpgradeMode(unit);
    // The unit's own kind is offered along with the better one, which is chosen from the start.
    ASSERT_EQ(panel.offers.size(), 2);
    EXPECT_EQ(panel.intoName.text(), "New");
    // 350 for the new kind less 200 for the old one. The sign is a true minus, not a hyphen.
    EXPECT_EQ(panel.basketTotalPrice_Text.text(), "−150");
    EXPECT_EQ(player.MoneyAmount, 1000);
    panel.buy_button.Click();
    EXPECT_FALSE(panel.shown());
    EXPECT_EQ(player.MoneyAmount, 850);
    EXPECT_EQ(unit->Name, "New");
    EXPECT_TRUE(unit->IsReserve);

    panel.OpenPanelInUpgradeMode(unit);
    EXPECT_EQ(panel.offers.size(), 2);
    EXPECT_FALSE(panel.selectedSlot()) << "nothing better is for sale: no click makes it worse";
    EXPECT_FALSE(panel.buy_button.refusal().isEmpty());
}
