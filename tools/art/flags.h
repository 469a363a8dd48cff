// The flags of nations as they flew from 1939 to 1945, and those that stand for languages today.
#pragma once

#include <QImage>
#include <QMap>

namespace art {

// Names and files of the flags: countries, "Neutral" and "Null", which stands for any country without a flag.
QMap<QString, QString> Flags(const QString& folder);
QMap<QString, QString> LanguageFlags(const QString& folder);  // "Flags/DE"
QImage DrawFlag(const QString& file);

}  // namespace art
