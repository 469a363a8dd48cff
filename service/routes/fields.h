// What people may enter. The client checks the same before it sends (online/client/server_utils.h), but lets
// a line break at the very end pass.
#pragma once

#include <QString>

namespace Fields {

bool IsUserName(const QString& text);
bool IsPassword(const QString& text);
bool IsSessionName(const QString& text);
bool IsDescription(const QString& text);
bool IsLanguage(const QString& text);  // the name of a GameLanguages
bool IsAvatar(const QByteArray& bytes);
// The bare address out of "Mika <mika@example.org>"; empty when there is none.
QString BareEmail(const QString& text);

}  // namespace Fields
