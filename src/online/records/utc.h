// Moments that client and service tell each other, always in UTC.
#pragma once

#include "base/date.h"

#include <QDateTime>

#include <optional>

Date UtcNow();
Date ToUtc(const QDateTime& time);
QDateTime FromUtc(Date utc);
QString UtcText(Date utc);                        // 2026-03-01T12:00:00.000Z
std::optional<Date> ReadUtc(const QString& iso);  // with any offset
