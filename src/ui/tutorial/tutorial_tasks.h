// What lessons can ask for, and how the player is shown to do it.
#pragma once

#include "base/symbol.h"
#include "ports/tutorial.h"

#include <QObjectList>
#include <QString>

class TileGO;
class UnitGO;

QString TextOf(TutorialActions task);  // the key of its line

// A unit of the player's that can do it now, rather of this kind, and the selected one if it can; none where
// nobody is needed
UnitGO* FindUnitFor(TutorialActions task, Symbol kind = {});

// Where this unit then goes; none where any place will do
const TileGO* FindGoal(TutorialActions task, const UnitGO& unitGO);

// The controls to use next, of those that can be seen, when this unit is to do it
QObjectList FindControls(TutorialActions task, const UnitGO* unitGO);
