// Several people at one device: each sees and commands only his own side.
#include "ui/battle/game/hand_over.h"

#include "battle/diplomacy/player_control.h"
#include "battle/events/unread_messages.h"
#include "battle/turn/nations.h"
#include "battle/turn/turn_manager.h"
#include "core/persistence/save_files.h"
#include "core/players/seats.h"
#include "host/scenes.h"
#include "ports/dialogs.h"
#include "ports/map_looks.h"
#include "support/host.h"
#include "support/press_key.h"
#include "support/world.h"
#include "ui/battle/game/game_menu.h"
#include "ui/battle/news/turn_summary.h"
#include "ui/battle/story/briefing.h"
#include "ui/battle/story/end_panel.h"
#include "ui/battle/story/objectives_panel.h"
#include "ui/battle/turn_owner.h"
#include "ui/battle/units/order_of_battle.h"
#include "ui/dialogs.h"

#include <gtest/gtest.h>

namespace {

// Seats two people among four nations that play in the order of their making: Manchukuo
// (computer), Japan (person), Mongolia (computer), Soviet Union (person). A computer's turn thus
// lies between any two people, and the sheet can ask for the next person while the computer still
// plays. A test calls Open, then Confirm, then passes turns with NextTurn, and reads from Asked
// who is asked for and whose map lies below.
class HandOver : public HostTest {
  protected:
    HandOver() {
        // The settings are shared by the whole program, so they are reset here to keep one test
        // from inheriting another's.
        PlayerSettings::Reset();
        int column = 0;
        for (const char* name : {"Manchukuo", "Japan", "Mongolia", "Soviet Union"})
            world.nation(name).town(name, ++column, 1);
        world.player("Manchukuo").IsComputer = world.player("Mongolia").IsComputer = true;
        // This brings up the sheet between people. Tests that set it to false play without it.
        world.game.offlinePBEM = true;
    }

    // Loads the battle with the named nation on turn. The flags, the turn number and the kind of
    // opening are set before the scene loads, since it starts from them. A resumed game stands at
    // turn 3, a new one at turn 1.
    void Open(const char* onTurn, bool isLoaded = true) {
        // The comparison comes first and its result goes into both flags, so exactly the named
        // nation has them.
        for (const auto& player : world.game.listOfPlayers)
            player->IsPlaying = player->IsPlayingFirst = player->Name == onTurn;
        world.map().turnCount = isLoaded ? 3 : 1;
        world.game.opening = isLoaded ? Opening::Resumed : Opening::New;
        Host::Reset();
        Scenes::Load(Scene::Game);
        Host::RunFor(0.1);
    }
    // Confirms the turn, then the briefing, as a player does.
    static void Confirm(const char* password = "") {
        // A wrong password leaves the sheet where it is, and the briefing is then not touched. The
        // empty default suits nations without a password.
        HandOverPanel::instance->password.SetValue(password);
        HandOverPanel::instance->startTurn.Click();
        if (!HandOverPanel::IsCovering() && BriefingPanel::instance->shown())
            BriefingPanel::instance->Start();
        Host::Frame(0.02);
    }
    // The person for whom the sheet asks, and the one whose map lies below it.
    static std::string Asked() {
        // Both names are given because they can differ: "Japan, Japan" means that the sheet asks
        // for Japan above Japan's own map, "none, Japan" that the sheet is gone.
        const Player* here = Seats::now().here();
        const QString name = here ? here->Name.text() : "nobody";
        if (!HandOverPanel::IsCovering()) return "none, " + name.toStdString();
        // The sheet's line ends in a colon and the name, and the section after the colon is the
        // name alone.
        return (HandOverPanel::instance->nextPlayer.text().section(": ", 1) + ", " + name).toStdString();
    }

    static bool IsMapHidden() {
        // The panel settles this once a frame, so a frame runs before the property is read.
        Host::Frame(0.02);
        return EndPanel::instance->property("isMapOfNext").toBool();
    }

    World world{8, 4};
};

}  // namespace

