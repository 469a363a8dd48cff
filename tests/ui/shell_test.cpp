/*
 * Drives the battle screen as a player would, with clicks and key presses, and checks which
 * panels, dialogs and messages are open and what has become of units and settings. The panels are
 * reached through shared instances, and the settings, rules, seats and selection are shared state
 * too, so the fixture first brings the screen to a known start with nothing open. Tests often
 * write straight into that state and then let the host run some frames, because texts, queued news
 * and buttons follow on a frame and not at the moment of the change.
 */
#include "ports/shell.h"

#include "battle/events/unread_messages.h"
#include "battle/selection.h"
#include "battle/unit_orders.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "host/input.h"
#include "host/input_lock.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "support/battlefield.h"
#include "support/press_key.h"
#include "ui/battle/game/game_menu.h"
#include "ui/battle/game/game_speed.h"
#include "ui/battle/game/hand_over.h"
#include "ui/battle/nations/policies_menu.h"
#include "ui/battle/nations/research_menu.h"
#include "ui/battle/news/chat_box.h"
#include "ui/battle/panel_bar.h"
#include "ui/battle/store/reserve_panel.h"
#include "ui/battle/store/store.h"
#include "ui/battle/story/end_panel.h"
#include "ui/battle/story/objectives_panel.h"
#include "ui/battle/top_bar.h"
#include "ui/battle/units/command_bar.h"
#include "ui/battle/units/core_units_panel.h"
#include "ui/battle/units/order_of_battle.h"
#include "ui/battle/units/unit_panels.h"
#include "ui/dialogs.h"
#include "ui/tutorial/manual_panel.h"
#include "view/new_minimap.h"

#include <gtest/gtest.h>

namespace {

class BattleInterface : public testing::Test {
  protected:
    BattleInterface() {
        field.nation("Finland").town("Viipuri", 1, 1);
        TakeTurn(field.player("Finland"));
        PlayerSettings::Reset();  // with the usual keys
        // The rules of the battle are taken from the settings that were just reset, so both start
        // from the same defaults.
        Rules::now() = PlayerSettings::Instance().ownRules;
        Host::RunFor(0.1);
        PressKey(KeyCode::Escape);  // closes the summary of the last turn
        // Escape opens the menu when there is nothing to close. If no summary was open, the first
        // press has done just that, and a second one closes the menu again.
        if (GameMenu::instance->shown()) PressKey(KeyCode::Escape);
    }

    Battlefield field{6, 4};
};

}  // namespace

TEST_F(BattleInterface, FastForwardEndsWithTheBattle) {
    bool& isFast = PlayerSettings::Instance().FastAI;
    // Both starting values are tried, since ending the fast forward must bring back what the
    // player had before and not simply switch it off.
    for (const bool usual : {false, true}) {
        isFast = usual;
        CommandBar::instance->aiSpeed.SetVisible(true);
        CommandBar::instance->aiSpeed.Click();
        EXPECT_EQ(isFast, !usual);
        GameSpeed::instance->EndFastForward();
        EXPECT_EQ(isFast, usual);
    }
    isFast = false;
    // In slow mode the first click leaves that mode and the second brings it back.
    PlayerSettings::Instance().IsAISlowMode = true;
    CommandBar::instance->aiSpeed.Click();
    EXPECT_FALSE(PlayerSettings::Instance().IsAISlowMode);
    CommandBar::instance->aiSpeed.Click();
    EXPECT_TRUE(PlayerSettings::Instance().IsAISlowMode) << "as it was";
    CommandBar::instance->aiSpeed.Click();
    // Frames run between the changes so that the interface can notice the setting being altered
    // from elsewhere. After that the value counts as the player's own choice, and ending the fast
    // forward must not undo it.
    Host::RunFor(0.1);
    isFast = false;
    Host::RunFor(0.1);
    isFast = true;
    GameSpeed::instance->EndFastForward();
    EXPECT_TRUE(isFast) << "chosen in the settings since";
}

