/*
 * Tests the scenario generator from its settings to the war that is made of them. The repair of
 * bad settings is checked as a plain function; the other tests open the main menu, type into the
 * generator's fields and click, as a player would. What is typed is kept in PlayerSettings, and a
 * finished war adds a file to Maps and leads to Scene::Game. The work is spread over frames, so
 * the tests let the host run before they look.
 */
#include "core/content/official_catalogues.h"
#include "core/persistence/file_note.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/tile.h"
#include "generator/settings.h"
#include "i18n/translate.h"
#include "menu.h"
#include "menus/scenario_generator_menu.h"
#include "support/press_key.h"

#include <QDir>

#include <gtest/gtest.h>

namespace {

using Data = ScenarioGeneratorData;

class Generator : public MenuTest {
  protected:
    // Each call loads the main menu anew, so a reference from an earlier call must not be used
    // after it.
    ScenarioGeneratorMenu& Show() {
        Open();
        ScenarioGeneratorMenu& menu = *ScenarioGeneratorMenu::instance;
        menu.Show();
        Host::RunFor(0.1);
        return menu;
    }
    static const Data& Kept() { return *PlayerSettings::Instance().ScenarioGeneratorData; }
    QStringList Maps() const { return QDir(Path("Maps")).entryList({"*.sav"}); }
};

}  // namespace

TEST(GeneratorSettings, AreRepaired) {
    Data data = Data::CreateDefault();
    data.sizeX = 3;
    data.year = 12'000;
    data.month = 2;
    data.day = 29;
    data.incomeMultiplier = 7.5f;
    // A value that is no number compares false with either limit, so it is tried apart from one
    // that is merely too large.
    data.manpowerMultiplier = std::numeric_limits<float>::quiet_NaN();
    data.season = "Autumn";
    // One player lacks a country, one a faction, and the third has a country that isn't known.
    // Each gap is filled, and the first player is made the one who begins.
    data.playersData = {{"", "Allies"}, {"Finland", ""}, {"Of a mod", ""}};
    const Data mended = NormalizeScenarioGeneratorData(data);
    EXPECT_EQ(mended.sizeX, 50);
    EXPECT_EQ(mended.year, 1941);
    // The year 12000 is a leap year, so 29 February is wrong only after the year has become 1941.
    // The day has to be judged by the mended year.
    EXPECT_EQ(mended.day, 22) << "1941 was no leap year";
    EXPECT_EQ(mended.incomeMultiplier, 5);
    EXPECT_EQ(mended.manpowerMultiplier, 3);
    EXPECT_EQ(mended.season, "Summer");
    EXPECT_EQ(mended.playersData[0].country, "Nazi Germany");
    EXPECT_TRUE(mended.playersData[0].isPlayingFirst);
    EXPECT_EQ(mended.playersData[1].faction, "Communists");
    EXPECT_EQ(mended.playersData[2].country, "Soviet Union");
}

TEST_F(Generator, SaysWhatIsMissingAndChangesNothing) {
    ScenarioGeneratorMenu& menu = Show();
    Host::RunFor(0.1);
    EXPECT_EQ(menu.comingWar.text(),
              "Germany (Human) against Soviet Union (Human)\nTake turns at this device");
    // Clicks, gives the menu time to react and hands back its message. The button is checked each
    // time, so that message and button agree.
    const auto refusal = [&] {
        menu.generate.Click();
        Host::RunFor(0.6);
        EXPECT_FALSE(menu.generate.CanBeUsed());
        return menu.comingWar.text();
    };
    // 4 and 401 lie just outside the range, and an empty field is no number at all.
    for (const char* size : {"4", "401", ""}) {
        menu.sizeX_inputfield.SetValue(size);
        EXPECT_EQ(refusal(), Translate("error-wrong map size") + " A whole number from 5 to 400.");
    }
    // Each field is put right before the next is spoilt, because the message is compared as a
    // whole and tells of one fault.
    menu.sizeX_inputfield.SetValue("20");
    for (const char* days : {"-5", "366", "abc"}) {
        menu.daysPerTurn_inputfield.SetValue(days);
        EXPECT_EQ(refusal(), "Days per turn: A whole number from 0 to 365.");
    }
    menu.daysPerTurn_inputfield.SetValue("0");
    // The chosen month has 30 days: the 31st is refused here and the 30th passes below.
    menu.day_inputfield.SetValue("31");
    EXPECT_EQ(refusal(), Translate("error-wrong date"));
    menu.day_inputfield.SetValue("30");
    menu.numberOfPlayers_inputfield.SetValue("3");
    EXPECT_EQ(refusal(), Translate("error-no playing first"));
    menu.players[1].playsFirst.Click();
    // The choice is made in the first player's list, yet it is the second player who is then
    // without a country.
    menu.players[0].countries.Choose(5);
    EXPECT_EQ(refusal(), "Player2" + Translate("error-player no country"));
    EXPECT_EQ(Scenes::Active(), Scene::MainMenu);
    EXPECT_TRUE(Maps().empty());
}

