/*
 * Counts tries per key of `what` and `who` in a span of fixed length that starts with the first
 * counted try, with both public methods reaching it through SpanOf under mutex_.
 */
#include "service/attempts.h"

Attempts::Span& Attempts::SpanOf(const char* what, const QString& who, int seconds, Date now) {
    if (spans_.size() > many_) {
        spans_.removeIf([&](const auto& span) { return span->end <= now; });
        many_ = std::max<qsizetype>(100'000, 2 * spans_.size());  // so that it doesn't search at every call
    }
    Span& span = spans_[what + (' ' + who)];
    const bool isOver = span.end <= now || span.end > now.addSeconds(seconds);  // or the clock was set back
    // A span without tries starts anew, so a mere question by IsAllowed doesn't shorten the time
    // that later tries are counted for.
    if (span.count == 0 || isOver) span = {now.addSeconds(seconds), 0};
    return span;
}

bool Attempts::Count(const char* what, const QString& who, int most, int seconds, Date now) {
    const QMutexLocker lock(&mutex_);
    Span& span = SpanOf(what, who, seconds, now);
    return span.count < most && ++span.count > 0;
}

bool Attempts::IsAllowed(const char* what, const QString& who, int most, int seconds, Date now) {
    const QMutexLocker lock(&mutex_);
    return SpanOf(what, who, seconds, now).count < most;
}