TEST_F(HandOver, WhoeverIsNextFromTheNationOnTurnOnConfirmsBeforeHisMapIsSeen) {
    for (const bool isLoaded : {false, true}) {
        // On the left the nation on turn, on the right the person asked for. The search starts
        // with the nation itself, so Japan gets Japan, while Mongolia, a computer, leads on to the
        // Soviet Union.
        for (const auto& [onTurn, next] : std::initializer_list<std::pair<const char*, const char*>>{
                 {"Manchukuo", "Japan"}, {"Japan", "Japan"}, {"Mongolia", "Soviet Union"}}) {
            Open(onTurn, isLoaded);
            EXPECT_EQ(Asked(), std::string(next) + ", " + next) << onTurn << isLoaded;
        }
    }
    world.player("Soviet Union").StoreLocalPassword("vodka");
    Open("Mongolia");
    // A wrong password: the sheet stays and goes on asking.
    Confirm("sake");
    EXPECT_EQ(Asked(), "Soviet Union, Soviet Union");
    Confirm("vodka");
    EXPECT_EQ(Asked(), "none, Soviet Union");
    // The turn passes from Mongolia to the Soviet Union, whose player confirmed while Mongolia was
    // still playing.
    TurnManager::instance->NextTurn();
    EXPECT_EQ(Asked(), "none, Soviet Union") << "he has confirmed already";
    // The two turns lead past Manchukuo, which needs nobody, to Japan.
    TurnManager::instance->NextTurn();
    TurnManager::instance->NextTurn();
    EXPECT_EQ(Asked(), "Japan, Japan");

    world.game.offlinePBEM = false;
    Open("Mongolia");
    // The sheet is off, but the seat still goes to the next person.
    EXPECT_EQ(Asked(), "none, Soviet Union");
}

TEST_F(HandOver, WhoeverTakesOverANationLaterReadsItsBriefingOnce) {
    Player& mongolia = world.player("Mongolia");
    mongolia.ScenarioDescription = "Hold the river.";
    Open("Japan");
    Confirm();
    // Makes the computer's nation a person's in the middle of the game.
    SwitchPlayerControl(mongolia);
    TurnManager::instance->NextTurn();
    ASSERT_EQ(Asked(), "Mongolia, Mongolia");
    Confirm();
    const BriefingPanel& briefing = *BriefingPanel::instance;
    // The briefing is still open after Confirm, so it came with the last frame and must be started
    // by hand below.
    ASSERT_TRUE(briefing.shown());
    EXPECT_EQ(briefing.scenarioDescription_text.text(), "Hold the river.");
    BriefingPanel::instance->Start();
    // Away to the computer and back again. The briefing has been read and mustn't return.
    for (int i = 0; i < 2; ++i) SwitchPlayerControl(mongolia);
    Host::Frame(0.02);
    EXPECT_FALSE(briefing.shown());
    EXPECT_TRUE(world.game.unreadMessages.empty());
}

TEST_F(HandOver, EnterStartsTheTurnOfWhoeverHasNoPassword) {
    Open("Japan");
    // The key does what the start button does.
    PressKey(KeyCode::Return);
    EXPECT_EQ(Asked(), "none, Japan");
}

TEST_F(HandOver, WhoeverSetsAPasswordReadsWhatHeTypes) {
    Open("Japan");
    // Japan has no password yet, so the field is for choosing one and shows the letters. Once one
    // is stored, the field hides them.
    EXPECT_FALSE(HandOverPanel::instance->password.masked());
    world.player("Japan").StoreLocalPassword("sake");
    Open("Japan");
    EXPECT_TRUE(HandOverPanel::instance->password.masked());
}