TEST_F(Generator, MakesAWarAndKeepsWhatItWasMadeOf) {
    // A pointer, since the menu is opened anew after each war and has to be replaced in the loop.
    ScenarioGeneratorMenu* menu = &Show();
    menu->sizeX_inputfield.SetValue("20");
    menu->sizeY_inputfield.SetValue("16");
    menu->seed_inputfield.SetValue("777");
    menu->randomizedFactionToggle.Click();
    for (int war = 1; war <= 2; ++war) {
        menu->generate.Click();
        EXPECT_TRUE(Host::RunUntil([] { return Scenes::Active() == Scene::Game; }));
        const GameData& game = GameData::Instance();
        EXPECT_EQ(game.map->SizeY, 16);
        EXPECT_EQ(game.map->turnCount, 1);
        for (const auto& unit : game.listOfPlayers[0]->ListOfUnits) {
            // Compared in both directions: the infantry has to be awake and all other units
            // asleep.
            const bool isAwake = unit->AsleepState == AsleepStates::NONE;
            EXPECT_EQ(isAwake, unit->FilterType == "FilterInfantry") << "the army awaits orders";
        }
        // The toggle gives each country a faction of its own name, but only in the game. The kept
        // settings, checked below, still say "Axis".
        EXPECT_EQ(game.listOfPlayers[0]->Faction, "Nazi Germany") << "each for itself";
        EXPECT_TRUE(game.offlinePBEM) << "neither person sees the other's map";
        EXPECT_EQ(FileNote::Of(game).scenario, game.map->ScenarioName) << "among the saves as in play";
        // The count must grow with each round, so the second war may not overwrite the first even
        // when both are named after the same minute.
        EXPECT_EQ(Maps().size(), war) << "two wars of one minute";
        EXPECT_EQ(Kept().playersData[0].faction, "Axis") << "the chosen faction stays";
        EXPECT_NE(Kept().playersData[1].faction, "Axis") << "there is somebody to fight";
        menu = &Show();
        EXPECT_EQ(menu->seed_inputfield.value(), "777");
    }
}

TEST_F(Generator, GivesUpALandInTheMakingAndKeepsTheSettings) {
    ScenarioGeneratorMenu& menu = Show();
    // The largest size allowed takes long enough for Escape to meet the work midway.
    menu.sizeX_inputfield.SetValue("400");
    menu.sizeY_inputfield.SetValue("400");
    menu.randomizedFactionToggle.Click();
    const auto& window = *Scenes::Root().Find<GenerationWindow>();
    // A second round shows that giving up leaves the menu ready for another try.
    for (int time = 1; time <= 2; ++time) {
        menu.generate.Click();
        // Two clicks in a row must start only one run, which a single Escape then ends.
        menu.generate.Click();
        EXPECT_TRUE(Host::RunUntil([&] { return window.shown() && window.progress.value() > 0; }));
        const GameData& game = GameData::Instance();
        // The land in the making is kept apart from GameData; otherwise Escape would leave a
        // half-made map in the running game.
        EXPECT_EQ(game.map, nullptr) << "the running game is the one before";
        EXPECT_EQ(game.listOfPlayers[0]->Faction, "Axis");
        PressKey(KeyCode::Escape);
        EXPECT_FALSE(window.shown());
        EXPECT_TRUE(menu.shown());
    }
    menu.sizeX_inputfield.SetValue("20");
    menu.sizeY_inputfield.SetValue("20");
    menu.generate.Click();
    EXPECT_TRUE(Host::RunUntil([] { return Scenes::Active() == Scene::Game; }));
    EXPECT_EQ(GameData::Instance().map->SizeX, 20);
    // One file only: the two runs that were given up have left nothing in the folder.
    EXPECT_EQ(Maps().size(), 1);
}

TEST_F(Generator, LeavesThePlayersToOthersOnceItIsHidden) {
    ScenarioGeneratorMenu& menu = Show();
    menu.numberOfPlayers_inputfield.SetValue("5");
    menu.Hide();
    EXPECT_EQ(Kept().playersData.size(), 5u);
    WriteGame("Maps/Kollaa.sav");
    GameData::Instance().Load(Path("Maps/Kollaa.sav"));
    // Gives a hidden menu time to do harm. If it still wrote its five players into GameData, the
    // loaded game would lose its own two.
    Host::RunFor(1);
    EXPECT_EQ(GameData::Instance().listOfPlayers.size(), 2u);
}
