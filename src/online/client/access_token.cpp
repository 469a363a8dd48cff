/*
 * Measures a token against UTC: with 60 seconds left it is about to expire, yet it stays valid
 * until the end itself.
 */
#include "online/client/access_token.h"

#include "online/records/utc.h"

bool AccessToken::IsAboutToExpire() const {
    return ExpirationUtc.ticks() - UtcNow().ticks() <= SKEW_SECONDS * Date::kTicksPerSecond;
}
bool AccessToken::IsExpired() const {
    return UtcNow() >= ExpirationUtc;
}
bool AccessToken::IsValid() const {
    return !Value.trimmed().isEmpty() && !IsExpired();
}
