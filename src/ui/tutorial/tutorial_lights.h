// Shows the player what a task of the tutorial is about.
#pragma once

#include "base/symbol.h"
#include "ports/tutorial.h"

#include <QObjectList>

class TileGO;
class UnitGO;

// A unit of the player's that can do it now, rather of this kind, and the selected one if it can; none where
// any unit can
UnitGO* FindUnitFor(TutorialActions task, Symbol kind = {});

// The controls to use next, of those that can be seen, when this unit is to do it
QObjectList FindControls(TutorialActions task, const UnitGO* unitGO);

// The enemy's town that is nearest to the player's own
const TileGO* FindTownToTake();
