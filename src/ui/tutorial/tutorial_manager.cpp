/*
 * Drives the tutorial's window from the step kept in the saved game. StartPage shows a page and
 * turns its tasks into a set of pending actions. Reports from the game arrive through the Tutorial
 * port; PerformAction strikes them off, and the button for the next page appears once the set is
 * empty. Meanwhile OnFrame takes the first task still pending, points out its controls, circles a
 * hex and glides the camera there. The pending set, the task lines and the circled hex are shared
 * state, so a page has to be started before its tasks can be shown or ticked.
 */
#include "ui/tutorial/tutorial_manager.h"

#include "battle/selection.h"
#include "battle/supply/supply_routes.h"
#include "board/counters.h"
#include "board/hex_rings.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/towns.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "ports/dialogs.h"
#include "ui/battle/game/game_menu.h"
#include "ui/battle/panel_bar.h"
#include "ui/battle/store/reserve_panel.h"
#include "ui/battle/story/briefing.h"
#include "ui/battle/units/unit_panels.h"
#include "ui/battle/units/upgrade_panel.h"
#include "ui/panel_button.h"
#include "ui/tutorial/tutorial_tasks.h"
#include "ui/tutorial/tutorial_window.h"
#include "view/camera_go.h"
#include "view/sound_manager.h"

#include <numeric>

static const InScene<TutorialManager> kTutorialManagerInScene({Scene::Game},
                                                              {.creation = Creation::Tutorial});

static const PanelButton kTutorialButton(
    {.place = 5,
     .icon = "info",
     .tooltip = "btn-tutorial",
     .press = [] { TutorialWindow::instance->Show(); },
     .isOffered = [] { return TutorialManager::instance && TutorialManager::instance->CanBeReopened(); }});

// Half the height of views in which the player can tell units apart and see where they can go.
static constexpr float kNearest = 12, kFarthest = 32;

void TutorialManager::OnCreate() {
    instance = this;
    Install(Tutorial::PerformAction, [this](TutorialActions action) { PerformAction(action); });
    Install(Tutorial::IsWaitingFor, HasAction);
}

void TutorialManager::OnFirstFrame() {
    TutorialWindow& window = *TutorialWindow::instance;
    window.nextButton.onClick = [this] { Continue(); };
    window.prevButton.onClick = [this] { GoBack(); };
    window.skipButton.onClick = [this] { SkipStep(); };

    const GameData& game = GameData::Instance();
    // Both fields must be set before ShouldProcessTutorial is asked, as it reads the flag. A
    // loaded game begins at the first page of its saved step.
    _currentStep = game.tutorialStep;
    _isTutorialActive = game.map && game.map->IsTutorial;
    ShouldProcessTutorial() ? StartPage(_currentStep, 0) : window.Hide();
}

// Actions in a computer's turn don't count.
bool TutorialManager::ShouldProcessTutorial() const {
    const Player* player = Turn::now().currPlayer;
    return _isTutorialActive && !_tutorialSteps.empty() && player && !player->IsComputer;
}

bool TutorialManager::HasAction(TutorialActions action) {
    return instance && instance->_pendingActions.contains(action);
}

bool TutorialManager::CanBeReopened() const {
    return _isTutorialActive && !TutorialWindow::instance->shown();
}

// Null for an index outside the steps. CompleteStep and IsLastPage rely on this to notice the end.
const TutorialStepData* TutorialManager::GetStep(int index) const {
    return index >= 0 && index < int(_tutorialSteps.size()) ? &_tutorialSteps[size_t(index)] : nullptr;
}

const TutorialPage* TutorialManager::GetCurrentPage() const {
    const TutorialStepData* step = GetCurrentStep();
    return step && _currentPage < int(step->pages.size()) ? &step->pages[size_t(_currentPage)] : nullptr;
}

// After a load supplies haven't been worked out yet.
static void WorkOutSupplies() {
    // Needs a current player, which is why StartPage asks ShouldProcessTutorial first. Units
    // without a unitGO are passed over, since Calculate takes one.
    const Player& player = *Turn::now().currPlayer;
    SupplyRoutes routes(player);
    for (const auto& unit : player.ListOfUnits) {
        if (unit->unitGO) routes.Calculate(*unit->unitGO);
    }
}

