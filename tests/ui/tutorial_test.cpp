/*
 * Leads the tutorial through its pages on a small map and checks when a page may be turned, what
 * is remembered and which town or unit is pointed out. The tests start a manager at a chosen step,
 * report actions through Tutorial::PerformAction or press the window's buttons, and read the
 * window, the saved step and the rings on the board. Window, saved data and board are shared, so a
 * test that starts a second time destroys its manager first. Other tests ask the search for a
 * suitable unit directly, and the last one walks through all texts.
 */
#include "battle/selection.h"
#include "core/persistence/game_data.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "i18n/translate.h"
#include "support/battlefield.h"
#include "ui/tutorial/tutorial_manager.h"
#include "ui/tutorial/tutorial_tasks.h"
#include "ui/tutorial/tutorial_window.h"

#include <gtest/gtest.h>

namespace {

using enum TutorialActions;

class Lessons : public testing::Test {
  protected:
    Lessons() { field.nation("Finland").nation("Soviet Union"); }
    // Opens the battle's scene with these facts.
    void begin(int step, bool isTutorial = true, bool isComputer = false) {
        // All facts are in place before the manager is added, and the frame afterwards lets it
        // start with them.
        GameData::Instance().tutorialStep = step;
        field.map().IsTutorial = isTutorial;
        Player& finland = field.player("Finland");
        finland.IsComputer = isComputer;
        Turn::now().currPlayer = &finland;
        driver = &Scenes::Root().Add<TutorialManager>();
        Host::Frame(0.01);
    }
    std::string title() { return window().window.title().toStdString(); }
    static std::string text(const char* key) { return Translate(key).toStdString(); }
    static TutorialWindow& window() { return *TutorialWindow::instance; }
    static const Tile* ringed() {
        // Lets half a second pass so that the rings can follow the latest change. Each call
        // therefore moves the clock on.
        Host::RunFor(0.5);
        const auto& rings = Board::instance->overlays.townRings.objects();
        // With several rings the last one added counts; null means that no town is circled.
        return rings.empty() ? nullptr : rings.back()->hex->tile;
    }
    // Finds a step by the title of its first page, so tests do not depend on its number. An
    // unknown topic yields the number of steps, which is the value of a finished tutorial, and not
    // an error.
    static int stepOn(const char* topic) {
        const auto isMeant = [title = QString("tutorial.title.") + topic](const TutorialStepData& step) {
            return step.pages.front().titleLocalizationID == title;
        };
        const auto& steps = TutorialSteps();
        return int(std::ranges::find_if(steps, isMeant) - steps.begin());
    }
    void doAllTasks() {
        // Only reports the actions; nothing is moved or attacked on the field.
        for (const TutorialTask& task : driver->GetCurrentPage()->tasks) Tutorial::PerformAction(task.action);
    }

    Battlefield field{3, 3};
    TutorialManager* driver = nullptr;
};

}  // namespace

TEST_F(Lessons, APageWaitsForItsTasksAndOnlyForThem) {
    begin(0);
    EXPECT_EQ(title(), text("tutorial.title.introduction"));
    // The first page has no tasks to wait for, so it can be turned at once, and there is nothing
    // before it to go back to.
    EXPECT_TRUE(window().nextButton.visible());
    EXPECT_FALSE(window().prevButton.visible());
    window().nextButton.Click();
    EXPECT_EQ(title(), text("tutorial.title.controls"));
    for (const char* next : {"theMap", "victoryConditions", "unitsStats"}) {
        doAllTasks();
        window().nextButton.Click();
        EXPECT_EQ(title(), Translate(QString("tutorial.title.") + next).toStdString());
    }
    EXPECT_TRUE(Tutorial::IsWaitingFor(SELECT_UNIT));
    EXPECT_FALSE(Tutorial::IsWaitingFor(END_TURN));

    // An action for which the page does not wait is ignored. The second SELECT_UNIT must not count
    // for the next task, so one task stays open and the page cannot be turned.
    Tutorial::PerformAction(END_TURN);
    Tutorial::PerformAction(SELECT_UNIT);
    Tutorial::PerformAction(SELECT_UNIT);
    EXPECT_TRUE(window().tasks[0].property("isFulfilled").toBool());
    EXPECT_FALSE(window().tasks[1].property("isFulfilled").toBool());
    EXPECT_FALSE(window().nextButton.visible());

    // A computer's turn teaches nothing.
    field.player("Finland").IsComputer = true;
    // Neither the action nor a direct call to Continue gets past the open task while a computer
    // plays.
    Tutorial::PerformAction(OPEN_UNIT_HISTORY);
    driver->Continue();
    EXPECT_TRUE(Tutorial::IsWaitingFor(OPEN_UNIT_HISTORY));
    field.player("Finland").IsComputer = false;
    Tutorial::PerformAction(OPEN_UNIT_HISTORY);
    // The last task only brings up the button. The title is still the same, because the page waits
    // for the person to turn it.
    EXPECT_TRUE(window().nextButton.visible());
    EXPECT_EQ(title(), text("tutorial.title.unitsStats"));
}

