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
    std::vector<TutorialTask> tasks;  // each action once
    Symbol kind;                      // of the unit that is to do them; absent where any can
    QStringList towns;                // to take when all is done, one after the other
};

// A saved game remembers its step, not its page.
struct TutorialStepData {
    std::vector<TutorialPage> pages;
};

const std::vector<TutorialStepData>& TutorialSteps();
const std::vector<TutorialPage>& ManualPages();  // the lessons, and what only explains
