// What the tutorial teaches, and in which order.
#pragma once

#include "ports/tutorial.h"

#include <QString>

#include <vector>

struct TutorialTask {
    QString localizationID;
    TutorialActions action = TutorialActions::NONE;
};

struct TutorialPage {
    QString titleLocalizationID, bodyLocalizationID;
    std::vector<TutorialTask> tasks;  // each action once
    bool endsWithTown = false;        // when all is done, the next town to take is shown
};

// A saved game remembers its step, not its page.
struct TutorialStepData {
    std::vector<TutorialPage> pages;
};

const std::vector<TutorialStepData>& TutorialSteps();
