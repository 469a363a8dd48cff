// The token by which the service knows who is logged in.
#pragma once

#include "base/date.h"

#include <QString>

struct AccessToken {
    static constexpr int SKEW_SECONDS = 60;

    QString Type = "Bearer";
    QString Value;
    Date ExpirationUtc;

    bool IsAboutToExpire() const;  // a minute is left, or less
    bool IsExpired() const;
    bool IsValid() const;
};