TEST_F(Lessons, SkipComesAfterFiveSecondsOfTheGame) {
    begin(0);
    window().nextButton.Click();
    // With the clock stopped six seconds of running do not count towards the five. Once it runs
    // again, 5.1 seconds are enough.
    Clock::SetTimeScale(0);
    Host::RunFor(6);
    EXPECT_FALSE(window().skipButton.visible());
    Clock::SetTimeScale(1);
    Host::RunFor(5.1);
    EXPECT_TRUE(window().skipButton.visible());
    window().skipButton.Click();
    EXPECT_EQ(title(), text("tutorial.title.theMap"));
    // The wait starts afresh on each new page.
    EXPECT_FALSE(window().skipButton.visible());
}

TEST_F(Lessons, TheGameRemembersTheStepThatWasReached) {
    begin(2);
    window().prevButton.Click();
    // A step can have several pages, so going back from step 2 leads to the last page of step 1.
    // The saved step stays at 2, as reading back loses no progress.
    const QString before = TutorialSteps()[1].pages.back().titleLocalizationID;
    EXPECT_EQ(title(), Translate(before).toStdString());
    EXPECT_EQ(GameData::Instance().tutorialStep, 2);

    int completed = 0;
    driver->OnTutorialCompleted += [&] { ++completed; };
    // The limit of 100 pages makes a page that cannot be finished fail the checks below instead of
    // looping forever.
    for (int page = 0; page < 100 && window().shown(); ++page) {
        doAllTasks();
        window().nextButton.Click();
    }
    EXPECT_EQ(completed, 1);
    // The number of steps, one past the last index, marks the tutorial as finished.
    EXPECT_EQ(GameData::Instance().tutorialStep, int(TutorialSteps().size()));
    EXPECT_FALSE(driver->CanBeReopened());

    driver->Destroy();
    // Starting from that value shows the closing page instead of reading past the end of the list.
    // Closed without going on, it can be opened again.
    begin(GameData::Instance().tutorialStep);
    EXPECT_EQ(title(), text("tutorial.title.endOfTutorial"));
    const QString last = QString::number(TutorialSteps().size());
    EXPECT_EQ(window().pageNumber.text(), last + " / " + last);
    window().window.Close();
    EXPECT_TRUE(driver->CanBeReopened());
}

// Towns are named as in the pages of the real war.
TEST_F(Lessons, TheTownToTakeIsCircledUntilItIsTaken) {
    field.nation("Finland").town("Viipuri", 0, 0).nation("Soviet Union");
    field.town("Eschbrück", 2, 2).town("Altenmoor", 1, 1).town("Krondorf", 2, 0);
    field.war("Finland", "Soviet Union");
    Seats::now().SitDown(&field.player("Finland"));
    // Changes the owner directly, without a unit or an attack, so the ring has to follow the owner
    // of the town itself.
    const auto take = [&](int x, int y) { field.at(x, y).ownerPlayer = &field.player("Finland"); };
    begin(stepOn("bombardments"));
    EXPECT_EQ(ringed(), nullptr) << "a task waits";
    // The town is circled only once the page's tasks are done, and turning the page takes the ring
    // away again.
    doAllTasks();
    EXPECT_EQ(ringed(), &field.at(2, 2));
    window().nextButton.Click();
    EXPECT_EQ(ringed(), nullptr);

    driver->Destroy();
    begin(stepOn("upkeep"));
    doAllTasks();
    EXPECT_EQ(ringed(), &field.at(2, 2)) << "after a load, too";
    take(2, 2);
    // Two other towns are still in enemy hands, but this lesson asks for no second one.
    EXPECT_EQ(ringed(), nullptr) << "one is enough for a lesson";

    driver->Destroy();
    begin(stepOn("endOfTutorial"));
    // The last page goes through all enemy towns in turn. The one at (2, 2) has been taken
    // already, so (1, 1) comes first and (2, 0) after it. The ring outlasts both closing the
    // window and finishing the tutorial.
    EXPECT_EQ(ringed(), &field.at(1, 1));
    window().window.Close();
    EXPECT_EQ(ringed(), &field.at(1, 1));
    window().Show();
    window().nextButton.Click();
    EXPECT_FALSE(window().shown());
    EXPECT_EQ(ringed(), &field.at(1, 1));
    take(1, 1);
    EXPECT_EQ(ringed(), &field.at(2, 0));
    take(2, 0);
    EXPECT_EQ(ringed(), nullptr);
}

