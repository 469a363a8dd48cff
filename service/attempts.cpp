#include "service/attempts.h"

bool Attempts::Count(const char* what, const QString& address, int most, int seconds, Date now) {
    constexpr qsizetype kMany = 100'000;
    const QMutexLocker lock(&mutex_);
    if (spans_.size() > kMany) {
        spans_.removeIf([&](const auto& span) { return span->begin.addSeconds(3600) < now; });
    }
    Span& span = spans_[what + (' ' + address)];
    if (span.count == 0 || span.begin.addSeconds(seconds) <= now) span = {now, 0};
    return span.count < most && ++span.count > 0;
}
