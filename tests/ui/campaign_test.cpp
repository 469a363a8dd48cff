/*
 * Checks what the end of a battle does to a campaign: outcomes, experience and rank, the units
 * that go on, the next scenario and the saves. Most tests change the running game, end it through
 * the end panel or the functions behind it, and look at the game, the settings or the files
 * afterwards. Scenarios to go on with are stored from the running game, so what a test sets before
 * or after storing decides what the next battle contains. A chosen scenario takes the old one's
 * place only once the host has run on, and units must then be looked up again.
 */
#include "battle/campaign.h"

#include "battle/map_go.h"
#include "battle/turn/computers_turn.h"
#include "battle/turn/turn_manager.h"
#include "core/persistence/save_files.h"
#include "core/players/policy.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/hero.h"
#include "core/world/map.h"
#include "core/world/towns.h"
#include "host/before_next_scene.h"
#include "host/scenes.h"
#include "ports/dialogs.h"
#include "support/battlefield.h"
#include "support/host.h"
#include "ui/battle/game/game_menu.h"
#include "ui/battle/game/hand_over.h"
#include "ui/battle/game/save_when_left.h"
#include "ui/battle/news/turn_summary.h"
#include "ui/battle/story/briefing.h"
#include "ui/battle/story/campaign_report.h"
#include "ui/battle/story/end_panel.h"

#include <QRegularExpression>

#include <gtest/gtest.h>

namespace {

// Each test starts in round 25 of an official campaign, with a person's Finland at turn against a
// computer's Soviet Union. Each side owns one town that is a victory point.
class Campaign : public HostTest {
  protected:
    Campaign() {
        field.nation("Finland").town("Viipuri", 1, 1).nation("Soviet Union").town("Leningrad", 4, 1);
        finland().Faction = "Axis";
        finland().IsPlayingFirst = finland().IsPlaying = true;
        soviets().IsComputer = true;
        TakeTurn(finland());
        Map& map = field.map();
        map.IsCampaign = map.IsOfficial = true;
        map.OriginalCampaignCountry = "Finland";
        map.turnCount = 25;
        map.XPPerScenario = 5;
        map.XPperSecondaryVP = 3;
    }
    Player& finland() { return field.player("Finland"); }
    Player& soviets() { return field.player("Soviet Union"); }

    // Stores the present game as another scenario.
    void write(const char* folder, const char* scenario, const char* title) {
        // Title and round are swapped only for the time of saving. The file starts at round 1 and
        // holds whatever units, flags and next maps are set at this moment; later changes do not
        // reach it.
        Map& map = field.map();
        const QString before = std::exchange(map.ScenarioName, title);
        const int32_t round = std::exchange(map.turnCount, 1);
        field.game.SaveData(dataFolder.filePath(QString(folder) + '/' + scenario + ".sav"));
        map.ScenarioName = before;
        map.turnCount = round;
    }

    Battlefield field{6, 4};
};

}  // namespace

// The first call pays and the second must not pay again, yet it still returns the award, so that
// it can be described.
TEST_F(Campaign, PaysExperienceOnce) {
    const struct {
        int32_t difficulty, round, lost, objectives, experience;
    } cases[] = {{4, 25, 0, 2, 41}, {3, 30, 3, 0, 20}, {2, 31, 6, 1, 8}, {1, 31, 5, 0, 10}};
    for (const auto& one : cases) {
        // The flag and the experience carry over from the case before, so both are reset.
        field.map().XPAwarded = false;
        finland().XP = 0;
        finland().TotalUnitsLost = one.lost;
        field.map().turnCount = one.round;
        Rules::now().difficulty = one.difficulty;
        // With 2 objectives both towns are Finland's, with 1 only Viipuri is. With 0 Finland still
        // owns Viipuri, but neither town is a secondary objective, so it must not count.
        for (Tile* town : Towns::now().victoryPoints) {
            town->SecondaryObjective = one.objectives > 0;
            town->ownerPlayer = &(town->CityName == "Viipuri" || one.objectives == 2 ? finland() : soviets());
        }
        ASSERT_TRUE(AwardCampaign());
        const auto award = AwardCampaign();
        ASSERT_TRUE(award);
        EXPECT_EQ(finland().XP, one.experience);
        // The numbers with a plus in the text must add up to what was paid, so that the player
        // reads the same sum that he gets.
        int32_t told = 0;
        for (const auto& row : QRegularExpression("\\+(\\d+)").globalMatch(DescribeAward(*award)))
            told += row.captured(1).toInt();
        EXPECT_EQ(told, one.experience);
    }
    EXPECT_EQ(soviets().XP, 0);
    // No nation in this war is called Sweden, so there is nobody to award.
    field.map().OriginalCampaignCountry = "Sweden";
    EXPECT_FALSE(AwardCampaign());
}

