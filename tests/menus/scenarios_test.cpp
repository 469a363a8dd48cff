/*
 * Checks how scenarios and campaigns are listed, set up and started. Most tests put saves below
 * the Maps folder, open the menu, pick a row by its caption and then change the nation rows and
 * toggles. These work on a game that the menu holds for itself; the running game is filled when
 * the battle is started, so the results are read from the game data and the seats afterwards.
 * Choosing and starting take host time, which is why the host is run after both.
 */
#include "core/players/seats.h"
#include "i18n/locales.h"
#include "menu.h"
#include "menus/campaign_menu.h"
#include "menus/file_order.h"
#include "menus/standalone_scenarios.h"
#include "ui/battle/story/end_panel.h"
#include "ui/dialogs.h"

#include <gtest/gtest.h>

namespace {

class Scenarios : public MenuTest {
  protected:
    // Files written before this call are listed when it returns; those written later show up once
    // the host has run on.
    StandaloneScenariosMenu& List() {
        Open();
        StandaloneScenariosMenu& menu = *StandaloneScenariosMenu::instance;
        menu.Show();
        Host::RunFor(0.1);
        return menu;
    }
    // Flattens the list for comparison: a row with heading text becomes that text in brackets,
    // such as [Maps], and other rows give the caption of their button.
    static QStringList Lines(StandaloneScenariosMenu& menu) {
        QStringList lines;
        for (ScenarioRow& row : menu.scenarios)
            lines << (row.heading.text().isEmpty() ? row.choose.text() : '[' + row.heading.text() + ']');
        return lines;
    }
    // The comma makes one return of two steps, the click and then the wait in which the scenario
    // loads. Without a match the test is marked as failed, but FAIL leaves only this helper and
    // the caller goes on.
    static void Choose(StandaloneScenariosMenu& menu, const QString& name) {
        for (ScenarioRow& row : menu.scenarios) {
            if (row.choose.text() == name) return row.choose.Click(), Host::RunFor(0.2);
        }
        FAIL() << "no scenario " << qPrintable(name);
    }
};

}  // namespace

TEST_F(Scenarios, AreSearchedWhileNewOnesArrive) {
    StandaloneScenariosMenu& menu = List();
    menu.mapSearch_inputfield.Type("KOLLAA");
    EXPECT_EQ(Lines(menu), QStringList());
    WriteGame("Maps/Kollaa_holds.sav");
    Host::RunFor(0.4);
    // The search ignores case, and the underscore in the file's name is shown as a blank.
    EXPECT_EQ(Lines(menu), (QStringList{"[Maps]", "Kollaa holds"}));
    Choose(menu, "Kollaa holds");
    menu.nations[0].isPerson.Click();
    WriteGame("Maps/Winter/Kollaa 2.sav");
    Host::RunFor(0.4);
    EXPECT_EQ(Lines(menu), (QStringList{"[Winter]", "Kollaa 2", "[Maps]", "Kollaa holds"}));
    EXPECT_TRUE(menu.nations[0].isPerson.value()) << "what is being set up stays";
}

TEST_F(Scenarios, StartAsTheyWereSetUp) {
    WriteGame("Maps/Kollaa.sav");
    StandaloneScenariosMenu& menu = List();
    Rules::now().difficulty = 3;
    Choose(menu, "Kollaa");
    EXPECT_TRUE(menu.sheet.mapSizeText.text().endsWith("6 x 4 - small"));
    EXPECT_FALSE(GameData::Instance().map) << "it is only looked at so far";
    NationRow &finland = menu.nations[0], &soviets = menu.nations[1];
    // Beginning at peace makes the war that is checked at the end an effect of the free-for-all
    // toggle.
    for (NationRow* nation : {&finland, &soviets}) nation->player->PlayersAtWar.emplace();  // at peace
    EXPECT_EQ(finland.incomeText.text(), "200%");
    // With computers alone the game can be watched but not started; the first person turns that
    // round.
    EXPECT_TRUE(!menu.startButton.CanBeUsed() && menu.watchButton.CanBeUsed());
    finland.isPerson.Click();
    EXPECT_EQ(finland.incomeText.text(), "100%") << "a person earns what the land yields";
    EXPECT_TRUE(menu.startButton.CanBeUsed() && !menu.watchButton.CanBeUsed());
    soviets.isPerson.Click();
    soviets.income.Drag(15);
    soviets.playsFirst.Click();
    EXPECT_FALSE(finland.playsFirst.value());
    menu.FFAToggle.Click();
    menu.lockFileToggle.Click();
    menu.startButton.Click();
    Host::RunFor(0.1);
    const GameData& game = GameData::Instance();
    EXPECT_EQ(Scenes::Active(), Scene::Game);
    EXPECT_EQ(game.TryFindPlayerByName("Soviet Union")->IncomeModifier, 15);
    EXPECT_EQ(game.map->FileName, "Kollaa");
    EXPECT_TRUE(game.offlinePBEM && game.gameSettings.saveLocked && !game.ironManMode);
    // The seat goes to the nation that was marked to play first, although Finland stands above it
    // in the list.
    EXPECT_EQ(Seats::now().here(), game.TryFindPlayerByName("Soviet Union"));
    EXPECT_TRUE(Seats::now().here()->IsAtWarWith(game.TryFindPlayerByName("Finland"))) << "free for all";
}

