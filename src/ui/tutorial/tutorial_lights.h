// Shows the player what a task of the tutorial is about.
#pragma once

#include "ports/tutorial.h"

#include <QObjectList>

#include <set>

class UnitGO;

// The controls to use next, of those that can be seen
QObjectList FindControls(const std::set<TutorialActions>& tasks);

// A unit of the player's that can do one of them; none where any unit can
UnitGO* FindUnitFor(const std::set<TutorialActions>& tasks);
