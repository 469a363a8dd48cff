/*
 * Tests what a player enters and makes or compares SHA-256 digests. Passwords and session texts go
 * through Fits, which judges the composed text that Measured gives; user names use Measured too
 * but count in their own way. The functions show no messages: callers such as ServerUsersService
 * hand the result to IsRefused. Only the mail check reads outside state, the refused domains in
 * OnlineSettings.
 */
#include "online/client/server_utils.h"

#include "base/hash.h"
#include "online/client/online_settings.h"

#include <algorithm>

namespace {

// Composing comes first, so "e" with a separate acute accent counts as one unit, not two. A single
// "\n" is cut: "Ada\n" measures 3, "Ada\n\n" measures 4.
QString Measured(const QString& text) {
    const QString composed = ServerUtils::NormalizeNfc(text);
    return composed.endsWith('\n') ? composed.chopped(1) : composed;
}

// Null is refused even where the least length is 0, so a session description may be empty but not
// null. The predicate sees single UTF-16 units, so both halves of a surrogate pair are tested and
// counted.
template <typename Allowed>
bool Fits(const QString& text, int least, int most, Allowed allowed) {
    if (text.isNull()) return false;
    const QString measured = Measured(text);
    return measured.size() >= least && measured.size() <= most &&
           std::all_of(measured.begin(), measured.end(), allowed);
}

bool IsInLine(QChar c) {
    return c != '\r' && c != '\n';
}

// "Ada <ada@example.org>" gives the address in the brackets.
QString AddressIn(const QString& text) {
    const QString trimmed = text.trimmed();
    const qsizetype open = trimmed.lastIndexOf('<');
    // The text ends with ">" here, so there is a character for chopped(1) to cut even when the
    // brackets are empty.
    return trimmed.endsWith('>') && open >= 0 ? trimmed.mid(open + 1).chopped(1).trimmed() : trimmed;
}

bool IsDotted(const QString& text) {
    return !text.isEmpty() && !text.startsWith('.') && !text.endsWith('.') && !text.contains("..");
}

bool IsLocalPart(const QString& text) {
    // A quoted part may hold spaces or "@", but no further quote, escaped or not. A bare pair of
    // quotes is too short for this branch and fails below, where quotes are barred.
    if (text.size() > 2 && text.startsWith('"') && text.endsWith('"')) {
        return !text.mid(1).chopped(1).contains('"');
    }
    return IsDotted(text) && std::none_of(text.begin(), text.end(), [](QChar c) {
               return c <= ' ' || c == QChar(0x7f) || c.isSpace() ||
                      QStringView(u"()<>[]:;@\\,\"").contains(c);
           });
}

bool IsDomain(const QString& text) {
    return IsDotted(text) && std::all_of(text.begin(), text.end(), [](QChar c) {
               // Surrogates pass unclassified, because half a pair can't be recognised as a
               // letter.
               return c == '-' || c == '.' || c.isLetterOrNumber() || c.isMark() || c.isSurrogate();
           });
}

}  // namespace

bool ServerUtils::IsBlank(const QString& text) {
    return text.trimmed().isEmpty();
}

bool ServerUtils::IsValidPassword(const QString& text) {
    return Fits(text, PASSWORD_MIN_LENGTH, PASSWORD_MAX_LENGTH, [](QChar c) { return !c.isSpace(); });
}

bool ServerUtils::IsValidUsername(const QString& text) {
    const QString name = Measured(text);
    int signs = 0;
    bool isAfterLetter = false;  // only letters carry accents
    for (const QChar c : name) {
        // The flag stays set, so several accents may follow one letter without being counted. "x",
        // a combining acute and "1" make 2 signs, just enough. An accent at the start or after a
        // digit falls through and is refused.
        if (c.isMark() && isAfterLetter) continue;
        isAfterLetter = c.isLetter();
        if (!isAfterLetter && !c.isNumber() && c != '_' && c != '-') return false;
        signs++;
    }
    return signs >= USERNAME_MIN_LENGTH && signs <= USERNAME_MAX_LENGTH;
}

bool ServerUtils::IsValidSessionName(const QString& text) {
    return Fits(text, SESSION_NAME_MIN_LENGTH, SESSION_NAME_MAX_LENGTH, IsInLine);
}
bool ServerUtils::IsValidSessionDescription(const QString& text) {
    return Fits(text, 0, SESSION_DESCRIPTION_MAX_LENGTH, IsInLine);
}
bool ServerUtils::IsValidBio(const QString& text) {
    return text.size() <= BIO_MAX_LENGTH;
}

bool ServerUtils::IsValidEmail(const QString& text) {
    const QString address = AddressIn(text);
    // The last "@" divides the address, since a quoted local part may contain others.
    const qsizetype at = address.lastIndexOf('@');
    if (at < 0 || !IsLocalPart(address.left(at)) || !IsDomain(address.mid(at + 1))) return false;
    const auto& refused = OnlineSettings::Instance().refusedMailDomains;
    return std::none_of(refused.begin(), refused.end(), [&](const QString& domain) {
        // The whole domain must match, in any letter case.
        return domain.compare(address.mid(at + 1), Qt::CaseInsensitive) == 0;
    });
}

bool ServerUtils::IsValidAvatar(const QByteArray& bytes) {
    return bytes.size() <= AVATAR_IMAGE_SIZE_BYTES && LooksLikeJpeg(bytes);
}
bool ServerUtils::LooksLikeJpeg(const QByteArray& bytes) {
    return bytes.startsWith("\xff\xd8\xff");
}

QString ServerUtils::NormalizeNfc(const QString& text) {
    return text.normalized(QString::NormalizationForm_C);
}

QString ServerUtils::Sha256Base64(const QByteArray& bytes) {
    return QString::fromLatin1(Sha256(bytes).toBase64());
}
bool ServerUtils::VerifySha256Base64(const QByteArray& bytes, const QString& digest) {
    const auto expected =
        QByteArray::fromBase64Encoding(digest.toLatin1(), QByteArray::AbortOnBase64DecodingErrors);
    // A SHA-256 digest takes 44 characters with its "="; without it the 43 left give a remainder
    // of 3 and are refused.
    const bool isPadded = digest.size() % 4 == 0;  // which the decoder doesn't ask for
    return isPadded && expected && SameBytes(*expected, Sha256(bytes));
}