TEST_F(Scenarios, OfNationsThatOnlyAModKnowsNameIt) {
    {
        // The world lives in this block alone, so it is gone before the menu opens the file.
        World world(6, 4);
        world.nation("Finland").town("Viipuri", 1, 1).nation("Soviet Union").town("Leningrad", 4, 1);
        world.player("Finland").Country = "Pohjola";
        world.game.modSignatures = {"Northern lights#1"};
        world.game.SaveData(Path("Maps/Kollaa.sav"));
    }
    StandaloneScenariosMenu& menu = List();
    Choose(menu, "Kollaa");
    menu.nations[0].isPerson.Click();
    menu.startButton.Click();
    Host::RunFor(0.1);
    const auto* message = Scenes::Root().Find<MessageBoxGO>();
    // The signature has more behind its # sign; the message need only contain the name in front of
    // it.
    EXPECT_TRUE(message && message->message_Text.text().contains("Northern lights"));
}

TEST_F(Scenarios, PeopleOfTwoSidesTakeTurnsUnlessTheyDecideOtherwise) {
    WriteGame("Maps/Kollaa.sav");
    StandaloneScenariosMenu& menu = List();
    Choose(menu, "Kollaa");
    Toggle& turns = menu.offlineMultiplayerToggle;
    menu.nations[0].isPerson.Click();
    EXPECT_FALSE(turns.value());
    menu.nations[1].isPerson.Click();
    EXPECT_TRUE(turns.value());
    menu.nations[0].player->Faction = menu.nations[1].player->Faction;
    // The first click turns free for all on, so the two stand alone and take turns. The second
    // turns it off again, and as they now share a faction, taking turns goes off with it.
    for (const bool areAlone : {true, false}) {
        menu.FFAToggle.Click();
        EXPECT_EQ(turns.value(), areAlone) << "allies see the same map";
    }
    turns.Click();
    // The player has clicked the toggle himself, so it no longer follows the number of people: it
    // stays on with one person left, and Start is refused until he turns it off.
    menu.nations[0].isPerson.Click();
    EXPECT_TRUE(turns.value()) << "who moves it decides";
    EXPECT_FALSE(menu.startButton.CanBeUsed()) << "nobody takes turns with himself";
    turns.Click();
    EXPECT_TRUE(menu.startButton.CanBeUsed());
}

TEST_F(Scenarios, WhoeverChoosesAnotherNationHasChangedHisMind) {
    WriteGame("Maps/Kollaa.sav");
    StandaloneScenariosMenu& menu = List();
    Choose(menu, "Kollaa");
    NationRow &finland = menu.nations[0], &soviets = menu.nations[1];
    soviets.player->ScenarioDescription = "Break through at Summa.";
    finland.choose.Click();
    soviets.choose.Click();
    EXPECT_TRUE(finland.player->IsComputer && !soviets.player->IsComputer);
    EXPECT_EQ(menu.sheet.description.text(), "Break through at Summa.");
    EXPECT_FALSE(menu.offlineMultiplayerToggle.value());
    menu.offlineMultiplayerToggle.Click();
    finland.choose.Click();
    EXPECT_FALSE(finland.player->IsComputer || soviets.player->IsComputer) << "they take turns";
    // Without turns only one person can remain, and that is Finland, the nation chosen last.
    menu.offlineMultiplayerToggle.Click();
    EXPECT_TRUE(!finland.player->IsComputer && soviets.player->IsComputer) << "against the computer";
    menu.offlineMultiplayerToggle.Click();
    Choose(menu, "Kollaa");
    EXPECT_TRUE(menu.offlineMultiplayerToggle.value()) << "they are still two in another scenario";
    menu.Hide();
    menu.ShowTakingTurns();
    Host::RunFor(0.1);
    Choose(menu, "Kollaa");
    // Walks the menu's present rows instead of using finland and soviets, because choosing a
    // scenario again may have rebuilt the rows they refer to. The second click must not give the
    // first nation back to the computer.
    for (NationRow& nation : menu.nations) nation.choose.Click();
    EXPECT_FALSE(menu.nations[0].player->IsComputer) << "both have come to share the device";
    // Choosing a nation again while people take turns gives it back to the computer. With both
    // given back the game can only be watched, and it must not start as one in which people take
    // turns.
    for (NationRow& nation : menu.nations) nation.choose.Click();
    menu.watchButton.Click();
    Host::RunFor(0.1);
    EXPECT_FALSE(GameData::Instance().offlinePBEM) << "nobody takes turns with computers";
}

