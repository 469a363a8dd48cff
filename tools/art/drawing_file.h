// Pictures that are drawn in SVG files.
#pragma once

#include <QImage>
#include <QMap>

namespace art {

// The SVG files of a folder by their names: "Marks/Target" for the file Target.svg in its folder Marks,
// behind the prefix.
QMap<QString, QString> DrawingFiles(const QString& folder, const QString& prefix = {});
QImage DrawFile(const QString& file, QSize size = {});  // without a size as large as the file says

}  // namespace art
