// Checks what a player enters before it is sent, and makes digests of games. Lengths count UTF-16 units of
// the composed text. A line break at the very end doesn't count; the service would refuse it.
#pragma once

#include <QByteArray>
#include <QString>

namespace ServerUtils {

constexpr int BIO_MAX_LENGTH = 100;
constexpr int USERNAME_MIN_LENGTH = 2;
constexpr int USERNAME_MAX_LENGTH = 16;
constexpr int PASSWORD_MIN_LENGTH = 8;
constexpr int PASSWORD_MAX_LENGTH = 32;
constexpr int SESSION_NAME_MIN_LENGTH = 2;
constexpr int SESSION_NAME_MAX_LENGTH = 100;
constexpr int SESSION_DESCRIPTION_MAX_LENGTH = 50;
constexpr int AVATAR_IMAGE_SIZE_BYTES = 131072;

// An absent text is a null one.
bool IsBlank(const QString& text);                    // white space at most
bool IsValidPassword(const QString& text);            // no white space
bool IsValidUsername(const QString& text);            // letters with their accents, digits, "_" and "-"
bool IsValidSessionName(const QString& text);         // one line
bool IsValidSessionDescription(const QString& text);  // one line, or empty
bool IsValidBio(const QString& text);                 // or absent
bool IsValidEmail(const QString& text);               // "Ada <ada@example.org>" too
bool IsValidAvatar(const QByteArray& bytes);
bool LooksLikeJpeg(const QByteArray& bytes);

QString NormalizeNfc(const QString& text);
QString Sha256Base64(const QByteArray& bytes);
bool VerifySha256Base64(const QByteArray& bytes, const QString& digest);

}  // namespace ServerUtils