TEST_F(BattleInterface, FastForwardIsNotKeptWhenTheSystemEndsTheProgram) {
    CommandBar::instance->aiSpeed.SetVisible(true);
    CommandBar::instance->aiSpeed.Click();
    EXPECT_TRUE(PlayerSettings::Instance().FastAI);
    Host::Quit();
    // Quitting is followed by one more frame, in which the host can act on the request.
    Host::Frame(0.02);
    // Reads the settings back from where they were saved. The value in memory was true, so false
    // shows that the usual speed was put back before saving.
    PlayerSettings::Load();
    EXPECT_FALSE(PlayerSettings::Instance().FastAI);
}

TEST_F(BattleInterface, EscapeClearsTheTableAndOpensTheMenuWhenNothingLiesOnIt) {
    // The policies and the objectives can be open together, and a single Escape closes both. Only
    // the next press, with nothing left to close, opens the menu, which also stops the clock.
    PoliciesMenu::instance->Show();
    ObjectivesPanel::instance->Show();
    PressKey(KeyCode::Escape);
    EXPECT_FALSE(PoliciesMenu::instance->shown() || ObjectivesPanel::instance->shown());
    EXPECT_FALSE(GameMenu::instance->shown());
    EXPECT_FALSE(InputLock::isUIOpen());
    PressKey(KeyCode::Escape);
    EXPECT_TRUE(GameMenu::instance->shown());
    EXPECT_EQ(Clock::TimeScale(), 0);
    PressKey(KeyCode::Escape);
    EXPECT_FALSE(GameMenu::instance->shown());
    EXPECT_EQ(Clock::TimeScale(), 1);

    // A question or a message takes the key for itself. The panel below must survive that press.
    PoliciesMenu::instance->Show();
    Dialogs::ShowConfirmationWindow("Are you sure?", [] {});
    PressKey(KeyCode::Escape);
    EXPECT_FALSE(ConfirmationWindowGO::active);
    EXPECT_TRUE(PoliciesMenu::instance->shown()) << "the question alone closes";
    Dialogs::ShowMessage("The road is blocked.", 2);
    PressKey(KeyCode::Escape);
    EXPECT_FALSE(Scenes::Root().Find<MessageBoxGO>());
    EXPECT_TRUE(PoliciesMenu::instance->shown()) << "the message alone closes";
    PoliciesMenu::instance->Hide();

    ChatBox::instance->Show();
    // The store is opened after the chat, yet Escape closes the chat first.
    StoreGO::instance->Show();
    PressKey(KeyCode::Escape);
    EXPECT_FALSE(ChatBox::instance->shown());
    EXPECT_TRUE(StoreGO::instance->shown()) << "the talk alone closes";
    StoreGO::instance->Hide();

    GameMenu::instance->ManageInGameMenu();
    Shell::ShowSaves();
    Shell::ShowSettings();
    // Three things were opened, but two presses are enough: the settings have replaced the saves,
    // so one press closes the settings and the other the menu.
    for (int i = 0; i < 2; ++i) PressKey(KeyCode::Escape);
    EXPECT_FALSE(InputLock::isUIOpen()) << "one sheet at a time lies over the menu";
}

TEST_F(BattleInterface, NewsIsReadOnOneSheetAndGoesByItselfWhereOnlyComputersPlay) {
    const auto open = [] { return Scenes::Root().Find<EventMessageWindow>(); };
    for (const char* news : {"The first", "The second"}) {
        TellStory(news);
        // Moves the date on after each story, so the two carry different days. The sheet puts a
        // date only above the second, 23 June, and starts with the first story bare.
        field.map().Date = field.map().Date.addDays(1);
    }
    Host::RunFor(0.1);
    // Stops the test here if there is no window, because the next lines use the pointer.
    ASSERT_TRUE(open());
    EXPECT_EQ(open()->message_Text.text(), "The first\n\n<b>23 June 1941</b>\nThe second");
    open()->close_button.Click();
    Host::RunFor(0.1);
    EXPECT_FALSE(open());

    // With nobody seated there is no one to close a window. News then comes as messages that must
    // be gone after six seconds.
    Seats::now().SitDown(nullptr);
    Dialogs::ShowEventMessageWindow("Paris has fallen");
    Dialogs::ShowRelationshipChangeMessage("France", {}, "capitulated");
    EXPECT_FALSE(open()) << "it would lie over the map";
    EXPECT_TRUE(Scenes::Root().Find<MessageBoxGO>());
    Host::RunFor(6);
    EXPECT_FALSE(Scenes::Root().Find<MessageBoxGO>() || Scenes::Root().Find<RelationshipMessage>());
}

