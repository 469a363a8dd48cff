// Messages as players read them: many are put together from several texts, names and numbers.
#pragma once

#include <QStringList>

QStringList JoinedTexts(const QString& languageCode);
