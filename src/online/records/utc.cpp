/*
 * Converts between Qt's times and Date by counting milliseconds from the first of 1970, so that
 * both directions share one origin and one scale.
 */
#include "online/records/utc.h"

namespace {

constexpr int64_t kTicksPerMillisecond = Date::kTicksPerSecond / 1000;
const int64_t kFirstOf1970 = Date(1970, 1, 1).ticks();

}  // namespace

Date UtcNow() {
    return ToUtc(QDateTime::currentDateTimeUtc());
}

Date ToUtc(const QDateTime& time) {
    // The count is in UTC whatever offset the time carries: 12:00 at +02:00 becomes 10:00.
    return Date(kFirstOf1970 + time.toMSecsSinceEpoch() * kTicksPerMillisecond, Date::Utc);
}

QDateTime FromUtc(Date utc) {
    // The division drops what is finer than a millisecond.
    return QDateTime::fromMSecsSinceEpoch((utc.ticks() - kFirstOf1970) / kTicksPerMillisecond).toUTC();
}

QString UtcText(Date utc) {
    return FromUtc(utc).toString(Qt::ISODateWithMs);
}

std::optional<Date> ReadUtc(const QString& iso) {
    const QDateTime time = QDateTime::fromString(iso, Qt::ISODateWithMs);
    if (!time.isValid() || time.date().year() < 1 || time.date().year() > 9998) return {};
    return ToUtc(time);
}
