// What wins the scenario for whoever plays, and which towns are still to be taken for it.
#pragma once

#include "view/objective_marks.h"

#include <QString>

QString DescribeObjectives();
std::vector<ObjectiveMark> FindObjectives();