TEST_F(BattleInterface, KeysAreForWhatLiesOnTop) {
    // Takes the expected state of all four kinds of window at once, so each step also proves that
    // the other three were left alone.
    const auto areOpen = [](bool isMessage, bool isQuestion, bool isNews, bool isTreaty) {
        Component& root = Scenes::Root();
        EXPECT_EQ(bool(root.Find<MessageBoxGO>()), isMessage);
        EXPECT_EQ(bool(ConfirmationWindowGO::active), isQuestion);
        EXPECT_EQ(bool(EventMessageWindow::active), isNews);
        EXPECT_EQ(bool(root.Find<RelationshipMessage>()), isTreaty);
    };
    Dialogs::ShowMessage("The road is blocked.", 2);
    TellStory("Paris has fallen.");
    TellNews("France", {}, "France capitulated", {});
    // One frame brings up the story. The news of France waits until the story has been closed, and
    // the plain message stays underneath both.
    Host::Frame(0.02);
    areOpen(true, false, true, false);
    // Return closes the story, which lets the news of France appear. The next two presses of
    // Escape close that news and then the message, from top to bottom.
    PressKey(KeyCode::Return);
    areOpen(true, false, false, true);
    EXPECT_FALSE(Scenes::Root().Find<RelationshipMessage>()->name1.visible()) << "her name stands there once";
    PressKey(KeyCode::Escape);
    areOpen(true, false, false, false);
    PressKey(KeyCode::Escape);
    areOpen(false, false, false, false);

    Dialogs::ShowConfirmationWindow("Are you sure?", [] {});
    // A message shown over a question goes first, and the question stays open. Return then answers
    // the question.
    Dialogs::ShowMessage("The road is blocked.", 2);
    PressKey(KeyCode::Escape);
    areOpen(false, true, false, false);
    PressKey(KeyCode::Return);
    areOpen(false, false, false, false);

    // A question about something destructive ignores Return: the callback fails the test if it
    // runs, and the window must still be open afterwards.
    Dialogs::AskToDestroy("Do you surrender?", [] { FAIL() << "by a key pressed in passing"; });
    Host::Frame(0.02);
    PressKey(KeyCode::Return);
    areOpen(false, true, false, false);
}

TEST_F(BattleInterface, LargePanelsGiveWayToOneAnotherButNotToTheStore) {
    ResearchMenu::instance->Show();
    // The store may lie over another large panel without closing it. Opening the policies,
    // however, closes both the research and the store.
    StoreGO::instance->Show();
    EXPECT_TRUE(ResearchMenu::instance->shown());
    PoliciesMenu::instance->Show();
    EXPECT_FALSE(ResearchMenu::instance->shown() || StoreGO::instance->shown());
}

TEST_F(BattleInterface, ACoveredPanelComesUpInsteadOfClosingUnseen) {
    Component& army = *OrderOfBattleGO::instance;
    Button& button = *PanelBar::instance->ButtonOf(army);
    button.Click();
    StoreGO::instance->Show();
    EXPECT_TRUE(army.shown() && PanelBar::instance->IsCovered(army));
    // The first click on the button of a covered panel closes what covers it. Only when the panel
    // can be seen does a click close it.
    button.Click();
    EXPECT_TRUE(army.shown() && !StoreGO::instance->shown());
    button.Click();
    EXPECT_FALSE(army.shown());
}

