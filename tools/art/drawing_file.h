// Pictures that are drawn in SVG files.
#pragma once

#include <QImage>
#include <QMap>

namespace art {

// Of a folder: "Marks/Target" for the file Target.svg in its folder Marks, behind the prefix.
QMap<QString, QString> DrawingFiles(const QString& folder, const QString& prefix = {});
QImage DrawFile(const QString& file, QSize size = {});  // or else as large as the file says

}  // namespace art
