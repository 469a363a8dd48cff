/*
 * Checks how the goals of a battle are worded and marked for the player. The fixture lays out a
 * small board with one Finnish town and two Soviet ones; the tests then write goals, limits and
 * events straight into the map and read back a long text, a one-sentence summary and the list of
 * marked tiles. These three take no arguments and depend on who is seated and on the state of the
 * current battle, so a test changes the reader by changing the seat. The last test goes through
 * keys and the panel instead and counts the pins.
 */
#include "ui/battle/story/objectives.h"

#include "core/players/seats.h"
#include "core/world/scenario_events.h"
#include "core/world/towns.h"
#include "host/input_lock.h"
#include "ports/shell.h"
#include "support/battlefield.h"
#include "support/press_key.h"
#include "ui/battle/story/objectives_panel.h"

#include <gtest/gtest.h>

namespace {

class Objectives : public testing::Test {
  protected:
    Objectives() {
        // The comma expression founds the nation with its town first and only then looks the
        // player up, so the pointer is taken after the nation exists.
        Player* finland = &(field.nation("Finland").town("Viipuri", 1, 1), field.player("Finland"));
        field.nation("Soviet Union").town("Leningrad", 2, 1).town("Petrozavodsk", 3, 1);
        TakeTurn(*finland);
    }
    // A tile whose CityName is empty adds nothing to the string, so a marked plain can't be seen
    // here.
    std::string marks() {  // names of marked towns, major ones in capitals
        QString names;
        for (const auto& [hex, isMajor] : FindObjectives()) {
            const QString name = hex->tile->CityName.left(3);
            names += isMajor ? name.toUpper() : name.toLower();
        }
        return names.toStdString();
    }
    static std::string text() { return DescribeObjectives().toStdString(); }

    Battlefield field{6, 4};
    // Bound to the map inside field, so field has to be declared, and thereby built, before it.
    Map& map = field.map();
};

}  // namespace

TEST_F(Objectives, TownsOfOthersAreMarkedAndToBeTaken) {
    EXPECT_EQ(text(), "- Capture all victory points.");
    EXPECT_EQ(marks(), "");
    // Viipuri gets the flag too, yet it must stay out of the marks because it belongs to the
    // reader.
    field.at(2, 1).PrimaryObjective = field.at(1, 1).PrimaryObjective = true;
    field.at(3, 1).SecondaryObjective = true;
    Towns::now().majorVPsAmount = 2;
    EXPECT_EQ(marks(), "LENpet");
    // The limit is the last turn that counts, so 20 is worded as "before turn: 21".
    map.NumberOfTurnsToWin = 20;
    EXPECT_EQ(text(), "Do either of the following before turn: 21\n\n- Capture all major victory points.");
    map.NumberOfDamageToWin = 500;
    map.DamageToWinFaction = "Both";
    field.player("Finland").TotalDamageDealt = 12.5f;
    EXPECT_EQ(text(),
              "Do either of the following before turn: 21\n\n- Deal damage to the enemy: 12.5 / 500\n\nOR\n\n"
              "- Capture all major victory points.");
    // The side named here is the one that has to deal the damage. With "Both" Finland reads its
    // own progress, 12.5 of 500; with the other side named it reads the same 500 as a limit on
    // what it may suffer.
    map.DamageToWinFaction = "Soviet Union";
    // A major town of the enemy that can't be captured makes taking them all impossible, so that
    // line goes from the text. The mark stays, as LEN in the last check shows.
    field.at(2, 1).Capturable = false;
    EXPECT_EQ(text(),
              "Do either of the following before turn: 21\n\n- Receive as little damage as possible. (<500)");

    // A nation without a faction has no friends, and a town without an owner is no objective.
    field.player("Finland").Faction = field.player("Soviet Union").Faction = Player::DEFAULT_FACTION;
    field.at(3, 1).ownerPlayer = nullptr;
    EXPECT_EQ(marks(), "VIILEN");
}

TEST_F(Objectives, TownsToHoldComeFirst) {
    // This flag alone would mark Leningrad, but as soon as there are tiles to be held they are
    // marked instead, and as major ones.
    field.at(2, 1).SecondaryObjective = true;
    map.listOfVPThatNeedsToBeHeld[map.TilesTable.at(3, 1)] = "Finland";
    map.listOfVPThatNeedsToBeHeld[map.TilesTable.at(4, 3)] = "Soviet Union";
    EXPECT_EQ(marks(), "PET");
    // Finland owns neither tile, so both are to be captured, even the one entered for the Soviet
    // Union.
    EXPECT_EQ(text(),
              "\n- Capture the following tiles: \n- Petrozavodsk  (3, 1)\n- Plain  (4, 3)\n\nOR\n\n"
              "- Capture all victory points.");
    // From the other seat the same two entries split by owner: Petrozavodsk is already Soviet and
    // is to be protected, the plain is still to be captured.
    Seats::now().SitDown(&field.player("Soviet Union"));
    EXPECT_EQ(marks(), "PET");
    EXPECT_TRUE(
        text().starts_with("\n- Capture the following tiles: \n- Plain  (4, 3)\n\n"
                           "- Hold and protect the following tiles: \n- Petrozavodsk  (3, 1)\n\nOR"));
}

