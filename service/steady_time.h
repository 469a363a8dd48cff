#pragma once

#include <QDeadlineTimer>

// Milliseconds of the monotonic clock: setting the system's time doesn't change them.
inline qint64 SteadyNow() {
    return QDeadlineTimer::current().deadline();
}
