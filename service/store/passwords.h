// Passwords are kept as yescrypt makes them, codes and tokens as digests.
#pragma once

#include <QByteArray>
#include <QString>

QString HashPassword(const QString& password);
// Takes as long with an empty hash, so that nobody learns which accounts exist.
bool IsPassword(const QString& password, const QString& hash);

QString NewToken();  // 32 bytes that nobody can foretell, as text
QString NewCode();   // 8 digits
QString Digest(const QString& secret);
