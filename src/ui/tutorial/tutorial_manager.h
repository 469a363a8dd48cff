// Leads through the tutorial's pages: ticks each task when the player has done it, in whichever way, and
// offers the next page when no task is left.
#pragma once

#include "host/component.h"
#include "host/controls/listeners.h"
#include "ui/tutorial/tutorial_steps.h"

#include <map>
#include <set>

class TileGO;
class TutorialTaskUI;
class UnitGO;

class TutorialManager : public Component {
    Q_OBJECT

  public:
    static inline Handle<TutorialManager> instance;
    static constexpr float MIN_SKIP_TIME = 5;  // seconds

    static bool HasAction(TutorialActions action);  // the page still waits for this action
    void PerformAction(TutorialActions action);

    void Continue();
    void GoBack();
    void SkipStep() { Continue(); }
    bool CanBeReopened() const;  // true once the player has closed the window

    const TutorialStepData* GetStep(int index) const;
    const TutorialStepData* GetCurrentStep() const { return GetStep(_currentStep); }
    const TutorialPage* GetCurrentPage() const;

    // For whoever extends the tutorial: nothing else listens.
    Listeners<int, int> OnPageStarted, OnPageCompleted;  // step, page
    Listeners<int> OnStepCompleted;
    Listeners<> OnTutorialCompleted;

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

  private:
    bool ShouldProcessTutorial() const;
    bool IsLastPage() const;
    void StartPage(int step, int page);
    void CompleteStep();
    void CompleteTutorial();
    TutorialActions NextTask() const;  // the first that is still to be done; NONE when there is none
    bool IsDoneByAnother(TutorialActions action) const;
    const TileGO* TownToTake() const;
    const TileGO* WhatToCircle(TutorialActions task, const UnitGO* unitGO) const;
    void ClearTable() const;
    void ShowTask(bool isPersonsTurn);
    void LookAt(QPointF place, bool isGoal) const;
    void Ring(const TileGO* hex);

    const std::vector<TutorialStepData>& _tutorialSteps = TutorialSteps();
    int _currentStep = 0, _currentPage = 0;
    bool _isTutorialActive = false;
    bool isTaskNew_ = false;  // since the last frame
    std::set<TutorialActions> _pendingActions;
    std::map<TutorialActions, TutorialTaskUI*> _taskWidgets;
    const TileGO* ringed_ = nullptr;
    double covered_ = 0;        // of the map's width, by windows on its left
    float _activeTaskTime = 0;  // in game seconds, on a page that still waits
};