TEST_F(Scenarios, OfCampaignsAreToldApart) {
    std::vector<QFileInfo> battles;
    // These files need not exist, since the sides are told from the folders in the path.
    for (const char* battle :
         {"USA/Eastern/1943/Operation Husky", "Great Britain/Western/1943/Operation Husky",
          "Nazi Germany/Western/1945/Operation Husky", "Nazi Germany/Western/1945/Defense of Berlin",
          "Nazi Germany/Eastern/1945/Defense of Berlin"})
        battles.emplace_back(QString("/Campaigns/%1.sav").arg(battle));
    QStringList sides;
    // Takes the whole list as well as the battle, because a label depends on the namesakes. The
    // two battles for Berlin share country and year, so their labels add the front; the American
    // Husky needs no more than its country.
    for (const QFileInfo& battle : battles) sides << SidesOf(battles)(battle);
    EXPECT_EQ(sides, QStringList({"USA", "United Kingdom", "Axis", "Germany, Western front",
                                  "Germany, Eastern front"}));
}

TEST_F(Scenarios, ADamagedOneCannotBeStarted) {
    WriteGame("Maps/Kollaa.sav");
    Files::Write(Path("Maps/Damaged.sav"), "no game");
    errors.Expect("corrupted");
    StandaloneScenariosMenu& menu = List();
    // A sound scenario is chosen first, so that its nations and Start button would remain if the
    // damaged one failed to clear them.
    Choose(menu, "Kollaa");
    Choose(menu, "Damaged");
    EXPECT_FALSE(menu.startButton.visible() || menu.loadingScenarioPanel.visible());
    EXPECT_EQ(menu.nations.size(), 0);
}

TEST_F(Scenarios, CampaignsBeginWhereTheirFileLies) {
    const Locale_EN english;
    ScenarioSheet sheet;
    for (const char* country : {"Nazi Germany", "Soviet Union", "Great Britain", "USA", "Japan"}) {
        int starts = 0;
        for (const char* front : {"Eastern", "Western"}) {
            for (int year = 1939; year <= 1945; ++year) {
                const auto start = FindCampaignStart({country, front, QString::number(year)});
                // Not every front has a campaign in every year, so gaps among the 14 combinations
                // are skipped. The count kept for each country makes sure that the loop does not
                // pass by finding nothing.
                if (!start) continue;
                ++starts;
                ASSERT_TRUE(sheet.Load(*start));
                EXPECT_TRUE(english.keyValuePairs.contains(sheet.description.text()))
                    << start->filePath().toStdString() << " is told in English alone";
            }
        }
        EXPECT_GE(starts, 6) << country;
    }
    EXPECT_FALSE(FindCampaignStart({"Nazi Germany", "Eastern", "1940"}));

    Open();
    CampaignMenu& menu = *CampaignMenu::instance;
    menu.Show();
    menu.SelectCountry_Toggle("Nazi Germany");
    menu.SelectFront_Toggle("Western");
    EXPECT_FALSE(menu.dates_Toggles[0].toggle.visible()) << "nothing begins in 1939";
    menu.SelectDate_Toggle("1940");
    Host::RunFor(0.2);
    EXPECT_EQ(menu.sheet.scenarioName_Text.text(), "Campaign of the Low Countries");
    EXPECT_TRUE(menu.startCampaignButton.visible());
    const auto isRecommended = [&](int country) {
        return !menu.countries_Toggles[country].note.text().isEmpty();
    };
    EXPECT_TRUE(isRecommended(0) && !isRecommended(3));
    // The win is stored under the name of the battle with the side that won it, and the
    // recommendation moves from country 0 to country 3.
    PlayerSettings::Instance().CompletedScenarioz["Operation Sonnenblume"] = "Axis";
    menu.SelectCountry_Toggle("USA");
    EXPECT_FALSE(menu.startCampaignButton.visible()) << "another country is another choice";
    EXPECT_TRUE(!isRecommended(0) && isRecommended(3)) << "whoever has won it goes on to the next";
}

TEST_F(Scenarios, WhoeverWinsAFirstBattleGoesOnWithTheNext) {
    StandaloneScenariosMenu& menu = List();
    Choose(menu, "Operation Sonnenblume");
    menu.nations[0].isPerson.Click();
    menu.startButton.Click();
    Host::RunFor(0.5);
    EndPanel::instance->EndTheGame(GameOutcomes::DEFEAT);
    EXPECT_FALSE(EndPanel::instance->nextFirstBattle.visible());
    // Goes back into the ended game, so that the same battle can be ended a second time, now with
    // a victory.
    EndPanel::instance->ContinueFinishedGame();
    EndPanel::instance->EndTheGame(GameOutcomes::VICTORY);
    EXPECT_EQ(EndPanel::instance->nextFirstBattle.text(), "Operation Battleaxe");
    EndPanel::instance->nextFirstBattle.Click();
    Host::RunFor(0.5);
    EXPECT_EQ(GameData::Instance().map->FileName, "Operation Battleaxe");
    // The next battle opens with the player on the same side, without another visit to the menu.
    EXPECT_EQ(Seats::now().here()->Country, "Nazi Germany");
}