void TutorialManager::StartPage(int step, int page) {
    TutorialWindow& window = *TutorialWindow::instance;
    _activeTaskTime = 0;
    window.skipButton.SetVisible(false);
    // A saved step may lie one past the end after the last one was completed. With 30 steps, a
    // saved 30 becomes 29 here, so the last step is shown again.
    _currentStep = std::clamp(step, 0, int(_tutorialSteps.size()) - 1);
    const auto& pages = GetCurrentStep()->pages;
    if (pages.empty()) return CompleteTutorial();
    _currentPage = std::clamp(page, 0, int(pages.size()) - 1);

    const TutorialPage& shown = *GetCurrentPage();
    window.Show();
    window.window.Maximize();
    Localize(window.window, shown.titleLocalizationID);
    Localize(window._bodyText, shown.bodyLocalizationID);
    window.ClearTasks();
    // The map holds plain pointers to the window's lines, so it is emptied together with them
    // before new lines are added.
    _pendingActions.clear();
    _taskWidgets.clear();
    for (const TutorialTask& task : shown.tasks) {
        _pendingActions.insert(task.action);
        TutorialTaskUI& line = window.AddTask({}, false);
        Localize(line._label, task.localizationID);
        _taskWidgets[task.action] = &line;
    }
    // Adds up the pages of the steps before upTo. If the steps have 1, 2 and 1 pages, the second
    // page of the second step gives 1 + 1 + 1, shown as "3 / 4".
    const auto countPages = [this](auto upTo) {
        return std::accumulate(_tutorialSteps.begin(), upTo, 0,
                               [](int sum, const auto& one) { return sum + int(one.pages.size()); });
    };
    window.pageNumber = QStringLiteral("%1 / %2")
                            .arg(countPages(_tutorialSteps.begin() + _currentStep) + _currentPage + 1)
                            .arg(countPages(_tutorialSteps.end()));
    window.nextButton.SetVisible(_pendingActions.empty());
    window.prevButton.SetVisible(_currentStep > 0 || _currentPage > 0);
    Localize(window.nextButton, IsLastPage() ? "btn-close" : "btn-next");
    if (ShouldProcessTutorial()) WorkOutSupplies();
    isTaskNew_ = true;
    OnPageStarted(_currentStep, _currentPage);
}

bool TutorialManager::IsLastPage() const {
    return !GetStep(_currentStep + 1) && _currentPage + 1 == int(GetCurrentStep()->pages.size());
}

// Follows the order of the page's tasks, not that of the set, which sorts by the enum's values. If
// the player does the second task first, the first one is still next.
TutorialActions TutorialManager::NextTask() const {
    const TutorialPage* page = GetCurrentPage();
    if (!page) return TutorialActions::NONE;
    const auto next = std::find_if(page->tasks.begin(), page->tasks.end(), [this](const TutorialTask& task) {
        return _pendingActions.contains(task.action);
    });
    return next == page->tasks.end() ? TutorialActions::NONE : next->action;
}

static bool IsEnemys(const Tile& town) {
    const Player* const person = Seats::now().viewer();
    return person && town.ownerPlayer && person->IsAtWarWith(town.ownerPlayer);
}

// The first town to take of those that the last page with towns has named, also after a load.
const TileGO* TutorialManager::TownToTake() const {
    // CompleteStep can leave _currentStep one past the end, hence the upper bound. The walk goes
    // back step by step, so a town named earlier is still circled in later lessons.
    for (int step = std::min(_currentStep, int(_tutorialSteps.size()) - 1); step >= 0; --step) {
        const QStringList& names = GetStep(step)->pages.back().towns;
        for (const QString& name : names) {
            const auto& towns = Towns::now().victoryPoints;
            const auto town = std::ranges::find(towns, name, &Tile::CityName);
            if (town != towns.end() && IsEnemys(**town)) return (*town)->tileGO;
        }
        // The nearest step that names towns decides, even if none of them is the enemy's any more;
        // older names are not tried.
        if (!names.isEmpty()) return nullptr;
    }
    return nullptr;
}

// Unselects whatever another task has left selected: it would only confuse.
static void MakeReady(UnitGO& unitGO) {
    const Selection& selection = Selection::now();
    const UnitGO* const selected = selection.selectedUnitGO;
    if ((selected && selected != &unitGO) || !selection.unitToDeploy.expired()) UnselectUnit();
    ShowAbove(unitGO);
}