TEST_F(BattleInterface, KeysCommandNobodyUnderAPanelThatHoldsTheInput) {
    Unit& tank = field.put("Finland", Kinds::Tank(), 2, 2);
    // The keys below act on the selected unit, so without this they would do nothing in either
    // case and the checks would prove nothing.
    SelectUnit(*tank.unitGO, false);
    StoreGO::instance->Show();
    HandOverPanel::instance->Show();
    // The button of the hand-over panel must open the menu even though the panel holds the input
    // and the store is open as well.
    HandOverPanel::instance->menu.Click();
    EXPECT_TRUE(GameMenu::instance->shown()) << "one can leave, whatever lies below";
    GameMenu::instance->Hide();
    StoreGO::instance->Hide();
    // The hand-over panel is still open, so none of these keys may reach the unit or open a panel.
    PressKey(PlayerSettings::Instance().Disband);
    PressKey(PlayerSettings::Instance().PutUnitToSleep);
    PressKey(PlayerSettings::Instance().Objectives);
    EXPECT_FALSE(tank.IsDead);
    EXPECT_EQ(tank.AsleepState, AsleepStates::NONE);
    EXPECT_FALSE(ObjectivesPanel::instance->shown());
    HandOverPanel::instance->Hide();
    // The same key works as soon as the panel is hidden. It moves the unit one step, from NONE to
    // SKIP, and the button then moves it on to SLEEP.
    PressKey(PlayerSettings::Instance().PutUnitToSleep);
    EXPECT_EQ(tank.AsleepState, AsleepStates::SKIP);
    CommandBar::instance->sleeping_Button.Click();
    EXPECT_EQ(tank.AsleepState, AsleepStates::SLEEP) << "the button does the same";
    PoliciesMenu::instance->Show();
    // Under an ordinary large panel the orders to units are held back as well, so the state stays
    // at SLEEP and doesn't move on. The key for the objectives still works there.
    PressKey(PlayerSettings::Instance().PutUnitToSleep);
    EXPECT_EQ(tank.AsleepState, AsleepStates::SLEEP);
    PressKey(PlayerSettings::Instance().Objectives);
    EXPECT_TRUE(ObjectivesPanel::instance->shown()) << "one panel may open another";
}

TEST_F(BattleInterface, TurnPoliticalMapAndMinimapHaveAKeyEach) {
    const PlayerSettings& keys = PlayerSettings::Instance();
    // Remembers the state before the key, so that the check holds whether the minimap starts open
    // or closed.
    const bool hadMinimap = Scenes::Root().Find<NewMinimap>()->shown();
    PressKey(keys.ManageMinimap);
    EXPECT_NE(Scenes::Root().Find<NewMinimap>()->shown(), hadMinimap);
    PressKey(keys.TogglePoliticalMap);
    Host::RunFor(0.5);
    EXPECT_TRUE(Board::instance->isPoliticalMapShown());
    // The key only asks. The turn would end with the answer to the question.
    PressKey(keys.EndTurn);
    EXPECT_TRUE(ConfirmationWindowGO::active) << "a key pressed by mistake ends no turn";
}

