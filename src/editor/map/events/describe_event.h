// A scenario event in plain words: "When Warsaw changes hands, then Poland capitulates." What is still
// missing stands there as a question, a link whose address names the control that answers it: "player 2" is
// that of the third action, "trigger" one of the event's own.
#pragma once

#include "core/world/scenario_events.h"

QString DescribeEvent(const Event& event);
QString DescribeTriggerInBrief(const Event& event);  // for a line of a list, without markup
QString DescribeAction(const EventAction& action, int place);

QString NameOfHex(int column, int row);  // its town or its kind of terrain
