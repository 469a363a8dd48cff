// What wins the scenario for whoever plays, and which towns are still to be taken for it.
#pragma once

#include "view/objective_marks.h"

#include <QString>

QString DescribeObjectives();
QString SayObjectives();  // in a sentence, for who begins; empty where there is no simple one
std::vector<ObjectiveMark> FindObjectives();