TEST_F(HandOver, WhoeverFollowsANationThatLeavesTheGameInItsTurnIsAskedFor) {
    Open("Japan");
    Confirm();
    // The Soviet Union isn't on turn, so its end asks nobody for anything.
    RemovePlayer(world.player("Soviet Union"));
    Host::Frame(0.02);
    EXPECT_EQ(Asked(), "none, Japan");
    // With the Soviet Union gone and Japan about to go, Poland gives the sheet a person to ask
    // for.
    world.nation("Poland").town("Warsaw", 6, 1);
    RemovePlayer(world.player("Japan"));
    Host::Frame(0.02);
    EXPECT_EQ(Asked(), "Poland, Poland") << "though a computer plays first";
}

TEST_F(HandOver, WhoeverLeavesHisNationToTheComputerSeesNobodyElsesMap) {
    Open("Japan");
    Confirm();
    // Japan is on turn and has no person any more. The sheet must come up at once and not wait for
    // the next turn.
    SwitchPlayerControl(world.player("Japan"));
    Host::Frame(0.02);
    EXPECT_EQ(Asked(), "Soviet Union, Soviet Union");
}

TEST_F(HandOver, TheSheetFollowsWhomTheComputersBeatBelowIt) {
    Open("Manchukuo");
    ASSERT_EQ(Asked(), "Japan, Japan");
    // Japan falls while the sheet is asking for it, and the sheet has to move on to the next
    // person.
    RemovePlayer(world.player("Japan"));
    Host::Frame(0.02);
    EXPECT_EQ(Asked(), "Soviet Union, Soviet Union");
    RemovePlayer(world.player("Soviet Union"));
    Host::Frame(0.02);
    // Without anyone left, the sheet must go for good after this press and not come back with the
    // next frame.
    Confirm();
    EXPECT_FALSE(HandOverPanel::IsCovering()) << "nobody is left to be asked";
}

TEST_F(HandOver, NothingOfTheNextPersonsCanBeReachedFromTheSheet) {
    Open("Japan");
    Confirm();
    PressKey(KeyCode::Escape);
    // Two turns: from Japan to Mongolia and on to the Soviet Union.
    TurnManager::instance->NextTurn();
    TurnManager::instance->NextTurn();
    ASSERT_EQ(Asked(), "Soviet Union, Soviet Union");
    ASSERT_TRUE(TurnSummary::instance->shown()) << "below the sheet";
    // These keys open panels, end the turn or change tools on the map. Under the sheet they must
    // have no effect.
    const PlayerSettings& keys = PlayerSettings::Instance();
    for (const KeyCode key : {keys.ToggleOrderOfBattle, keys.Objectives, keys.EndTurn, keys.SelectEraser})
        PressKey(key);
    // Calls the panel directly, so that the refusal doesn't depend on the key.
    OrderOfBattleGO::instance->ManageOOB();
    EXPECT_FALSE(OrderOfBattleGO::instance->shown() || ObjectivesPanel::instance->shown());
    EXPECT_FALSE(ConfirmationWindowGO::active || MapLooks::IsErasingOrDrawing());
    EXPECT_TRUE(Panels::MustWaitForTurn());

    // News for the person who is asked for is held back. It appears after he confirms, as checked
    // further down.
    TellNews("Japan", "Soviet Union", "made peace", {});
    EXPECT_FALSE(Scenes::Root().Find<RelationshipMessage>());

    PressKey(KeyCode::Escape);
    EXPECT_TRUE(GameMenu::instance->shown() && TurnSummary::instance->shown());
    EXPECT_FALSE(GameMenu::instance->manual.visible()) << "it would lie on the sheet";
    // The question lies above the menu, so the first Escape closes the question and only the
    // second the menu.
    Dialogs::ShowConfirmationWindow("Quit?", [] {});
    PressKey(KeyCode::Escape);
    EXPECT_FALSE(ConfirmationWindowGO::active);
    PressKey(KeyCode::Escape);
    EXPECT_FALSE(GameMenu::instance->shown());
    Confirm();
    EXPECT_FALSE(Panels::MustWaitForTurn());
    EXPECT_TRUE(Scenes::Root().Find<RelationshipMessage>());
    PressKey(keys.ToggleOrderOfBattle);
    EXPECT_TRUE(OrderOfBattleGO::instance->shown());
}

