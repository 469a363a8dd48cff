/*
 * Plays through the diplomacy panel as a person would: choose a nation's row, press a button on
 * its card, answer the question. Finland is led by the person, Sweden and Norway by the computer,
 * and the panel is opened for Finland before each test begins. The tests check that nothing
 * happens before the answer, that prices follow the towns and the money at hand, and that the
 * panel, its questions and the picking of towns end when the turn or the nation they belong to is
 * gone. Several changes show only after a frame has run or a row is chosen anew.
 */
#include "battle/diplomacy/treaties.h"
#include "battle/turn/turn_manager.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "ports/hex_transfers.h"
#include "support/battlefield.h"
#include "ui/battle/nations/diplomacy.h"
#include "ui/battle/nations/owned_towns.h"
#include "ui/dialogs.h"

#include <gtest/gtest.h>

namespace {

class DiplomacyPanel : public testing::Test {
  protected:
    DiplomacyPanel() {
        for (const char* name : {"Finland", "Sweden", "Norway"}) {
            field.nation(name);
            field.player(name).IsComputer = name != std::string("Finland");
        }
        // Each town goes to the nation named just before it: Turku to Finland, Lund to Sweden.
        // Norway has none.
        field.nation("Finland").town("Turku", 1, 1).nation("Sweden").town("Lund", 3, 3);
        // The turn is taken before the panel opens, since the panel speaks for whoever is on turn.
        TakeTurn(finland);
        panel.ManageDiplomacyPanel();
    }
    // Rows stand in the order in which the nations were made: 0 is Finland, 1 Sweden, 2 Norway.
    // The card returned is that of the row just clicked.
    DiplomacySlotGO& choose(int index) {
        panel.slots_[index].choose.Click();
        return *panel.chosen();
    }

    Battlefield field{5, 5};
    Player& finland = field.nation("Finland").player("Finland");
    Player& sweden = field.nation("Sweden").player("Sweden");
    DiplomacyGO& panel = *DiplomacyGO::instance;
};

}  // namespace

TEST_F(DiplomacyPanel, AWarIsDeclaredAndEndedFromTheCard) {
    EXPECT_EQ(panel.chosen()->relation(), "self");
    DiplomacySlotGO& row = choose(1);
    row.status_button.Click();
    ConfirmationWindowGO::active->no_button.Click();
    EXPECT_FALSE(finland.IsAtWar());
    row.status_button.Click();
    ConfirmationWindowGO::active->yes_button.Click();
    EXPECT_TRUE(finland.IsAtWarWith(&sweden));
    EXPECT_EQ(row.relation(), "war");
    EXPECT_EQ(panel.relations()->atWar.size(), 1);

    // Lund now yields 10, which makes peace cost 20. The card takes up the new price when another
    // row is chosen and then this one again.
    field.at(3, 3).MoneyProductionPerTurn = 10;
    choose(2);
    choose(1);
    EXPECT_FALSE(row.status_button.interactable()) << "peace costs 20";
    finland.MoneyAmount = 20;
    choose(2);
    choose(1).status_button.Click();
    ConfirmationWindowGO::active->yes_button.Click();
    // Peace begins with a truce.
    EXPECT_EQ(row.relation(), "truce");
}

TEST_F(DiplomacyPanel, WhoeverWillFightAloneJoinsNoFaction) {
    // Finland is alone in this faction, so sharing an ideology with Sweden is the only tie between
    // them.
    ChangeFaction(finland, "Allies", false);
    finland.Ideology = sweden.Ideology = "Democracy";
    choose(1);
    EXPECT_EQ(panel.statusNote()->words.text(), "No ally joins the war.");
}

TEST_F(DiplomacyPanel, EndsWithItsPersonsTurn) {
    finland.IsPlaying = true;
    // With a person in Sweden's seat the turn stops there and doesn't run on through the
    // computers.
    sweden.IsComputer = false;
    TurnManager::instance->NextTurn();
    ASSERT_EQ(Turn::now().currPlayer, &sweden);
    Host::Frame(0.02);
    EXPECT_FALSE(panel.shown()) << "it would speak for the next one";
}

TEST_F(DiplomacyPanel, StaysForWhoeverWatchesTheComputers) {
    // Nobody plays and nobody has a seat, so there is no person whose turn could end and close the
    // panel.
    finland.IsComputer = true;
    Seats::now().SitDown(nullptr);
    choose(2);
    TurnManager::instance->NextTurn();
    Host::Frame(0.02);
    ASSERT_TRUE(panel.shown());
    panel.chosen()->swapPlayerConfiguration_button.Click();
    EXPECT_FALSE(field.player("Norway").IsComputer);
}