// XPAwarded is already set, so nothing is paid and only the rank is worked out. The expected ranks
// are 13 points apart: 12 is still rank 1 and 13 is rank 2. At 300 that would be rank 24, but 20
// is the highest expected, and its next mark stays 260.
TEST_F(Campaign, RanksFollowExperience) {
    field.map().XPAwarded = true;
    for (const auto& [experience, rank, next] :
         {std::tuple(0, 1, 13), std::tuple(12, 1, 13), std::tuple(13, 2, 26), std::tuple(300, 20, 260)}) {
        finland().XP = experience;
        AwardCampaign();
        EXPECT_EQ(finland().Rank, rank);
        EXPECT_EQ(finland().XPNeededForNextRank, next);
    }
}

// Several stored games share the name Karelia or the title, and only the one beside the present
// scenario, in the folder North, is right.
TEST_F(Campaign, GoesOnWithTheChosenScenario) {
    soviets().IncomeModifier = 15;
    field.map().FileName = "Winter War";
    // This unit is placed before the scenarios are stored, so it is in them. The veteran and the
    // policy come later and can reach the next battle only by being carried over.
    const Unit& enemy = field.put("Soviet Union", Kinds::Infantry(), 4, 2);
    write("Campaigns/Finland/North/1939", "Winter War", "The present one");
    write("Campaigns/Finland/North/1941", "Karelia", "The right one");
    write("Campaigns/Finland/East/1941", "Karelia", "That of another front");
    write("Campaigns/Soviet Union/Finland/1941", "Karelia", "The other side's");
    // This save has the title of the next scenario, so the save of that battle must take another
    // name.
    write("Saves", "The right one", "The player's own");
    Unit& veteran = field.put("Finland", Kinds::Tank(), 2, 2);
    veteran.IsCoreUnit = true;
    veteran.ID = enemy.ID;  // the next scenario has a unit of this number, too
    veteran.CurrHP = 20;
    veteran.Lvl = 3;
    veteran.Hero = std::make_shared<Hero>();
    field.policy("Finland", Policies::Type::Blitzkrieg);
    // This one is not a core unit and has to stay behind, which is why a single unit is expected
    // later.
    field.put("Finland", Kinds::Infantry(), 2, 1);
    field.map().NextMap = "Karelia";
    field.map().NextMap2 = "Missing";
    Rules::now().difficulty = 3;
    PlayerSettings::Instance().ownRules.policies = true;  // for the next battle

    EndPanel& panel = *EndPanel::instance;
    panel.EndTheGame(GameOutcomes::VICTORY);
    EXPECT_EQ(finland().GameOutcome, GameOutcomes::VICTORY);
    EXPECT_EQ(soviets().GameOutcome, GameOutcomes::DEFEAT);
    EXPECT_FALSE(panel.continue_Button.visible());
    const int32_t experience = finland().XP, rank = finland().Rank;
    EXPECT_GT(rank, 1);
    panel.nextScenarioChoice2_Button.Click();
    EXPECT_EQ(veteran.CurrHP, 20) << "a missing file changes nothing";

    panel.nextScenarioChoice1_Button.Click();
    EXPECT_EQ(veteran.CurrHP, 20) << "the battle that ended is still open";
    // The next game takes over here. The references to the veteran and the enemy belong to the old
    // one and are not used from here on.
    Host::RunFor(0.1);
    EXPECT_EQ(field.map().ScenarioName, "The right one");
    EXPECT_EQ(finland().XP, experience);
    EXPECT_EQ(finland().Rank, rank);
    EXPECT_TRUE(finland().HasPolicy(Policies::Type::Blitzkrieg));
    ASSERT_EQ(finland().ListOfUnits.size(), 1u);
    const Unit& carried = *finland().ListOfUnits[0];
    // Both had the same number before, so the carried unit must have been given a new one.
    EXPECT_NE(carried.ID, soviets().ListOfUnits.at(0)->ID);
    EXPECT_TRUE(carried.IsReserve);
    // The veteran went in with 20 and comes out at full strength, while level and hero are kept.
    EXPECT_EQ(carried.CurrHP, 100);
    EXPECT_EQ(carried.Lvl, 3);
    EXPECT_TRUE(carried.Hero);
    EXPECT_EQ(carried.OwnerPlayer, &finland());
    // The file holds 15; the rest is expected to come on top at difficulty 3.
    EXPECT_EQ(soviets().IncomeModifier, 20);
    // Saves must be complete before the file is looked for.
    Utils::FinishSaves();
    EXPECT_TRUE(QFile::exists(dataFolder.filePath("Saves/The right one (2).sav")))
        << "beside the player's own";
}

