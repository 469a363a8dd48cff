// The people at this device: the player's account, and the passwords of those who take turns on it.
#include "base/hash.h"
#include "base/random.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"

bool Player::IsLocalClientPlayer() const {
    return UserId && !UserId->isNull() && *UserId == PlayerSettings::Instance().UserId;
}

void Player::StoreLocalPassword(const QString& entered) {
    LocalPassword = entered.trimmed().isEmpty() ? QString() : HashedPassword(entered, SecureBytes(16));
}

bool Player::VerifyLocalPassword(const QString& entered) const {
    if (LocalPassword.trimmed().isEmpty()) return true;
    const QString hashed = HashedPassword(entered, SaltOf(LocalPassword));
    return SameBytes(hashed.toLatin1(), LocalPassword.toLatin1());
}

bool Player::HasHashedLocalPassword() const {
    return IsHashedPassword(LocalPassword);
}
