// Single pictures that stand on the map: holders of flags, smoke, marks.
#pragma once

#include <QImage>
#include <QStringList>

namespace art {

QStringList MarkNames();  // their paths below content/
QImage DrawMark(const QString& name);

}  // namespace art
