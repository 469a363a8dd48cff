#pragma once

#include <QDeadlineTimer>

// Milliseconds that pass evenly, whatever somebody does to the clock.
inline qint64 SteadyNow() {
    return QDeadlineTimer::current().deadline();
}
