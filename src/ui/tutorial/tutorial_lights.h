// Shows the player what a task of the tutorial is about.
#pragma once

#include "ports/tutorial.h"

#include <QObjectList>

class TileGO;
class UnitGO;

// The controls to use next, of those that can be seen
QObjectList FindControls(TutorialActions task);

// A unit of the player's that can do it now, the selected one if it can; none where any unit can
UnitGO* FindUnitFor(TutorialActions task);

// The enemy's town that is nearest to the player's own
const TileGO* FindTownToTake();