TEST_F(DiplomacyPanel, AnAllyIsExpelledAfterAQuestion) {
    ChangeFaction(finland, "Nordic", false);
    ChangeFaction(sweden, "Nordic", false);
    // The factions were changed while the panel was open. Showing it again lets it take them up.
    panel.Hide();
    panel.Show();
    choose(1).kick_button.Click();
    EXPECT_TRUE(finland.IsAlliedWith(&sweden));
    ConfirmationWindowGO::active->yes_button.Click();
    EXPECT_FALSE(finland.IsAlliedWith(&sweden));
    // Whoever is expelled falls back to a faction that bears the nation's own name.
    EXPECT_EQ(sweden.Faction, "Sweden");
}

TEST_F(DiplomacyPanel, AQuestionOutlivesNeitherThePanelNorTheNation) {
    choose(2).status_button.Click();
    // Removes Norway, the last in the list, while the question about it is still open. The yes
    // that follows must then do nothing.
    field.game.listOfPlayers.pop_back();
    ConfirmationWindowGO::active->yes_button.Click();
    EXPECT_FALSE(finland.IsAtWar());
    EXPECT_EQ(panel.slots_.size(), 3) << "until it is shown anew";
    choose(1).status_button.Click();
    // Called on the panel while it is open, this also withdraws the question that the panel had
    // asked.
    panel.ManageDiplomacyPanel();
    EXPECT_FALSE(ConfirmationWindowGO::active);
}

TEST_F(DiplomacyPanel, AFactionIsFoundedOrLeftByItsName) {
    EXPECT_FALSE(panel.factionNameInputfield.visible());
    // The first letter is made large and the others small, however the name was typed.
    for (const auto& [typed, faction] :
         {std::pair("neutral", "Neutral"), {"nordic LEAGUE", "Nordic league"}}) {
        // The field may still be open from the round before, and then the button isn't pressed
        // again.
        if (!panel.factionNameInputfield.visible()) panel.createFaction_button.Click();
        panel.factionNameInputfield.SetValue(typed);
        panel.confirmFaction_button.Click();
        ASSERT_TRUE(ConfirmationWindowGO::active);
        ConfirmationWindowGO::active->yes_button.Click();
        EXPECT_EQ(finland.Faction.text().toStdString(), faction);
    }
    EXPECT_EQ(panel.factions.size(), 3);
    panel.confirmFaction_button.Click();
    EXPECT_FALSE(ConfirmationWindowGO::active) << "it is there already";
}

TEST_F(DiplomacyPanel, TownsArePickedOnTheMapUntilTheTurnEnds) {
    panel.transferVP_button.Click();
    TilesManagerGO& towns = *TilesManagerGO::instance;
    EXPECT_TRUE(HexTransfers::IsPicking() && !panel.shown());
    // The first two picks are refused, so the list below holds Turku alone.
    HexTransfers::Pick(*field.at(3, 3).tileGO);  // a town of another nation
    HexTransfers::Pick(*field.at(0, 0).tileGO);  // a hex without an owner
    HexTransfers::Pick(*field.at(1, 1).tileGO);
    ASSERT_EQ(towns.towns.size(), 1);
    towns.towns[0].transfer_button.Click();
    ASSERT_EQ(towns.receivers.size(), 2);
    // The receivers are the two other nations, Sweden first.
    towns.receivers[0].button.Click();
    EXPECT_EQ(field.at(1, 1).ownerPlayer, &sweden);
    EXPECT_TRUE(towns.towns.IsEmpty());

    Turn::now().currPlayer = &sweden;
    // Picking ends with the frame after the turn has passed, and the units are shown again.
    Host::Frame(0.01);
    EXPECT_FALSE(HexTransfers::IsPicking());
    EXPECT_FALSE(Board::instance->overlays.hidesUnits);
}

TEST_F(DiplomacyPanel, ATownThatIsPaidForLeavesLessForTheNext) {
    field.alliance("Finland", "Sweden");
    field.nation("Sweden").town("Malmo", 2, 3);
    for (const int column : {2, 3}) field.at(column, 3).MoneyProductionPerTurn = 10;
    // Enough for either town but not for both.
    finland.MoneyAmount = 1500;
    panel.transferVP_button.Click();
    auto& towns = TilesManagerGO::instance->towns;
    for (const int column : {2, 3}) HexTransfers::Pick(*field.at(column, 3).tileGO);
    EXPECT_TRUE(towns[1].request_button.interactable());
    towns[0].request_button.Click();
    ConfirmationWindowGO::active->yes_button.Click();
    // The town that was paid for leaves the list, so index 0 is now the other one.
    ASSERT_EQ(towns.size(), 1);
    EXPECT_FALSE(towns[0].request_button.interactable());
}
