/*
 * Finds SVG files in a folder and its subfolders under short names, and renders one of them into a
 * transparent picture.
 */
#include "drawing_file.h"

#include "drawn.h"

#include <QDirIterator>
#include <QPainter>
#include <QSvgRenderer>

#include <stdexcept>

namespace art {

QMap<QString, QString> DrawingFiles(const QString& folder, const QString& prefix) {
    QMap<QString, QString> files;
    for (QDirIterator found(folder, {"*.svg"}, QDir::Files, QDirIterator::Subdirectories); found.hasNext();) {
        const QString file = found.next();
        // Dropping four characters removes ".svg"; the subfolder stays in the name.
        files[prefix + QDir(folder).relativeFilePath(file).chopped(4)] = file;
    }
    return files;
}

QImage DrawFile(const QString& file, QSize size) {
    QSvgRenderer drawing(file);
    // A missing or broken file stops here instead of yielding an empty picture.
    if (!drawing.isValid()) throw std::runtime_error(("This can't be drawn: " + file).toStdString());
    return Drawn(size.isEmpty() ? drawing.defaultSize() : size,
                 [&](QPainter& painter) { drawing.render(&painter); });
}

}  // namespace art
