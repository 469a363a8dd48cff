/*
 * Checks the figures that players are shown: the summary of the turn before, the ratio of losses,
 * the table of the end panel and the charts. The tests write counters straight into the nations of
 * a small battlefield, open a panel through the shell, a button or its own method, and compare the
 * rows as text. The panels are reached through static instances, so tests of the summary hide it
 * before they rely on how a call opens it. A figure is read from the players when its table is
 * built, which is why counters are set before a panel is opened, except where a late change is the
 * point.
 */
#include "battle/selection.h"
#include "core/players/statistic.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "host/clock.h"
#include "host/input_lock.h"
#include "ports/shell.h"
#include "support/battlefield.h"
#include "ui/battle/game/game_menu.h"
#include "ui/battle/nations/graph_panel.h"
#include "ui/battle/news/turn_summary.h"
#include "ui/battle/panel_bar.h"
#include "ui/battle/story/end_panel.h"
#include "ui/battle/story/end_statistics.h"

#include <gtest/gtest.h>

namespace {

class Statistics : public testing::Test {
  protected:
    Statistics() {
        TakeTurn(finland);
        // On turn 1 the summary stays shut for the nation that plays first, so the fixture starts
        // one turn later.
        field.map().turnCount = 2;
    }
    // The nations from the top, each with its figures: "Finland 5 0 1 -3 7".
    static QStringList lines(const NationTable& table) {
        // Each figure is a map of which only "text" is read. Joining a row into one string lets a
        // single comparison cover the order of rows, the order of columns and the formatting.
        QStringList all;
        for (const NationLine& row : table.nations) {
            QString line = row.country.text();
            for (const QVariant& figure : row.figures) line += ' ' + figure.toMap()["text"].toString();
            all << line;
        }
        return all;
    }

    // Must stay above the two references: members are initialised in the order of their
    // declaration, and both look their player up in this field.
    Battlefield field{4, 4};
    // The comma expression adds all three nations before the first lookup, so the next member
    // finds "Soviet Union" already there. The order in which they are added is also the order of
    // rows that the unsorted summary is expected to have.
    Player& finland =
        (field.nation("Finland").nation("Soviet Union").nation("Estonia"), field.player("Finland"));
    Player& russia = field.player("Soviet Union");
};

}  // namespace

TEST_F(Statistics, SummaryTellsWhatHappenedSinceTheTurnBefore) {
    // The backup and the present count are added, so 2 + 3 gives the 5 in Finland's row. Money
    // spent is kept as a negative number and shown with its sign turned: -40 becomes "+40".
    finland.TurnUnitsDestroyedBackup = 2;
    finland.TurnUnitsDestroyed = 3;
    finland.TurnMoneySpentBackup = -40;
    // For the Soviet Union 70 + 5 gives 75, while Finland, whose turn it is, shows only the 70 of
    // the backup.
    finland.TurnMoneyEarnedBackup = russia.TurnMoneyEarnedBackup = 70;
    // The nation whose turn it is has earned this in the present turn.
    finland.TurnMoneyEarned = russia.TurnMoneyEarned = 5;
    TurnSummary& summary = *TurnSummary::instance;
    summary.Hide();
    Shell::ShowPreviousTurnSummary();
    EXPECT_EQ(lines(summary.table),
              QStringList({"Finland 5 0 0 +40 70", "Soviet Union 0 0 0 0 75", "Estonia 0 0 0 0 0"}));
    // The first call sorts from the lowest figure, which puts Finland's 40 last. Calling it again
    // with the same column turns the order round.
    summary.SortEndTurnSummary("Money spent");
    EXPECT_EQ(lines(summary.table).last(), "Finland 5 0 0 +40 70");
    EXPECT_EQ(lines(summary.table).first(), "Soviet Union 0 0 0 0 75");  // equals keep their order
    summary.SortEndTurnSummary("Money spent");
    EXPECT_EQ(lines(summary.table).first(), "Finland 5 0 0 +40 70");
}

