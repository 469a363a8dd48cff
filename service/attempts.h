// Counts what each address or account tries, so that nobody guesses passwords or fills the service with
// accounts.
#pragma once

#include "base/date.h"

#include <QHash>
#include <QMutex>
#include <QString>
#include <QUuid>

#include <set>

class Attempts {
  public:
    // Counts one more try at `what` by `who`. False if `who` has already made `most` within `seconds`.
    bool Count(const char* what, const QString& who, int most, int seconds, Date now);
    bool IsAllowed(const char* what, const QString& who, int most, int seconds, Date now);  // counts nothing

  private:
    struct Span {
        Date end;
        int count = 0;
    };
    Span& SpanOf(const char* what, const QString& who, int seconds, Date now);

    QMutex mutex_;
    QHash<QString, Span> spans_;
    qsizetype many_ = 100'000;  // from so many spans on, those that are over are forgotten
};

// A lock for each account. The service reads one game of an account at a time, since all accounts share the
// threads that read games.
class OneEach {
  public:
    bool Begin(const QUuid& account) {
        const QMutexLocker lock(&mutex_);
        return accounts_.insert(account).second;
    }
    void End(const QUuid& account) {
        const QMutexLocker lock(&mutex_);
        accounts_.erase(account);
    }

  private:
    QMutex mutex_;
    std::set<QUuid> accounts_;
};
