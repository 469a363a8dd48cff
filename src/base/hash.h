// Digests and password hashing.
#pragma once

#include <QByteArray>

QByteArray Sha256(const QByteArray& bytes);
QByteArray Pbkdf2Sha256(const QByteArray& password, const QByteArray& salt, int rounds, int length);
// Takes the same time wherever the two differ.
bool SameBytes(const QByteArray& a, const QByteArray& b);
