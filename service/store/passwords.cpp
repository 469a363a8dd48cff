/*
 * Turns passwords, codes and tokens into texts that can be stored and compared. A password goes
 * through SHA-256 and then yescrypt with a fresh salt, and IsPassword repeats this with the
 * setting that stands at the front of the stored hash. Digest hashes once without a salt: equal
 * secrets give equal texts, so a row can be found by its digest.
 */
#include "service/store/passwords.h"

#include "base/hash.h"
#include "base/random.h"

#include <crypt.h>
#include <memory>
#include <stdexcept>

namespace {

QString Crypt(const QString& password, const QByteArray& setting) {
    // The same letters can be typed in several ways. A digest also has neither a length nor a zero byte that
    // would cut it short.
    const QByteArray phrase = Sha256(password.normalized(QString::NormalizationForm_C).toUtf8()).toBase64();
    const auto work = std::make_unique<crypt_data>();
    const char* hash = crypt_rn(phrase.constData(), setting.constData(), work.get(), int(sizeof(crypt_data)));
    if (!hash) throw std::runtime_error("The system can't hash passwords.");
    return QString::fromLatin1(hash);
}

QByteArray NewSetting() {
    char setting[CRYPT_GENSALT_OUTPUT_SIZE];
    const QByteArray salt = SecureBytes(16);
    if (!crypt_gensalt_rn("$y$", 0, salt.constData(), int(salt.size()), setting, int(sizeof setting))) {
        throw std::runtime_error("The system doesn't know yescrypt.");
    }
    return setting;
}

}  // namespace

QString HashPassword(const QString& password) {
    return Crypt(password, NewSetting());
}

bool IsPassword(const QString& password, const QString& hash) {
    // Made once and then kept. With an empty hash Crypt does its full work on this setting, and
    // the result is false whatever comes out.
    static const QByteArray nobodys = NewSetting();
    const QString made = Crypt(password, hash.isEmpty() ? nobodys : hash.toLatin1());
    return !hash.isEmpty() && SameBytes(made.toLatin1(), hash.toLatin1());
}

QString NewToken() {
    return QString::fromLatin1(
        SecureBytes(32).toBase64(QByteArray::Base64UrlEncoding | QByteArray::OmitTrailingEquals));
}

QString NewCode() {
    uint32_t number;
    // 4'200'000'000 is 42 times 100'000'000, so each code belongs to exactly 42 numbers. The
    // number 300'000'007 gives "00000007".
    do {
        std::memcpy(&number, SecureBytes(sizeof number).constData(), sizeof number);
    } while (number >= 4'200'000'000);  // the numbers above would make some codes likelier
    return QString::number(number % 100'000'000).rightJustified(8, '0');
}

QString Digest(const QString& secret) {
    return QString::fromLatin1(Sha256(secret.toUtf8()).toBase64());
}
