// Whoever does only what glows and what is circled gets through all lessons.
#include "battle/selection.h"
#include "board/board.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "host/scenes.h"
#include "player.h"
#include "support/host.h"
#include "ui/battle/story/briefing.h"
#include "ui/dialogs.h"
#include "ui/tutorial/tutorial_steps.h"
#include "ui/tutorial/tutorial_window.h"

namespace {

// Plays without knowing the lessons: each call looks at what the game shows and does one thing
// about it.
class Newcomer : public HostTest {
  protected:
    ~Newcomer() override { GameData::Instance().ResetData(); }

    void DoWhatIsShown() {
        // The order matters. Windows that lie over the rest go first, then the lesson's own
        // button, then what glows, then the camera, and the map only if nothing else is asked for.
        if (ConfirmationWindowGO::active)
            return player.Press(ConfirmationWindowGO::active->yes_button, "yes");
        if (EventMessageWindow::active) return player.Press(EventMessageWindow::active->close_button, "news");
        if (lessons().nextButton.visible()) return player.Press(lessons().nextButton, "the next page");
        if (player.PressWhatGlows()) return;
        if (Tutorial::IsWaitingFor(TutorialActions::CAMERA_MOVE)) return player.Key(Qt::Key_D);
        if (Tutorial::IsWaitingFor(TutorialActions::CAMERA_ZOOM)) return player.ZoomOut();
        DoOnMap();
    }
    void DoOnMap() {
        const Selection& selection = Selection::now();
        const UnitGO* const unit = selection.selectedUnitGO;
        // While a unit waits to be deployed, a press on the map places it, so this goes before
        // orders to other units.
        if (!selection.unitToDeploy.expired())
            return void(player.PressOneOf(selection.listOfPotentialTilesAboveTheMap));
        if (unit && !selection.listOfTargetedUnit.empty()) {
            const TileGO& enemy = *selection.listOfTargetedUnit.front();
            // Pointing with Shift held opens the breakdown of damage, whereas a press would
            // already attack.
            const bool isToLook = Tutorial::IsWaitingFor(TutorialActions::OPEN_DAMAGE_BREAKDOWN);
            return isToLook ? player.PointAt(enemy, Qt::Key_Shift) : player.Press(enemy);
        }
        const auto& rings = Board::instance->overlays.townRings.objects();
        const TileGO* const goal = rings.empty() ? nullptr : rings.back()->hex;
        if (unit && goal == unit->tileGO) return;                  // the ring still fades
        if (goal && !player.PressOneOf(std::array{goal})) return;  // the map still glides there
        // The press on the goal may have carried out an order or changed the selection, so the
        // unit moves only if it is still selected. Without a ring it just goes to a hex nearby.
        if (unit && unit == selection.selectedUnitGO) GoTowards(*unit, goal ? *goal : *unit->tileGO);
    }
    void GoTowards(const UnitGO& unit, const TileGO& goal) {
        const auto& reach = unit.listOfpotentialTiles;
        const auto away = [&](const TileGO* hex) {
            // Its own hex counts as infinitely far, so the unit moves even if it stands nearest.
            // With 1 for its own hex and 2 and 3 for others, it goes to the one at 2.
            return hex == unit.tileGO ? HUGE_VAL : QLineF(hex->position(), goal.position()).length();
        };
        if (!reach.empty()) player.Press(**std::ranges::min_element(reach, {}, away));
    }
    static TutorialWindow& lessons() { return *TutorialWindow::instance; }

    GameWindow window{QSize(1280, 720)};
    PlayerAtWindow player{window};
};

}  // namespace

TEST_F(Newcomer, GetsThroughAllLessons) {
    Scenes::Load(Scene::MainMenu);
    player.WaitForMenu();
    player.Choose("btn-play");
    player.Choose("btn-tutorial");
    player.WaitFor("the battle", [] { return Scenes::Active() == Scene::Game && BriefingPanel::instance; });
    player.Press(BriefingPanel::instance->startResumeButton, "the briefing's end");
    while (lessons().shown()) {
        // The title tells one page from the next. Each page gets a wait of its own, so the time
        // limit holds for a page and not for the whole tutorial.
        const QString page = lessons().window.title();
        player.WaitFor(qPrintable("the end of the lesson: " + page), [&] {
            DoWhatIsShown();
            return !lessons().shown() || lessons().window.title() != page;
        });
    }
    // The step counts from zero, so after the last lesson it equals the number of steps.
    EXPECT_EQ(GameData::Instance().tutorialStep, int(TutorialSteps().size()));
}