// The file already contains a tank with the number 5, since it is stored after the tank was
// placed. When the veteran joins, he keeps 5 and his name, and the scenario's own tank is expected
// to become 1.
TEST_F(Campaign, VeteransKeepTheirNumbers) {
    Unit& tank = field.put("Finland", Kinds::Tank(), 2, 2);
    tank.IsCoreUnit = true;
    tank.CategoryID = 5;
    write("Campaigns/Finland/North/1941", "Karelia", "Karelia");  // where another unit is the 5th of its kind
    tank.ForcedCustomName = "The old guard";
    field.map().NextMap = "Karelia";
    EndPanel::instance->EndTheGame(GameOutcomes::VICTORY);
    EndPanel::instance->nextScenarioChoice1_Button.Click();
    Host::RunFor(0.1);
    ASSERT_EQ(finland().ListOfUnits.size(), 2u);
    EXPECT_EQ(finland().ListOfUnits[0]->CategoryID, 1);
    EXPECT_EQ(finland().ListOfUnits[1]->GetUnitName(), "The old guard");
    EXPECT_EQ(finland().ListOfUnits[1]->CategoryID, 5);
}

// Nobody sits at the screen and the enemy is at turn, yet Finland must still count as the reader.
// It gets no experience but does get the way on after a defeat, with its one core unit.
TEST_F(Campaign, WhoLeavesHisNationToTheComputerKeepsItsVeteransAndHearsItsEnd) {
    write("Campaigns/Finland/North/1941", "Karelia", "Karelia");
    field.put("Finland", Kinds::Tank(), 2, 2).IsCoreUnit = true;
    field.map().NextMapDefeat = "Karelia";
    finland().IsComputer = true;
    Seats::now().SitDown(nullptr);
    Turn::now().currPlayer = &soviets();
    EXPECT_EQ(Seats::now().reader(), &finland());
    EXPECT_FALSE(AwardCampaign()) << "for what the computer did";
    EndPanel::instance->EndTheGame(GameOutcomes::DEFEAT);
    EndPanel::instance->nextScenarioChoice1_Button.Click();
    Host::RunFor(0.1);
    EXPECT_EQ(field.map().ScenarioName, "Karelia");
    EXPECT_EQ(finland().ListOfUnits.size(), 1u);
}

// The file is stored with the roles of Finland and the Soviet Union reversed, and the present
// roles must win over it. Norway is in the file but not in the present game, so it has no role to
// remember and goes to the computer.
TEST_F(Campaign, AnAuthorsOwnOneRemembersWhoPlays) {
    field.nation("Sweden").nation("Norway");
    field.map().IsOfficial = false;
    field.map().NextMap = "Karelia";
    const auto isComputer = [&](const char* nation) { return field.player(nation).IsComputer; };
    finland().IsComputer = true;
    soviets().IsComputer = false;
    write("Maps", "Karelia", "Karelia");
    finland().IsComputer = false;
    soviets().IsComputer = true;
    field.game.listOfPlayers.pop_back();  // Norway comes later
    EndPanel::instance->EndTheGame(GameOutcomes::VICTORY);
    EndPanel::instance->nextScenarioChoice1_Button.Click();
    Host::RunFor(0.1);
    ASSERT_EQ(field.map().ScenarioName, "Karelia");
    EXPECT_FALSE(isComputer("Finland") || isComputer("Sweden"));
    EXPECT_TRUE(isComputer("Soviet Union") && isComputer("Norway"));
}

