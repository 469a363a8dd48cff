// What wins the scenario for the player, and which towns he has still to take for it.
#pragma once

#include "view/objective_marks.h"

#include <QString>

QString DescribeObjectives();
QString SayObjectives();  // in one sentence; empty if the scenario has no simple goal
std::vector<ObjectiveMark> FindObjectives();