TEST_F(Statistics, SummaryOpensForPeopleAndClosesWithTheTurn) {
    TurnSummary& summary = *TurnSummary::instance;
    summary.Hide();
    // Sets the current player directly, so that the shell's call alone decides whether the summary
    // is open afterwards. Calls build on each other, because the summary keeps its state between
    // them.
    const auto isOpenAfterTurnOf = [&](Player& player) {
        Turn::now().currPlayer = &player;
        Shell::ShowPreviousTurnSummary();
        return summary.shown();
    };
    russia.IsComputer = true;
    finland.IsPlayingFirst = true;
    // The nation that plays first has no earlier turn to be told of on turn 1.
    field.map().turnCount = 1;
    EXPECT_FALSE(isOpenAfterTurnOf(finland));
    field.map().turnCount = 2;
    EXPECT_TRUE(isOpenAfterTurnOf(finland));
    // With the summary already open the same call closes it, and the next one opens it again.
    EXPECT_FALSE(isOpenAfterTurnOf(finland));
    EXPECT_TRUE(isOpenAfterTurnOf(finland));
    // The summary is open at this point, so the computer's turn has to close it. The second call
    // shows that for a computer it does not work as a switch that would open it again.
    EXPECT_FALSE(isOpenAfterTurnOf(russia));
    EXPECT_FALSE(isOpenAfterTurnOf(russia));
}

TEST_F(Statistics, SummaryLeavesTheMapInSightUntilItIsAskedFor) {
    TurnSummary& summary = *TurnSummary::instance;
    const auto isWhole = [&] { return summary.property("isWhole").toBool(); };
    // Hides the summary first, since the shell's call would close an open one. The markup is
    // stripped and non-breaking spaces become plain ones, so the expected text can be typed as
    // ordinary characters.
    const auto strip = [&] {
        summary.Hide();
        Shell::ShowPreviousTurnSummary();
        EXPECT_FALSE(isWhole());
        return Markup::ToPlain(summary.own.text()).replace(QChar::Nbsp, ' ');
    };
    // When every figure is zero the two counts of units are still written, so the strip is never
    // blank here. As soon as there is something to tell, zeros are left out: below, "Units
    // destroyed" is gone.
    EXPECT_EQ(strip(), "Units destroyed: 0   Units lost: 0") << "nothing has happened";
    finland.TurnUnitsLost = 2;
    finland.TurnMoneyEarnedBackup = 70;
    EXPECT_EQ(strip(), "Units lost: 2   Money earned: 70");
    Button& button = *PanelBar::instance->ButtonOf(summary);
    Host::Frame(0.02);
    // The first press unfolds the strip instead of closing it, the second closes the whole
    // summary, and the third opens it whole at once without passing through the strip.
    button.Click();
    EXPECT_TRUE(summary.shown() && isWhole());
    button.Click();
    EXPECT_FALSE(summary.shown());
    button.Click();
    EXPECT_TRUE(summary.shown() && isWhole());
}

TEST_F(Statistics, SummaryGivesWayToWhomeverIsCommanded) {
    Unit& tank = field.put("Finland", Kinds::Tank(), 2, 2);
    TurnSummary& summary = *TurnSummary::instance;
    summary.Show();
    // A frame with nobody selected must leave the summary open. Only then does its closing after
    // the selection below prove that the selection was the cause.
    Host::Frame(0.02);
    EXPECT_TRUE(summary.shown());
    SelectUnit(*tank.unitGO, false);
    Host::Frame(0.02);
    EXPECT_FALSE(summary.shown());
    // The tank is still selected, so only the true argument, a request by the person, keeps the
    // summary open over the next frame.
    summary.ShowPreviousTurnSummary(true);
    Host::Frame(0.02);
    EXPECT_TRUE(summary.shown()) << "it was asked for";
}

TEST_F(Statistics, RatioIsCutToTwoPlaces) {
    const struct {
        int destroyed, lost;
        float ratio;
    } cases[] = {{5, 3, 1.66f}, {0, 2, 0}, {4, 0, 4}, {29, 100, 0.29f}, {2, 3, 0.66f}};
    // The quotient is cut and not rounded: 5 / 3 gives 1.66, not 1.67. Without losses the number
    // destroyed stands as the ratio, which avoids dividing by zero. The case 29 / 100 guards the
    // cutting itself: in double arithmetic 0.29 * 100 falls just below 29, so a plain cut would
    // yield 0.28. The comparison is exact, so the result must be the same float as the literal.
    for (const auto& [destroyed, lost, ratio] : cases) {
        finland.TotalUnitsDestroyed = destroyed;
        finland.TotalUnitsLost = lost;
        EXPECT_EQ(RatioOfLosses(finland), ratio);
    }
    finland.ratio = 0.66f;
    // The language lives in a shared instance and decides the decimal sign. It is set back below,
    // and since EXPECT_EQ does not leave the test on failure, that line runs even when the text
    // differs.
    PlayerSettings::Instance().SetLanguage(GameLanguages::DE);
    EXPECT_EQ(EndOfGameColumns()[3].read(finland).text, "0,66");
    PlayerSettings::Instance().SetLanguage(GameLanguages::EN);
}