// Finland's defeat alone does not tell which of the other two has won, so the towns and the
// conditions of victory decide.
TEST_F(Campaign, OfThreeSidesOneWins) {
    field.nation("Sweden");
    soviets().Faction = "Communists";
    field.player("Sweden").Faction = "Allies";
    for (Tile* town : Towns::now().victoryPoints) town->ownerPlayer = &soviets();
    RecordOutcomes(GameOutcomes::DEFEAT);
    EXPECT_EQ(soviets().GameOutcome, GameOutcomes::VICTORY);
    EXPECT_EQ(field.player("Sweden").GameOutcome, GameOutcomes::DEFEAT);
    // Now the towns are divided between Finland and the Soviet Union, and Sweden is no longer
    // counted as beaten.
    field.at(1, 1).ownerPlayer = &finland();
    RecordOutcomes(GameOutcomes::DEFEAT);
    EXPECT_EQ(field.player("Sweden").GameOutcome, GameOutcomes::VICTORY) << "he gave up too early to tell";
    // The limit is 24 in round 25, so time has run out, and the damage asked for has not been
    // reached.
    field.map().NumberOfTurnsToWin = field.map().turnCount - 1;
    field.map().NumberOfDamageToWin = 1000;
    RecordOutcomes(GameOutcomes::DEFEAT);
    EXPECT_EQ(field.player("Sweden").GameOutcome, GameOutcomes::DEFEAT) << "nobody has done so much damage";
}

// The end is saved within the next frame. Loading that file stands for a program that was closed
// there: the panel and its choice must come back, without a second award or a second autosave.
TEST_F(Campaign, AVictoryLeadsOnThoughTheProgramFallsAtItsEnd) {
    field.map().NextMap = "Karelia";
    PlayerSettings& settings = PlayerSettings::Instance();
    settings.AutosavesAmount = 2;
    EndPanel::instance->EndTheGame(GameOutcomes::VICTORY);
    const int32_t experience = finland().XP;
    Host::Frame(0.02);
    EXPECT_EQ(settings.AutosavesCurrent, 1);
    const QString file = Utils::GetMostRecentSaveFile()->filePath();
    Scenes::BeforeNext(
        [game = Utils::ReadGame(file)] { GameData::Instance().SetData(std::move(*game), Opening::Resumed); });
    Scenes::Load(Scene::Game);
    Host::RunFor(0.1);
    EXPECT_TRUE(EndPanel::instance->shown());
    EXPECT_TRUE(EndPanel::instance->nextScenarioChoice1_Button.visible());
    EXPECT_EQ(finland().XP, experience);
    EXPECT_EQ(settings.AutosavesCurrent, 1) << "a look at it costs no other war its save";
}

// The path of the first save is taken before the surrender, because leaving again gives the game
// another one. The earlier file must still hold a war without an outcome, and the later one must
// offer the way on after a defeat.
TEST_F(Campaign, ASurrenderThatIsLeftAtItsEndLeadsOnAndMayBeTriedAgain) {
    field.map().NextMapDefeat = "Viipuri";
    SaveWhenLeft::Leave([] {});
    const QString before = Utils::PathOfSave(field.game, field.game.leftAs);
    EndPanel::instance->Forfeit();
    SaveWhenLeft::Leave([] {});
    const QString end = Utils::PathOfSave(field.game, field.game.leftAs);
    EXPECT_NE(end, before);
    EXPECT_EQ(Utils::ReadGame(before)->listOfPlayers.front()->GameOutcome, GameOutcomes::NONE);
    Scenes::BeforeNext(
        [game = Utils::ReadGame(end)] { GameData::Instance().SetData(std::move(*game), Opening::Resumed); });
    Scenes::Load(Scene::Game);
    Host::RunFor(0.1);
    EXPECT_EQ(EndPanel::instance->nextScenarioChoice1_Button.text(), "Viipuri");
}