// The hex to circle: that of the unit which can do the task and, once the unit is selected, its goal.
const TileGO* TutorialManager::WhatToCircle(TutorialActions task, const UnitGO* unitGO) const {
    if (task == TutorialActions::NONE) return TownToTake();
    // A unit that has been chosen from the reserve goes to a lit hex: a circle would lead away from these.
    if (!unitGO || unitGO->isMoving || !Selection::now().unitToDeploy.expired()) return nullptr;
    // Once the unit is selected the circle leaves it, and there is none if the task has no goal on
    // the map.
    return unitGO == Selection::now().selectedUnitGO ? FindGoal(task, *unitGO) : unitGO->tileGO;
}

// How much of the map's width lies behind the tutorial's window, or the reserve beside it.
static double CoveredWidth() {
    // A share of the width from 0 to 1: a window that ends at 480 in a parent of 1920 covers 0.25.
    // The lower bound of 1 avoids a division by zero.
    const ReservePanelGO& reserve = *ReservePanelGO::instance;
    const UIWindowController& window = TutorialWindow::instance->window;
    return reserve.shown() ? reserve.covered
                           : window.rect().right() / std::max(1.0, window.parentSize().width());
}

// Moves the place into the middle of what is free, unless it is well in sight already. While the player aims,
// the map stays as long as his goal is in sight.
void TutorialManager::LookAt(QPointF place, bool isGoal) const {
    CameraGO& camera = *CameraGO::instance;
    const float zoom = std::clamp(camera.orthographicSize, kNearest, kFarthest);
    const QPointF seen = camera.WorldToViewportPoint(place);
    // Viewport coordinates run from 0 to 1. The right edge moves along with a wide window, so that
    // the rectangle keeps a width: with 0.6 covered it reaches from 0.68 to 0.8.
    const double right = std::max(0.7, covered_ + 0.2);
    const QRectF free = isGoal ? QRectF(QPointF(covered_ + 0.03, 0.15), QPointF(right + 0.1, 0.9))
                               : QRectF(QPointF(covered_ + 0.08, 0.35), QPointF(right, 0.85));
    if (zoom == camera.orthographicSize && free.contains(seen)) return;
    camera.GlideToZoom(zoom);
    // The middle of the free strip lies covered_ times half the view's width to the right of the
    // picture's middle, so the camera aims that far left of the place. With zoom 18 and a picture
    // of 1600 by 900, half the width is 32; if 0.25 is covered, the shift is 8.
    const QSizeF picture = camera.PictureSize();
    const double halfWidth = double(zoom) * picture.width() / std::max(1.0, picture.height());
    camera.MoveCameraToPosition(place - QPointF(covered_ * halfWidth, 0), 0.5f);
}

// A lesson on tanks wants the action of a tank, as long as a tank can do it.
bool TutorialManager::IsDoneByAnother(TutorialActions action) const {
    const TutorialPage* const page = GetCurrentPage();
    const UnitGO* const selected = Selection::now().selectedUnitGO;
    if (!page || page->kind.isNull() || !selected || selected->unit->FilterType == page->kind) return false;
    // FindUnitFor falls back to other kinds when none of the page's kind can act, so the kind of
    // its answer has to be compared. Infantry's march thus counts in the lesson on tanks once no
    // tank can move.
    const UnitGO* const meant = FindUnitFor(action, page->kind);
    return meant && meant->unit->FilterType == page->kind;
}

void TutorialManager::PerformAction(TutorialActions action) {
    // The erase comes last because it changes the set. It yields 0 for an action that isn't
    // pending, so a repeated report does nothing. The lookup below always finds its line, as
    // StartPage fills both containers from the same tasks.
    if (!ShouldProcessTutorial() || IsDoneByAnother(action) || !_pendingActions.erase(action)) return;
    _taskWidgets.at(action)->UpdateTaskStatus(true);
    if (_pendingActions.empty()) TutorialWindow::instance->nextButton.SetVisible(true);
    isTaskNew_ = true;
}

// Closes all panels before the next page.
void TutorialManager::ClearTable() const {
    if (PanelBar::instance) PanelBar::instance->CloseAll();
}

// Doesn't ask whether tasks are pending, because SkipStep comes here too.
void TutorialManager::Continue() {
    if (!ShouldProcessTutorial()) return;
    SoundManager::instance->PlayUIClickSound();
    ClearTable();
    if (_currentPage + 1 >= int(GetCurrentStep()->pages.size())) return CompleteStep();
    OnPageCompleted(_currentStep, _currentPage);
    StartPage(_currentStep, _currentPage + 1);
}

