// The flags of nations as they flew from 1939 to 1945, and those that stand for languages today.
#pragma once

#include <QImage>
#include <QMap>

namespace art {

// Names and files: countries, "Neutral" and "Null", which stands for any other.
QMap<QString, QString> Flags(const QString& folder);
QMap<QString, QString> LanguageFlags(const QString& folder);  // "Flags/DE"
QImage DrawFlag(const QString& file);

}  // namespace art
