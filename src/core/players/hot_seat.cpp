// Who sits at this device: the player's account, and the passwords of those who take turns on it.
#include "base/hash.h"
#include "base/random.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"

namespace {

constexpr int kRounds = 100'000;
constexpr int kSaltBytes = 16;
constexpr int kHashBytes = 32;
const QString kTag = "pbkdf2-sha256$";  // then the salt, "$" and the hash, both in hexadecimal

QByteArray HashOf(const QString& password, const QByteArray& salt) {
    return Pbkdf2Sha256(password.toUtf8(), salt, kRounds, kHashBytes);
}

}  // namespace

bool Player::IsLocalClientPlayer() const {
    return UserId && !UserId->isNull() && *UserId == PlayerSettings::Instance().UserId;
}

void Player::StoreLocalPassword(const QString& entered) {
    if (entered.trimmed().isEmpty()) {
        LocalPassword = QString();
        return;
    }
    const QByteArray salt = SecureBytes(kSaltBytes);
    LocalPassword = kTag + salt.toHex() + '$' + HashOf(entered, salt).toHex();
}

bool Player::VerifyLocalPassword(const QString& entered) const {
    if (LocalPassword.trimmed().isEmpty()) return true;
    const QStringList parts = LocalPassword.mid(kTag.size()).split('$');
    if (!HasHashedLocalPassword() || parts.size() != 2) return false;
    const QByteArray salt = QByteArray::fromHex(parts[0].toLatin1());
    return SameBytes(HashOf(entered, salt), QByteArray::fromHex(parts[1].toLatin1()));
}

bool Player::HasHashedLocalPassword() const {
    return LocalPassword.startsWith(kTag);
}