TEST_F(Objectives, ASentenceTellsWhatDecidesTheEnd) {
    // Takes the seat before asking, and leaves that nation seated for the calls of text() that
    // follow.
    const auto saidTo = [&](const char* nation) {
        Seats::now().SitDown(&field.player(nation));
        return SayObjectives().toStdString();
    };
    EXPECT_EQ(saidTo("Finland"), "Capture all victory points.");
    map.NumberOfTurnsToWin = 20;
    map.listOfVPThatNeedsToBeHeld[map.TilesTable.at(3, 1)] = field.player("Finland").Faction;
    EXPECT_EQ(saidTo("Finland"), "Take and hold Petrozavodsk until the end of turn 20.");
    EXPECT_EQ(saidTo("Soviet Union"), "Hold Petrozavodsk until the end of turn 20.");
    // One side needs all of these towns, the other one of them.
    map.listOfVPThatNeedsToBeHeld[map.TilesTable.at(4, 3)] = field.player("Finland").Faction;
    EXPECT_EQ(saidTo("Finland"), "Take and hold Petrozavodsk and Plain until the end of turn 20.");
    // The attacker must have both towns at the end, so keeping a single one is enough for the
    // defender.
    EXPECT_EQ(saidTo("Soviet Union"), "Hold one of these at the end of turn 20: Petrozavodsk, Plain.");
    EXPECT_NE(text().find("- Hold one of these at the end of turn 20: Petrozavodsk, Plain."),
              std::string::npos);
    // Owning one of the two doesn't shorten the sentence, since that one still has to be held.
    field.at(4, 3).ownerPlayer = &field.player("Finland");
    EXPECT_EQ(saidTo("Finland"), "Take and hold Petrozavodsk and Plain until the end of turn 20.")
        << "one is missing";
    // Leaves Petrozavodsk as the only victory point in other hands. Taking it would then complete
    // the set, so the sentence asks to take the towns by turn 20 and no longer to hold them.
    for (Tile* town : Towns::now().victoryPoints) {
        if (town != &field.at(3, 1)) town->ownerPlayer = &field.player("Finland");
    }
    EXPECT_EQ(saidTo("Finland"), "Take Petrozavodsk and Plain by the end of turn 20.") << "then all are ours";
    // Two tiles of one name are told apart by their terrain: together in brackets in the sentence,
    // each with its own in the long list.
    field.at(4, 3).CityName = "Petrozavodsk";
    EXPECT_EQ(saidTo("Finland"), "Take Petrozavodsk (City and Plain) by the end of turn 20.");
    EXPECT_NE(text().find("\n- Petrozavodsk (Plain)  (4, 3)"), std::string::npos) << text();
}

TEST_F(Objectives, UnitsOfBothSidesAreNamedWhileTheyLive) {
    // One enemy town that can't be captured silences the line about capturing all victory points,
    // so the text holds nothing but the units.
    field.at(2, 1).Capturable = false;
    for (const auto& [owner, name] :
         {std::pair("Finland", "Ilmarinen"), std::pair("Soviet Union", "Marat")}) {
        // The owner's first letter picks the row, which puts the two ships on different tiles.
        Unit& ship = field.put(owner, Kinds::Ship(), 0, owner[0] == 'F' ? 3 : 2);
        ship.Name = name;
        // The ship just put on the board is the last in its owner's list. False means that it has
        // not been killed yet.
        map.listOfUnitsThatNeedToBeKilled[field.player(owner).ListOfUnits.back()] = false;
    }
    EXPECT_EQ(text(),
              "\n\n- Protect the following units: \n- Ilmarinen\n\n- Destroy the following units: \n- Marat");
    (map.listOfUnitsThatNeedToBeKilled.begin() + 1)->second = true;
    // A killed unit loses its line, but its heading stays as long as the entry is in the list.
    // Removing the entry takes the heading away as well.
    EXPECT_TRUE(text().ends_with("- Destroy the following units: "));
    map.listOfUnitsThatNeedToBeKilled.removeIf([](const auto& entry) { return entry.second; });
    EXPECT_EQ(text(), "\n\n- Protect the following units: \n- Ilmarinen");
}

TEST_F(Objectives, WarnOfWhatEndsTheNation) {
    field.at(2, 1).Capturable = false;
    const auto event = std::make_shared<Event>();
    event->MasterPlayer = "Finland";
    event->CheckType = CheckTypes::VPS_LOSSES_ONE_OF;
    // The second place lies outside the board of 6 by 4 and must be left out of the warning
    // without harm to the first.
    event->VPsToBeLost = {{1, 1}, {90, 90}};
    event->EventActions = {std::make_shared<EventAction>()};
    event->EventActions[0]->Type = ActionTypes::CAPITULATION;
    event->EventActions[0]->TargetPlayerName1 = "Finland";
    map.Events = {event};
    const QString warning = "\n\n" + QString(
                                         "Losing any of these tiles will result in the capitulation of "
                                         "your nation:");
    EXPECT_TRUE(text().starts_with(warning.toStdString()));
    EXPECT_TRUE(text().ends_with("\n- Viipuri  (1, 1)"));
    // An event kept for the historical focus can't happen while that rule is off, so it gives no
    // warning.
    event->HistoricalFocusOnly = true;
    Rules::now().historicalFocus = false;
    EXPECT_EQ(text(), "");
}

TEST_F(Objectives, PinsStandWhileTheOrdersLieOpen) {
    PlayerSettings::Reset();  // with the usual keys
    field.at(2, 1).PrimaryObjective = true;
    // Returns the number of pins after the key has been handled: one for Leningrad while the panel
    // is open, none once it is closed.
    const auto press = [](KeyCode key) {
        PressKey(key);
        return int(VPindicators.size());
    };
    EXPECT_EQ(press(PlayerSettings::Instance().Objectives), 1);
    EXPECT_EQ(press(KeyCode::Escape), 0);
    EXPECT_FALSE(InputLock::isUIOpen());  // Escape left the menu closed
    EXPECT_EQ(press(PlayerSettings::Instance().Objectives), 1);
    // The end of a turn has to take the pins away together with the panel, just as Escape does.
    Shell::CloseTurnPanels();
    EXPECT_FALSE(ObjectivesPanel::instance->shown());
    EXPECT_TRUE(VPindicators.empty());
}
