/*
 * Keeps the state of the tutorial window and its task rows, and signals changes through Qt
 * properties. Text, tasks and controls to point out are handed in from outside; nothing here
 * decides what a lesson says.
 */
#include "ui/tutorial/tutorial_window.h"

#include "host/scenes.h"
#include "i18n/scene_translator.h"

static const InScene<TutorialWindow> kTutorialWindowInScene({Scene::MainMenu, Scene::Game, Scene::MapEditor},
                                                            {.creation = Creation::Overlays,
                                                             .isHidden = true});

void TutorialTaskUI::Setup(const QString& text, bool done) {
    _label = text;
    UpdateTaskStatus(done);
}

void TutorialTaskUI::UpdateTaskStatus(bool done) {
    // The exchange stores the new value and yields the old one, so setting the same value twice
    // signals only once.
    if (std::exchange(isFulfilled_, done) != done) Q_EMIT changed();
}

void TutorialTaskUI::SetNext(bool isNext) {
    if (std::exchange(isNext_, isNext) != isNext) Q_EMIT changed();
}

void TutorialWindow::OnCreate() {
    instance = this;
    window.canMinimizeMaximize = window.useCustomCursors = true;
    window.minimizedSize = {360, 52};
    window.minWindowSize = {360, 260};
    window.resizeBorder = 10;
    window.dragBorderUpDown = 52;
    window.SetRect({12, 104, 420, 560});
    // Closing only hides the window.
    window.onClose = [this] { Hide(); };
    Localize(prevButton, "btn-back");
    Localize(nextButton, "btn-next");
    Localize(skipButton, "btn-skip");
}

TutorialTaskUI& TutorialWindow::AddTask(const QString& text, bool done) {
    // The row is filled in while it is being added, and the caller gets it back to update later.
    return tasks.Add([&](TutorialTaskUI& task) { task.Setup(text, done); });
}

void TutorialWindow::PointOut(const QObjectList& controls) {
    if (std::exchange(pointedOut_, controls) != controls) Q_EMIT pointedOutChanged();
}

void TutorialWindow::SetBesidePanel(bool isBeside) {
    if (std::exchange(isBesidePanel_, isBeside) != isBeside) Q_EMIT besidePanelChanged();
}
