// Digests and password hashing.
#pragma once

#include <QString>

QByteArray Sha256(const QByteArray& bytes);
QByteArray Pbkdf2Sha256(const QByteArray& password, const QByteArray& salt, int rounds, int length);
// A password in a file that others may read: "pbkdf2-sha256$", the salt, "$" and the hash, in hexadecimal.
QString HashedPassword(const QString& password, const QByteArray& salt);
bool IsHashedPassword(const QString& text);
// What a server may keep of a hashed password: it recognises the right one, but can't be sent in its place.
QString LockOf(const QString& hashedPassword);
QByteArray SaltOf(const QString& hashedPassword);
// Takes the same time wherever the two differ.
bool SameBytes(const QByteArray& a, const QByteArray& b);