void TutorialManager::CompleteStep() {
    OnStepCompleted(_currentStep);
    // Listeners have been told the finished step before the number rises. The new number is stored
    // before its page is shown, so a game saved on that page resumes there.
    GameData::Instance().tutorialStep = ++_currentStep;
    _currentPage = 0;
    GetCurrentStep() ? StartPage(_currentStep, 0) : CompleteTutorial();
}

void TutorialManager::GoBack() {
    if (!ShouldProcessTutorial()) return;
    SoundManager::instance->PlayUIClickSound();
    ClearTable();
    if (_currentPage > 0) return StartPage(_currentStep, _currentPage - 1);
    if (_currentStep > 0) StartPage(_currentStep - 1, int(GetStep(_currentStep - 1)->pages.size()) - 1);
}

void TutorialManager::CompleteTutorial() {
    if (!ShouldProcessTutorial()) return;
    // The flag falls only after the check above, which reads it. From then on OnFrame just circles
    // the town to take.
    _isTutorialActive = false;
    _pendingActions.clear();
    OnTutorialCompleted();
    TutorialWindow::instance->Hide();
}

// Whether a large panel is open: one that gives way to others, or during which the map rests.
static bool IsLargePanelOpen() {
    const auto isOpen = [](const Component* panel) { return panel && panel->shown(); };
    const auto& forms = PanelButton::all();
    return isOpen(UpgradePanel::instance) || isOpen(UnitStatsPanelUI::instance) ||
           std::any_of(forms.begin(), forms.end(),
                       [&](const PanelButton::Form& form) { return form.givesWay && isOpen(form.panel()); });
}

void TutorialManager::OnFrame() {
    TutorialWindow& window = *TutorialWindow::instance;
    if (!_isTutorialActive || !window.shown()) {  // a player who has closed the window is left alone
        window.PointOut({});
        return Ring(TownToTake());
    }
    const bool isRead = !BriefingPanel::instance->shown();
    // Counts only while the page waits and no briefing hides it; otherwise it starts again from 0.
    _activeTaskTime = window.nextButton.visible() || !isRead ? 0 : _activeTaskTime + Clock::FrameTime();
    if (_activeTaskTime >= MIN_SKIP_TIME) window.skipButton.SetVisible(true);
    // Has to run before the window is made visible: in the one frame when it returns from behind a
    // briefing, the panels are closed.
    if (isRead && !window.window.visible()) ClearTable();
    window.window.SetVisible(isRead);
    window.SetBesidePanel(IsLargePanelOpen());
    const bool isPersonsTurn = ShouldProcessTutorial();
    for (Button* button : {&window.prevButton, &window.skipButton, &window.nextButton})
        button->SetInteractable(isPersonsTurn);
    ShowTask(isPersonsTurn && isRead);
}

void TutorialManager::ShowTask(bool isPersonsTurn) {
    const TutorialActions task = isPersonsTurn ? NextTask() : TutorialActions::NONE;
    const bool isTask = task != TutorialActions::NONE;
    for (const auto& [action, line] : _taskWidgets) line->SetNext(action == task);
    UnitGO* const unitGO = isTask ? FindUnitFor(task, GetCurrentPage()->kind) : nullptr;
    // The flag is cleared even if no unit is found, but not during a computer's turn, so a new
    // task still gets its unit ready when the player's turn comes.
    if (isPersonsTurn && std::exchange(isTaskNew_, false) && unitGO) MakeReady(*unitGO);
    const bool isAsked = GameMenu::instance->shown() || Dialogs::IsConfirmationWindowOpen();
    TutorialWindow::instance->PointOut(isTask && !isAsked ? FindControls(task, unitGO) : QObjectList());

    const TileGO* const hex = isPersonsTurn ? WhatToCircle(task, unitGO) : nullptr;
    const double covered = CoveredWidth();
    // True in the frame in which more of the map gets covered, as when 0.25 grows to 0.4; the hex
    // may then have vanished behind a window.
    const bool isCovered = std::exchange(covered_, covered) < covered;
    const bool isMeant = isTask || (hex && !GetCurrentPage()->towns.isEmpty());
    // Compared before Ring stores the new hex. While hex and cover stay the same, the camera is
    // left to the player.
    if (hex && isMeant && (hex != ringed_ || isCovered))
        LookAt(hex->position(), unitGO && hex != unitGO->tileGO);
    Ring(hex);
}

void TutorialManager::Ring(const TileGO* hex) {
    if (hex == ringed_) return;
    if (ringed_) HideRing(*ringed_);
    if (hex) ShowRing(*hex);
    ringed_ = hex;
}
