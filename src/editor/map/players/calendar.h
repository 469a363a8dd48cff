// The day on which the scenario under edit begins. Year, month and day are edited one by one.
#pragma once

#include "base/date.h"
#include "ui/number_rule.h"

enum class DatePart { Year, Month, Day };

NumberRule RuleOf(DatePart part);
int GetPart(Date date, DatePart part);
// The date with another year, month or day; none where the calendar has no such day.
std::optional<Date> WithPart(Date date, DatePart part, int64_t number);
