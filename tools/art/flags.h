// The flags of nations as they flew from 1939 to 1945, and those that stand for languages today.
#pragma once

#include <QImage>
#include <QStringList>

namespace art {

QStringList FlagNames();  // countries, "Neutral" and "Null", which stands for any other
QImage DrawFlag(const QString& name);

QStringList LanguageFlagNames();  // "Localization/Flags/DE"
QImage DrawLanguageFlag(const QString& name);

}  // namespace art
