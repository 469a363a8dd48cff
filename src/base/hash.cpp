/*
 * Computes digests and builds password texts of three fields joined by '$': tag, salt and hash. A
 * lock has the same shape, so SaltOf reads the salt from either.
 */
#include "base/hash.h"

#include <QCryptographicHash>
#include <QPasswordDigestor>

static constexpr QLatin1StringView kTag("pbkdf2-sha256$");

QByteArray Sha256(const QByteArray& bytes) {
    return QCryptographicHash::hash(bytes, QCryptographicHash::Sha256);
}

QByteArray Pbkdf2Sha256(const QByteArray& password, const QByteArray& salt, int rounds, int length) {
    return QPasswordDigestor::deriveKeyPbkdf2(QCryptographicHash::Sha256, password, salt, rounds,
                                              quint64(length));
}

QString HashedPassword(const QString& password, const QByteArray& salt) {
    // Changing the rounds or the length gives another hash for the same password and salt, so
    // stored texts would no longer match.
    return kTag + salt.toHex() + '$' + Pbkdf2Sha256(password.toUtf8(), salt, 100'000, 32).toHex();
}
bool IsHashedPassword(const QString& text) {
    return text.startsWith(kTag);
}
QString LockOf(const QString& hashedPassword) {
    return kTag + SaltOf(hashedPassword).toHex() + '$' + Sha256(hashedPassword.toUtf8()).toHex();
}
QByteArray SaltOf(const QString& hashedPassword) {
    return QByteArray::fromHex(hashedPassword.section('$', 1, 1).toLatin1());
}

bool SameBytes(const QByteArray& a, const QByteArray& b) {
    if (a.size() != b.size()) return false;
    unsigned char difference = 0;
    // Gathers the differing bits of all bytes instead of stopping at the first difference.
    for (qsizetype i = 0; i < a.size(); ++i) difference |= static_cast<unsigned char>(a[i] ^ b[i]);
    return difference == 0;
}