TEST_F(HandOver, WhoReadsTheEndDoesntSeeTheNextPersonsMap) {
    Open("Japan");
    Confirm();
    TurnManager::instance->NextTurn();
    // With everybody in one faction no enemy is left, and the next turn ends the game.
    for (const auto& player : world.game.listOfPlayers) player->Faction = "Axis";
    TurnManager::instance->NextTurn();
    ASSERT_TRUE(EndPanel::instance->shown());
    // The turn has reached the Soviet Union while Japan's player may still be reading, so the map
    // is covered until the sheet asks.
    EXPECT_TRUE(IsMapHidden());
    EndPanel::instance->ContinueFinishedGame();
    EXPECT_EQ(Asked(), "Soviet Union, Soviet Union");
}

TEST_F(HandOver, TheEndHidesTheMapAlsoWhenTheTurnPassesOnLater) {
    Open("Japan");
    Confirm();
    TurnManager::instance->NextTurn();
    EndPanel::instance->EndTheGame(GameOutcomes::DEFEAT);  // Mongolia has taken the last town
    // Mongolia is on turn and the map still belongs to Japan's player, so it may be seen.
    EXPECT_FALSE(IsMapHidden());
    TurnManager::instance->NextTurn();
    EXPECT_TRUE(IsMapHidden());
    // Both people hand over to the computer. There is nobody left from whom the map would have to
    // be kept.
    for (const char* person : {"Japan", "Soviet Union"}) SwitchPlayerControl(world.player(person));
    EXPECT_FALSE(IsMapHidden()) << "only computers are left";
}

TEST_F(HandOver, TheSaveOfTheFirstOneIsTheSameWar) {
    Open("Japan", false);
    Confirm();
    TurnManager::instance->NextTurn();
    TurnManager::instance->NextTurn();
    ASSERT_EQ(Asked(), "Soviet Union, Soviet Union");
    // The file is named after the nation and the turn, which is 1 because the game was opened as
    // new.
    const auto save = Utils::ReadGame(Utils::PathOfSave(world.game, "Soviet Union_1"));
    // A scenario that begins anew would get another seed here, a war that goes on keeps its own.
    save->Repair();
    EXPECT_EQ(save->map->WeatherSeed, world.map().WeatherSeed) << "no scenario that begins anew";
}

TEST_F(HandOver, WhoeverLeavesWhileComputersPlayReadsTheirNewsWhenHeComesBack) {
    world.game.offlinePBEM = false;
    // Japan is now the only person.
    world.player("Soviet Union").IsComputer = true;
    Open("Manchukuo");
    world.map().Date = Date(1939, 12, 1);
    TellStory("The river carries ice.");
    TellNews("Mongolia", "Japan", "relationship-war declaration", {});
    world.map().Date = Date(1939, 12, 8);
    // Loading again stands for leaving and coming back. The news outlasts it because it is kept in
    // the game, not in the scene.
    Open("Manchukuo");
    BriefingPanel::instance->Start();
    TurnManager::instance->NextTurn();
    Host::Frame(0.02);
    ASSERT_TRUE(EventMessageWindow::active);
    EXPECT_EQ(EventMessageWindow::active->message_Text.text(), "The river carries ice.");
    EXPECT_EQ(EventMessageWindow::active->date.text(), "1 December 1939") << "the day on which it came";
    // Closing takes effect with the next frame, hence the frame before each look at whether a
    // window is gone.
    EventMessageWindow::active->close_button.Click();
    Host::Frame(0.02);
    EXPECT_FALSE(EventMessageWindow::active);
    auto* const war = Scenes::Root().Find<RelationshipMessage>();
    ASSERT_TRUE(war);
    EXPECT_EQ(war->text.text(), "has declared war on");
    war->close_button.Click();
    Host::Frame(0.02);
    EXPECT_FALSE(Scenes::Root().Find<RelationshipMessage>());
}