TEST_F(Campaign, AWarThatIsOverKeepsTheSaveInWhichItWasLeftButIsNotContinued) {
    ASSERT_TRUE(field.map().IsCampaign && field.map().NextMap.isEmpty()) << "nor is a campaign's last battle";
    field.map().WeatherSeed = 7;
    SaveWhenLeft::Leave([] {});
    const QString file = Utils::PathOfSave(field.game, field.game.leftAs);
    const QByteArray before = Files::Read(file);
    EXPECT_TRUE(Utils::GetMostRecentSaveFile());
    EndPanel::instance->EndTheGame(GameOutcomes::VICTORY);
    // Another round makes sure that a file written again would differ from the one read before.
    ++field.map().turnCount;
    SaveWhenLeft::Leave([] {});
    EXPECT_EQ(Files::Read(file), before);
    EXPECT_FALSE(Utils::GetMostRecentSaveFile());
    // Playing on makes the war a running one again, so leaving it writes to its save once more.
    EndPanel::instance->ContinueFinishedGame();
    SaveWhenLeft::Leave([] {});
    EXPECT_NE(Files::Read(file), before) << "he plays on";
}

// Karelia is stored before NextMap is set, so the file names no scenario after it and is the last
// battle. Winning it must also keep the save of the first battle from being offered.
TEST_F(Campaign, WhoeverHasWonItsLastBattleHasNothingLeftToContinue) {
    field.map().WeatherSeed = 7;
    write("Campaigns/Finland/North/1941", "Karelia", "Karelia");
    field.map().NextMap = "Karelia";
    SaveWhenLeft::Leave([] {});
    EndPanel::instance->EndTheGame(GameOutcomes::VICTORY);
    EndPanel::instance->nextScenarioChoice1_Button.Click();
    Host::RunFor(0.5);
    ASSERT_EQ(field.map().ScenarioName, "Karelia");
    EXPECT_TRUE(Utils::GetMostRecentSaveFile());
    EndPanel::instance->EndTheGame(GameOutcomes::VICTORY);
    SaveWhenLeft::Leave([] {});
    EXPECT_FALSE(Utils::GetMostRecentSaveFile()) << "nor the battle before";
}

// The surrender comes first, and the victory reported after it must change neither the outcome nor
// the choices, nor pay experience.
TEST_F(Campaign, ADefeatOffersItsOwnWayOn) {
    field.map().NextMap = "Karelia";
    field.map().NextMapDefeat = "Viipuri";
    EndPanel& panel = *EndPanel::instance;
    panel.Forfeit();
    panel.EndTheGame(GameOutcomes::VICTORY);
    EXPECT_EQ(panel.nextScenarioChoice1_Button.text(), "Viipuri");
    EXPECT_FALSE(panel.nextScenarioChoice2_Button.visible());
    EXPECT_EQ(finland().GameOutcome, GameOutcomes::DEFEAT);
    EXPECT_EQ(finland().XP, 0);
}

// Surrender is closed in round 4 and open in round 5. The recorder is made after the menu was
// used, and exactly one call to the online game is expected.
TEST_F(Campaign, AnOnlineGameGoesOnWhenOneOfItsPlayersSurrenders) {
    field.map().IsCampaign = false;
    field.game.isPBEM = true;
    for (const int turn : {4, 5}) {
        field.map().turnCount = turn;
        GameMenu::instance->ManageInGameMenu();
        EXPECT_EQ(GameMenu::instance->forfeit.interactable(), turn == 5);
        GameMenu::instance->Hide();
    }
    const PortRecorder calls;
    EndPanel::instance->Forfeit();
    EXPECT_EQ(calls.calls().filter("OnlineGames::"), QStringList{"OnlineGames::Forfeit()"});
}

