// A scenario event in plain words: "When Warsaw changes hands, then Poland capitulates." What the author has
// yet to fill in stands there as a question, a link whose address names the control for the answer: "player
// 2" is that of the third action, "trigger" one of the event's own.
#pragma once

#include "core/world/scenario_events.h"

QString DescribeEvent(const Event& event);
QString DescribeTriggerInBrief(const Event& event);  // for a line of a list, without markup
QString DescribeAction(const EventAction& action, int place);

QString NameOfHex(int column, int row);  // its town, or else its kind of terrain
