// What the tutorial teaches, and in which order.
#pragma once

#include "base/symbol.h"
#include "ports/tutorial.h"

#include <QStringList>

#include <vector>

struct TutorialTask {
    QString localizationID;
    TutorialActions action = TutorialActions::NONE;
};

struct TutorialPage {
    QString titleLocalizationID, bodyLocalizationID;
    std::vector<TutorialTask> tasks;  // each action at most once
    Symbol kind;                      // of the unit that should do the tasks; absent where any can
    QStringList towns;                // to take once all tasks are done, one after the other
};

// A saved game remembers its step, not its page.
struct TutorialStepData {
    std::vector<TutorialPage> pages;
};

const std::vector<TutorialStepData>& TutorialSteps();
const std::vector<TutorialPage>& ManualPages();  // the lessons, and the pages that only explain
