// Counts what each address tries, so that nobody guesses passwords or fills the service with accounts.
#pragma once

#include "base/date.h"

#include <QHash>
#include <QMutex>
#include <QString>

class Attempts {
  public:
    // Counts one more; false when there were already `most` in the last seconds.
    bool Count(const char* what, const QString& address, int most, int seconds, Date now);

  private:
    struct Span {
        Date begin;
        int count = 0;
    };
    QMutex mutex_;
    QHash<QString, Span> spans_;
};