TEST_F(Statistics, FiguresOfTheScenarioAreSeenDuringIt) {
    finland.TotalUnitsDestroyed = 5;
    finland.TotalUnitsLost = 3;
    russia.TotalUnitsDestroyed = 9;
    EndPanel& panel = *EndPanel::instance;
    // The panel is reached as a person would reach it. The menu must give way to the panel, while
    // the interface stays marked as open and the clock stands still.
    GameMenu::instance->ManageInGameMenu();
    GameMenu::instance->statistics.Click();
    EXPECT_TRUE(panel.shown() && !GameMenu::instance->shown() && InputLock::isUIOpen());
    EXPECT_EQ(Clock::TimeScale(), 0);
    // Only the first two rows are compared here. Finland's ratio of 1.66 comes from 5 and 3, as
    // the test sets no ratio itself.
    EXPECT_EQ(lines(panel.statistics).mid(0, 2),
              QStringList({"Estonia 0 0 0 0 0 0", "Finland 5 3 1.66 0 0 0"}));
    // Heading 0 belongs to the nation's name, so 1 sorts by units destroyed. With no losses, the 9
    // destroyed appear again as the ratio.
    panel.statistics.headings[1].sort.Click();  // from the lowest: opening the table has turned the order
    EXPECT_EQ(lines(panel.statistics).last(), "Soviet Union 9 0 9 0 0 0");
    panel.statistics.headings[1].sort.Click();
    EXPECT_EQ(lines(panel.statistics).first(), "Soviet Union 9 0 9 0 0 0");
    // Closing has to give back both things that opening took: the input and the running clock.
    panel.closeEndOfGameMenu_button.Click();
    EXPECT_FALSE(panel.shown() || InputLock::isUIOpen());
    EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(Statistics, TheEndCountsTheIncomeOfTheTurnInWhichItCame) {
    EndPanel::instance->EndTheGame(GameOutcomes::DEFEAT);
    // Earned after the end is declared but before a frame has run. The table must show the 30, so
    // figures copied at the moment of the call would be too early.
    finland.TotalMoneyEarned = 30;  // the turn still changes after the end
    Host::Frame(0.02);
    EXPECT_TRUE(lines(EndPanel::instance->statistics).contains("Finland 0 0 0 0 0 30"));
}

TEST_F(Statistics, ChartsNameNationsAndDates) {
    // Two nations now share one name. The chart tells them apart by a number after the second, and
    // "Finland2" keeps it whatever the order of the lines.
    field.player("Estonia").Country = "Finland";
    russia.TotalUnitsDestroyed = 9;
    // Statistics are kept by turn: the entry for turn 4 with 12 tanks becomes the point (4, 12).
    finland.Stats[4] = std::make_shared<Statistic>();
    finland.Stats[4]->TanksNumber = 12;
    field.map().turnCount = 10;
    GraphPanelGO& charts = *GraphPanelGO::instance;
    const auto names = [&] {
        QStringList all;
        for (const QVariant& one : charts.property("series").toList()) all << one.toMap()["name"].toString();
        return all;
    };
    charts.ManageGraphPanel();
    // The 9 units destroyed put the Soviet Union first in the chart shown on opening. Asking for
    // tanks brings Finland with its 12 to the front.
    EXPECT_EQ(names(), QStringList({"Soviet Union", "Finland", "Finland2"}));
    charts.GenerateGraphChart("Tanks amount");
    EXPECT_EQ(names(), QStringList({"Finland", "Soviet Union", "Finland2"}));
    const QVariantMap line = charts.property("series").toList()[0].toMap();
    EXPECT_EQ(line["points"].toList(), QVariantList({QPointF(4, 12)}));
    // Labels are keyed by turn, and only turn 4 has an entry. Until a number of days per turn is
    // set the label is the turn's number; afterwards it is a calendar date.
    EXPECT_EQ(charts.property("dates").toMap(), QVariantMap({{"4", "4"}}));
    field.map().NumberOfDaysThatGoesByPerTurn = 7;
    charts.GenerateGraphChart("Tanks amount");
    EXPECT_EQ(charts.property("dates").toMap(), QVariantMap({{"4", "11 May 1941"}}));
}