TEST_F(Lessons, WhoHasMovedIsNotSentAgain) {
    Unit& tired = field.put("Finland", Kinds::Infantry(), 0, 0);
    const Unit& fresh = field.put("Finland", Kinds::Infantry(), 2, 2);
    Turn::now().currPlayer = &field.player("Finland");
    // The tired unit was put on the field first, so a search that took the first unit it met would
    // return it.
    tired.HasMoved = true;
    EXPECT_EQ(FindUnitFor(MOVE_UNIT), fresh.unitGO);
}

TEST_F(Lessons, ALessonOnOneKindOfUnitShowsOne) {
    Unit& gun = field.put("Finland", Kinds::Gun(), 0, 0);
    Unit& tank = field.put("Finland", Kinds::Tank(), 2, 2);
    const Unit& enemy = field.put("Soviet Union", Kinds::Infantry(), 1, 1);
    // The enemy must be in sight and at war with Finland to serve as a target. It stands between
    // the gun and the tank, so both can be offered for the attack.
    field.at(1, 1).SetVisible(true);
    field.war("Finland", "Soviet Union");
    Turn::now().currPlayer = &field.player("Finland");
    EXPECT_EQ(FindUnitFor(ATTACK_ENEMY_UNIT, tank.FilterType), tank.unitGO);
    EXPECT_EQ(FindGoal(ATTACK_ENEMY_UNIT, *tank.unitGO), enemy.unitGO->tileGO);
    EXPECT_EQ(FindUnitFor(ATTACK_ENEMY_UNIT, gun.FilterType), gun.unitGO);
    tank.HasAttacked = true;
    // The kind is a preference and not a condition: when the only tank has attacked, the gun is
    // returned instead of nobody.
    EXPECT_EQ(FindUnitFor(ATTACK_ENEMY_UNIT, tank.FilterType), gun.unitGO) << "it has done its part";
}

TEST_F(Lessons, ALessonOnTanksIsDoneByOneWhileItCan) {
    Unit& gun = field.put("Finland", Kinds::Gun(), 0, 0);
    Unit& tank = field.put("Finland", Kinds::Tank(), 2, 2);
    begin(stepOn("tanks"));
    // The check at the head of the second round shows that the gun's move did not count while a
    // tank could still go. The tank's move then ends the wait.
    for (Unit* unit : {&gun, &tank}) {
        EXPECT_TRUE(Tutorial::IsWaitingFor(MOVE_UNIT));
        // The reported action carries no unit, so the selection tells who has moved.
        Selection::now().selectedUnitGO = unit->unitGO;
        Tutorial::PerformAction(MOVE_UNIT);
    }
    EXPECT_FALSE(Tutorial::IsWaitingFor(MOVE_UNIT));
}

// The lesson on trains leaves the first engineers aboard one.
TEST_F(Lessons, WhoLaysMinesStandsOnTheGround) {
    Unit engineers = Kinds::Infantry();
    engineers.IsEngineers = true;
    Unit& travelling = field.put("Finland", engineers, 0, 0);
    const Unit& onFoot = field.put("Finland", engineers, 2, 2);
    Turn::now().currPlayer = &field.player("Finland");
    // The engineers aboard come first on the field, so the search has to pass them over to reach
    // those on foot.
    travelling.IsTrain = true;
    EXPECT_EQ(FindUnitFor(DEPLOY_LAND_MINES), onFoot.unitGO);
}

TEST_F(Lessons, OnlyTheTutorialsMapHasThem) {
    begin(0, false);
    EXPECT_FALSE(window().shown());
    EXPECT_FALSE(driver->CanBeReopened());
    driver->Destroy();
    begin(0, true, true);
    // On the tutorial's own map, too, the window stays closed when a computer has the turn.
    EXPECT_FALSE(window().shown());
}

TEST_F(Lessons, EveryTopicAndTaskCanBeReadSomewhere) {
    std::vector<TutorialPage> pages = ManualPages();
    // Only the first page of each step is added to those of the manual.
    for (const TutorialStepData& step : TutorialSteps()) pages.push_back(step.pages.front());
    QSet<QString> topics, tasks;
    for (const TutorialPage& page : pages) {
        topics.insert(page.titleLocalizationID);
        std::set<TutorialActions> actions;
        QStringList keys{page.titleLocalizationID, page.bodyLocalizationID};
        for (const TutorialTask& task : page.tasks) {
            // Two tasks with one action on the same page would both wait for the same report, so
            // each action may occur once per page.
            EXPECT_TRUE(actions.insert(task.action).second) << page.titleLocalizationID.toStdString();
            tasks.insert(task.localizationID);
            keys += task.localizationID;
        }
        // A missing text shows itself by the key coming back unchanged.
        for (const QString& key : keys) EXPECT_NE(Translate(key), key) << key.toStdString();
    }
    // Counts of different keys, so a text used on several pages counts once. Adding or removing a
    // topic or a task means changing these numbers.
    EXPECT_EQ(topics.size(), 65);
    EXPECT_EQ(tasks.size(), 41);
}