TEST_F(BattleInterface, TheMenuOpensTheManual) {
    GameMenu::instance->ManageInGameMenu();
    GameMenu::instance->manual.Click();
    EXPECT_TRUE(ManualPanel::instance->shown());
    // The manual takes the place of the menu but keeps the clock stopped. Escape then goes
    // straight back to the battle and not to the menu.
    EXPECT_FALSE(GameMenu::instance->shown());
    EXPECT_EQ(Clock::TimeScale(), 0) << "the war waits for whoever reads";
    PressKey(KeyCode::Escape);
    EXPECT_FALSE(ManualPanel::instance->shown() || GameMenu::instance->shown());
    EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(BattleInterface, TheMenuOpensBesideTheChat) {
    ChatBox::instance->Show();
    // Here the menu opens while the chat stays open. The first Escape closes the menu and the
    // second the chat, and that second press must not open the menu again.
    Scenes::Root().Find<TopBar>()->menu.Click();
    EXPECT_TRUE(GameMenu::instance->shown());
    PressKey(KeyCode::Escape);
    EXPECT_FALSE(GameMenu::instance->shown());
    EXPECT_TRUE(ChatBox::instance->shown());
    PressKey(KeyCode::Escape);
    EXPECT_FALSE(ChatBox::instance->shown() || GameMenu::instance->shown());
}

TEST_F(BattleInterface, NewsOfNationsWaitsBehindTheMenuAndTheEndOfTheWar) {
    const auto countOpen = [] {
        // Runs a few frames before counting, because the messages are hidden and brought back
        // while the host runs.
        Host::RunFor(0.1);
        return Scenes::Root().findChildren<RelationshipMessage*>().size();
    };
    // One message goes through the news and the other straight to the dialogs. Both have to wait
    // in the same way.
    TellNews("Finland", "Russia", "relationship-war declaration", {});
    // As the host of a room tells it.
    Dialogs::ShowRelationshipChangeMessage("Sweden", "Russia", "made peace");
    EXPECT_EQ(countOpen(), 2);
    // The messages vanish while the menu is open and come back when it closes, so none is lost.
    // The panel at the end of the war does the same.
    GameMenu::instance->ManageInGameMenu();
    EXPECT_EQ(countOpen(), 0);
    GameMenu::instance->ManageInGameMenu();
    EXPECT_EQ(countOpen(), 2);
    EndPanel::instance->EndTheGame(GameOutcomes::VICTORY);
    EXPECT_EQ(countOpen(), 0);
    EndPanel::instance->ContinueFinishedGame();
    EXPECT_EQ(countOpen(), 2);
}

TEST_F(BattleInterface, CoreUnitsAreListedTheDearestAndGreenestFirst) {
    const auto add = [&](const char* name, int column, int32_t cost, int16_t experience) {
        Unit& unit = field.put("Finland", Kinds::Tank(), column, 3);
        unit.CustomName = name;
        unit.Cost = cost;
        unit.XP = experience;
        unit.IsCoreUnit = true;
    };
    // Added in an order that differs from the expected one. Cost decides first, so both units at
    // 300 come before the one at 100; between equals the lower experience wins, so 10 stands
    // before 50.
    add("cheap", 1, 100, 0);
    add("veteran", 2, 300, 50);
    add("fresh", 3, 300, 10);
    CoreUnitsPanel::instance->ManageCoreUnitsPanel();
    QStringList names;
    for (const CoreUnitSlot& slot : CoreUnitsPanel::instance->slots_) names << slot.unitName.text();
    EXPECT_EQ(names, (QStringList{"fresh", "veteran", "cheap"}));
}

TEST_F(BattleInterface, PanelsSeeByThemselvesWhatRulesHaveChanged) {
    Player& finland = field.player("Finland");
    const TopBar& bar = *Scenes::Root().Find<TopBar>();
    ReservePanelGO& reserve = *ReservePanelGO::instance;
    reserve.OpenReservePanel();
    Rules::now().upkeep = false;
    // A value that could not come from the numbers below. If the bar displayed it or worked the
    // income out anew into the same field, the checks would notice.
    finland.turnIncome = 12345;  // as the rules have last worked it out
    finland.MoneyAmount = 77;
    finland.FixedIncome = 40;
    Unit& tank = field.put("Finland", Kinds::Tank(), 2, 2);
    Host::Frame(0.02);
    EXPECT_EQ(bar.playerMoneyAmount_Text.text(), "77");
    // Half of the fixed income of 40. Upkeep is switched off, so the tank takes nothing from it.
    EXPECT_EQ(bar.playerIncomePerTurn_text.text(), "(+20)") << "half of it in peace";
    EXPECT_EQ(finland.turnIncome, 12345) << "looking changes nothing";
    // Gives the town an income, so that there is something for the two policies to change.
    field.at(1, 1).MoneyProductionPerTurn = 200;
    // Replaces the whole list of policies, so the calls don't add up and may be made in either
    // order.
    const auto incomeWith = [&](Policies::Type policy) {
        finland.ListActivePolicies = {std::make_shared<Policy>()};
        finland.ListActivePolicies[0]->Type = policy;
        Host::Frame(0.02);
        return bar.playerIncomePerTurn_text.text();
    };
    EXPECT_NE(incomeWith(Policies::Type::Early_mobilization), incomeWith(Policies::Type::War_economy));
    finland.ListActivePolicies.clear();
    EXPECT_TRUE(reserve.empty.visible());
    // The flag is written straight to the unit while the panel is already open. The panel must
    // find it on the next frame without being told.
    tank.IsReserve = true;
    field.at(1, 1).NumberOfTurnsSinceVPGotCaptured = 255;
    Host::Frame(0.02);
    EXPECT_FALSE(reserve.empty.visible());
    EXPECT_EQ(reserve.GetBadge(), "1");
}

TEST_F(BattleInterface, TheTurnAfterTheLastCountsForWhoPlaysOn) {
    field.map().NumberOfTurnsToWin = 16;
    // One turn past the limit. If the war is over the bar stays at the last turn, 16 of 16; if the
    // player goes on it counts truly, 17 of 16.
    field.map().turnCount = 17;
    for (const bool isOver : {true, false}) {
        Session::now().isOver = isOver;
        Host::Frame(0.02);
        EXPECT_EQ(Scenes::Root().Find<TopBar>()->turn.text(), isOver ? "Turn 16 / 16" : "Turn 17 / 16");
    }
}

TEST_F(BattleInterface, NobodyCommandsTheUnitsOfAComputerInItsTurn) {
    field.nation("Russia");
    Unit& tank = field.put("Russia", Kinds::Tank(), 2, 2);
    field.player("Russia").IsComputer = true;
    // The turn is handed to the computer directly, and the unit is put into the selection the same
    // way, so the keys have a target they must not touch.
    Turn::now().currPlayer = &field.player("Russia");
    Selection::now().selectedUnitGO = tank.unitGO;
    const PlayerSettings& keys = PlayerSettings::Instance();
    for (const KeyCode key :
         {keys.UnselectUnit, keys.SkipUnit, keys.PutUnitToSleep, keys.Disband, keys.Waypoints}) {
        PressKey(key);
    }
    EXPECT_EQ(Selection::now().selectedUnitGO, tank.unitGO);
    EXPECT_EQ(tank.AsleepState, AsleepStates::NONE);
    EXPECT_TRUE(Board::instance->overlays.withWaypoints.empty());
}

TEST_F(BattleInterface, AUnitGoesBackToTheReserveAfterAQuestionOnly) {
    Unit& tank = field.put("Finland", Kinds::Tank(), 2, 2);
    // Money enough that the cost of going back can't be what stops the unit.
    field.player("Finland").MoneyAmount = 1000;
    SelectUnit(*tank.unitGO, false);
    Host::Frame(0.02);
    CommandBar::instance->redeploy_Button.Click();
    EXPECT_FALSE(tank.IsReserve);
    // The click has only brought up the question, as the unit is not yet in reserve. The assertion
    // guards the use of the window on the next line.
    ASSERT_TRUE(ConfirmationWindowGO::active);
    ConfirmationWindowGO::active->yes_button.Click();
    EXPECT_TRUE(tank.IsReserve);
}

TEST_F(BattleInterface, WhoIsAboardAShipGoesAshoreFromIt) {
    Unit& tank = field.put("Finland", Kinds::Tank(), 4, 2);
    // Turns the tile under the tank into a harbour, where the ship has to be offered both to a
    // tank on land and to one already aboard.
    tank.unitGO->tileGO->tile->enumType = TileTypes::HARBOUR;
    SelectUnit(*tank.unitGO, false);
    for (const bool isAboard : {false, true}) {
        tank.IsOnBoat = isAboard;
        Host::Frame(0.02);
        EXPECT_EQ(CommandBar::instance->property("transport").toInt(), int(Transport::Ship)) << isAboard;
    }
}

TEST_F(BattleInterface, ASubmarineThatCantDiveAgainSaysWhyBeforeItComesUpToo) {
    // Each case gives one cause: three turns below with full strength, or too little strength with
    // no turns below. The reason is a key for the translation and not the text itself.
    struct {
        int HP;
        uint8_t turnsBelow;
        const char* reason;
    } const cases[] = {{100, 3, "refusal.too long below"}, {10, 0, "refusal.cannot dive"}};
    for (const auto& one : cases) {
        Unit& submarine = field.put("Finland", Kinds::Ship(), 4, 2);
        submarine.IsSubmarine = submarine.IsSubmerged = true;
        submarine.CurrHP = one.HP;
        submarine.NumberOfTurnsUnderWater = one.turnsBelow;
        SelectUnit(*submarine.unitGO, false);
        Host::Frame(0.02);
        Button& button = CommandBar::instance->diveSurface_Button;
        // The warning has to stand in the tooltip while the submarine is still below. After it has
        // come up, the same reason is what refuses the next dive.
        EXPECT_TRUE(button.tooltip().endsWith(Translate(one.reason)));
        button.Click();
        Host::Frame(0.02);
        EXPECT_FALSE(submarine.IsSubmerged);
        EXPECT_EQ(button.refusal(), Translate(one.reason));
    }
}

TEST_F(BattleInterface, NextUnitPassesOverNobodyWhoWaits) {
    std::vector<Unit*> units;
    for (int column = 0; column < 5; ++column) {
        units.push_back(&field.put("Finland", Kinds::Infantry(), column, 3));
    }
    // Returns the place of the newly selected unit in the vector, which never changes, so the
    // numbers stay comparable after units have left the army.
    const auto press = [&](bool isNext) {
        (isNext ? CommandBar::instance->nextUnit : CommandBar::instance->previousUnit).Click();
        return std::ranges::find(units, Selection::now().selectedUnitGO->unit.get()) - units.begin();
    };
    EXPECT_EQ(press(true), 0);
    units[0]->HasMoved = true;
    EXPECT_EQ(press(true), 1);
    EXPECT_EQ(press(true), 2);
    const auto disband = [&](int which) {
        std::erase_if(field.player("Finland").ListOfUnits,
                      [&](const auto& unit) { return unit.get() == units[size_t(which)]; });
    };
    // Keeps a copy of the list and so keeps the disbanded units alive. Without it the plain
    // pointers in the vector would dangle.
    const auto army = field.player("Finland").ListOfUnits;
    disband(0);
    disband(2);
    // Unit 2 was selected and is gone, and the army is now 1, 3, 4. A remembered position in the
    // list would pass over 3, as everything has moved up.
    EXPECT_EQ(press(true), 3) << "though two before it have left the army";
    EXPECT_EQ(press(false), 1);
    EXPECT_EQ(press(true), 3);
    EXPECT_EQ(press(true), 4);
    EXPECT_EQ(press(true), 1) << "from the beginning";
    EXPECT_EQ(press(true), 3);
    Shell::CloseTurnPanels();
    // Unit 3 was the last one selected, so 4 would be next. Closing the panels at the end of a
    // turn starts the round again from the first unit.
    EXPECT_EQ(press(true), 1) << "in each turn";
}

TEST_F(BattleInterface, EmptyLinesStayOutOfTheTalk) {
    field.game.isPBEM = true;
    // An empty line and one of blanks only are dropped, so of three clicks only the last adds a
    // message.
    for (const char* line : {"", "  ", "Hello"}) {
        ChatBox::instance->chat_inputfield.SetValue(line);
        ChatBox::instance->send.Click();
    }
    EXPECT_EQ(field.game.messages.size(), 1u);
}

TEST_F(BattleInterface, ALineThatWasReadIsNoNewsInTheNextTurnEither) {
    field.game.isPBEM = true;
    field.game.messages = {"Anna: Hello"};
    EXPECT_TRUE(ChatBox::instance->HasNews());
    // Opens the chat and closes it again, after which the line counts as read.
    for (int press = 0; press < 2; ++press) ChatBox::instance->ManageChatBox();
    // Loading the scene stands for the next turn. What was read has to outlast it, while a line
    // added afterwards is news again.
    Scenes::Load(Scene::Game);
    Host::RunFor(0.1);
    EXPECT_FALSE(ChatBox::instance->HasNews());
    field.game.messages.push_back("Anna: Are you there?");
    EXPECT_TRUE(ChatBox::instance->HasNews());
}

TEST_F(BattleInterface, TheTalkStaysOpenWhenTurnsEnd) {
    ChatBox::instance->Show();
    ObjectivesPanel::instance->Show();
    UnitStatsPanelUI::instance->Show();
    // The end of a turn closes the objectives but must spare the chat and the panel of the unit.
    Shell::CloseTurnPanels();
    EXPECT_TRUE(ChatBox::instance->shown());
    EXPECT_TRUE(UnitStatsPanelUI::instance->shown()) << "it may tell of a new hero";
    EXPECT_FALSE(ObjectivesPanel::instance->shown());
}