// The first pass has the Soviet Union as the only other person, so the question must not speak of
// playing on. The second pass adds Sweden, and two people would remain.
TEST_F(Campaign, WhoeverSurrendersReadsWhetherOthersPlayOn) {
    field.map().IsCampaign = false;
    field.game.isPBEM = true;
    field.map().turnCount = 5;
    // The same id in the settings and in the player makes Finland the nation of whoever uses this
    // device.
    finland().UserId = PlayerSettings::Instance().UserId = QUuid::createUuid();
    for (const QString other : {"Soviet Union", "Sweden"}) {
        Player& player = field.nation(qPrintable(other)).player(qPrintable(other));
        player.IsComputer = false;
        player.UserId = QUuid::createUuid();
        // A new recorder in each pass keeps the question of the first out of the second.
        const PortRecorder calls;
        GameMenu::instance->forfeit.Click();
        const QString question = calls.calls().filter("AskToDestroy").join(' ');
        EXPECT_EQ(question.contains("play on"), other == "Sweden") << "else the only other one has won";
    }
}

// The end came while the computer's turn was still waiting for its start, so continuing has to set
// that off as well.
TEST_F(Campaign, AComputerPlaysOnWhenItsTurnWasOpenedAtTheEnd) {
    Turn::now().currPlayer = &soviets();
    ComputersTurn::now().startAITurn = false;  // nobody has pressed "Resume"
    EndPanel::instance->EndTheGame(GameOutcomes::DEFEAT);
    EndPanel::instance->ContinueFinishedGame();
    EXPECT_TRUE(ComputersTurn::now().startAITurn);
}

// The winners are kept as one text for each scenario. A second Axis victory adds nothing, one of
// the Communists appends Allies, and one of a neutral nation leaves no entry.
TEST_F(Campaign, RemembersWhichSidesHaveWon) {
    field.map().FileName = "Winter War";
    const auto& completed = PlayerSettings::Instance().CompletedScenarioz;
    RecordCompletion();
    RecordCompletion();
    EXPECT_EQ(completed.value("Winter War"), "Axis");
    finland().Faction = "Communists";
    RecordCompletion();
    EXPECT_EQ(completed.value("Winter War"), "AxisAllies");
    finland().Faction = "Neutral";
    field.map().FileName = "Barbarossa";
    RecordCompletion();
    EXPECT_FALSE(completed.contains("Barbarossa"));
}

// The first NextTurn brings the second person to the screen, still in round 1, so he gets the
// briefing of his own nation. The next one opens round 2, where it must stay closed.
TEST_F(Campaign, WhoeverPlaysSecondAtThisDeviceIsToldWhatItIsAboutToo) {
    BriefingPanel& briefing = *BriefingPanel::instance;
    field.map().IsCampaign = soviets().IsComputer = false;
    field.map().turnCount = 1;
    soviets().ScenarioDescription = "Hold Leningrad.";
    MapGO::instance->switchedOff = {{"tggl-manpower", ""}, {"tggl-research", ""}};
    TurnManager::instance->NextTurn();
    EXPECT_TRUE(briefing.shown());
    EXPECT_EQ(briefing.scenarioDescription_text.text(), "Hold Leningrad.");
    EXPECT_EQ(briefing.switchedOff_text.text(), "Not in this battle: Manpower, Research");
    briefing.startResumeButton.Click();
    TurnManager::instance->NextTurn();
    EXPECT_FALSE(briefing.shown()) << "in the second round all know";
}

// A turn that ends while the end panel is open must not cover it. The hand-over is held back until
// the panel is closed by continuing.
TEST_F(Campaign, TwoPeopleWhoPlayOnHandOverAsBefore) {
    field.map().IsCampaign = soviets().IsComputer = false;
    field.game.offlinePBEM = true;
    EndPanel& panel = *EndPanel::instance;
    panel.EndTheGame(GameOutcomes::VICTORY);
    TurnManager::instance->NextTurn();
    EXPECT_FALSE(HandOverPanel::instance->shown() || TurnSummary::instance->shown()) << "over the end";
    panel.continue_Button.Click();
    EXPECT_FALSE(panel.shown());
    EXPECT_TRUE(HandOverPanel::instance->shown());
}
