// The tasks that lessons can ask for, and how the player is shown to do them.
#pragma once

#include "base/symbol.h"
#include "ports/tutorial.h"

#include <QObjectList>
#include <QString>

class TileGO;
class UnitGO;

QString TextOf(TutorialActions task);  // the key of the task's line

// A unit of the player's that can do the task now: rather one of this kind, and the selected one if it can.
// Null where no unit is needed.
UnitGO* FindUnitFor(TutorialActions task, Symbol kind = {});

// Where this unit then goes; null where any place will do.
const TileGO* FindGoal(TutorialActions task, const UnitGO& unitGO);

// The visible controls to use next, when this unit is to do the task.
QObjectList FindControls(TutorialActions task, const UnitGO* unitGO);