TEST_F(HandOver, NewsThatNobodyHasClosedIsInTheSaveAndReadOnce) {
    Open("Japan");
    Confirm();
    world.map().Date = Date(1940, 5, 10);
    // Two pieces of news on one day, then a third a week later. They share a window: its head
    // bears the first day, and the later day stands in bold before its own news.
    for (const char* news : {"The river carries ice.", "Nobody fishes."}) TellStory(news, "Japan");
    world.map().Date = Date(1940, 5, 17);
    TellStory("The bridge is open.", "Japan");
    const QString file = dataFolder.filePath("Ice.sav");
    world.game.SaveData(file);
    // Only the news is taken from the file, which proves that the save contains it.
    world.game.unreadMessages = Utils::ReadGame(file)->unreadMessages;
    Open("Japan");
    Confirm();
    ASSERT_TRUE(EventMessageWindow::active);
    EXPECT_EQ(EventMessageWindow::active->date.text(), "10 May 1940");
    EXPECT_EQ(EventMessageWindow::active->message_Text.text(),
              "The river carries ice.\n\nNobody fishes.\n\n<b>17 May 1940</b>\nThe bridge is open.");
    EventMessageWindow::active->close_button.Click();
    Host::Frame(0.02);
    EXPECT_FALSE(EventMessageWindow::active);
    EXPECT_TRUE(world.game.unreadMessages.empty());
}

TEST_F(HandOver, NewsThatSomebodyLeavesOpenWaitsForHisNextTurn) {
    Open("Japan");
    Confirm();
    TellInTheirTurns({&world.player("Soviet Union")}, "Japan", "Soviet Union", "made peace");
    // Passes two turns, to the next person, confirms for him and tells whether the message is
    // there. From Japan the calls reach the Soviet Union, Japan and the Soviet Union again.
    const auto pass = [] {
        for (int i = 0; i < 2; ++i) TurnManager::instance->NextTurn();
        Confirm();
        Host::Frame(0.02);
        return bool(Scenes::Root().Find<RelationshipMessage>());
    };
    // The message is left open, so it is gone during Japan's turn and back in the third call.
    EXPECT_TRUE(pass());
    EXPECT_FALSE(pass()) << "Japan's people have news of their own";
    EXPECT_TRUE(pass());
}

TEST_F(HandOver, WhatAScenarioTellsDoesntWaitBehindNewsOfNations) {
    Open("Japan");
    Confirm();
    TellNews("Mongolia", "Japan", "relationship-war declaration", {});
    TellStory("The river carries ice.");
    Host::RunFor(0.1);
    // Both windows stand open together: neither queues behind the other.
    EXPECT_TRUE(Scenes::Root().Find<RelationshipMessage>() && EventMessageWindow::active);
}

TEST_F(HandOver, WhoLeadsSeveralNationsReadsNewsOnce) {
    world.game.offlinePBEM = false;
    Open("Manchukuo");
    // The same story goes to both nations of one person. Closing it in Japan's turn must also
    // settle it for the Soviet Union.
    for (const char* nation : {"Japan", "Soviet Union"}) TellStory("The river carries ice.", nation);
    BriefingPanel::instance->Start();
    TurnManager::instance->NextTurn();
    Host::Frame(0.02);
    ASSERT_TRUE(EventMessageWindow::active);
    EventMessageWindow::active->close_button.Click();
    for (int i = 0; i < 2; ++i) TurnManager::instance->NextTurn();
    Host::Frame(0.02);
    EXPECT_FALSE(EventMessageWindow::active);
}

TEST_F(HandOver, NoTurnEndsUnderNewsThatIsYetToBeRead) {
    Open("Japan");
    Confirm();
    TellStory("The river carries ice.");
    Host::Frame(0.02);
    PressKey(PlayerSettings::Instance().EndTurn);
    EXPECT_FALSE(ConfirmationWindowGO::active);
    // Closes the news. The same key as before then brings the question about ending the turn.
    PressKey(KeyCode::Return);
    PressKey(PlayerSettings::Instance().EndTurn);
    EXPECT_TRUE(ConfirmationWindowGO::active);
}
